/*
 * Checks the geometry of the book shelves: spine width and height, the arrangement of title and
 * author, the bookmark ribbon, and the packing of rows. Most cases go through the complete spine
 * layout, whose parts depend on each other: long texts widen a spine, and a ribbon takes room from
 * the texts. The functions are called directly with plain numbers, without rendering anything.
 * Several expectations repeat the formula with its numbers, so changing a constant in the code
 * means changing it here as well.
 */
import { describe, expect, test } from 'vitest'
import { measureShelves, packShelves } from './shelves'
import { getSpineLayout, getSpineWidth, type SpineBook } from './spine-layout'
import { getSpineBookmarkProgress, getSpineBookmarkRibbon } from './spine-ribbon'
import { legibleColumns } from './upright-text'

/**
 * The width limit is that of a shelf in a view 500 wide, as the last test works out.
 */
const OPTIONS = {
  maxWidth: 468,
  maxHeight: 300,
  titleFont: { fontSize: 12, lineHeight: 14.4 },
  authorFont: { fontSize: 9, lineHeight: 9 },
  minimumFontSize: 9,
}

/**
 * A round with a step, a total and no end: the state for which a ribbon is due. Later cases spoil
 * one condition at a time.
 */
const READING: SpineBook = {
  id: 'abc',
  title: '活着',
  timeInfo: [{ stime: '2026-01-02', total: 200, stepInfo: [{ step: 50, time: '' }] }],
}

/**
 * The extra values are spread over both the book and the options, so one argument can change
 * either.
 */
const layout = (title: string, author = '', more: Partial<typeof OPTIONS & SpineBook> = {}) =>
  getSpineLayout({ id: 'abc', title, ...more }, author, { ...OPTIONS, ...more })

// Text with a unit behind the number is read, as ' 500 页' shows; with a word in front it is not,
// and the width falls back to 49. The 24 for 100 pages returns below for a book of 10, so thin
// books share a least width.
test.each<[SpineBook, number | undefined, number]>([
  [{ info: { page: 300 } }, 0.8, 49],
  [{ info: { page: 100 } }, 1, 24],
  [{ info: { page: 1000 } }, 0.62, 100],
  [{ info: { page: ' 500 页' } }, undefined, 72],
  [{ extra: { pages: '500.0' } }, undefined, 72],
  [{ info: { page: '', pages: 500 } }, undefined, 49],
  [{ info: { page: '约500页' } }, undefined, 49],
  [{ info: { page: 0 } }, undefined, 49],
  [{}, undefined, 49],
])('a book with %o at height %s is %d wide', (book, ratio, width) => {
  expect(getSpineWidth(book, ratio)).toBe(width)
})

test('the height follows the texts and, steadily, the id', () => {
  // One character at 12 points with lines of 14.4: fullness 14.4 / 178.4.
  const fullness = 14.4 / 178.4
  // The height is a share of the 300 allowed. For the hash 0.11245 it is 0.6394 + 0.0240 = 0.6634,
  // so about 199 points. Fuller spines start taller and vary less with the id.
  const ratio = (hash: number) => 0.62 + 0.24 * fullness + hash * 0.22 * (1 - 0.35 * fullness)
  expect(layout('书').height).toBeCloseTo(300 * ratio(0.11245), 2)
  expect(layout('书', '', { id: '' }).height).toBeCloseTo(300 * ratio(0.5), 6)
  // Ids that differ in one letter must differ by at least 0.05 points, or neighbours would look
  // alike.
  expect(layout('书', '', { id: 'abd' }).height).not.toBeCloseTo(layout('书').height, 1)
})

describe('texts', () => {
  // Splitting goes by visible character: the astronaut, the flag and the kana with its combining
  // mark each stay whole. Brackets take their vertical forms. Latin and Arabic titles stay on one
  // line, with runs of white space reduced to a single space.
  test.each<[string, string[]]>([
    ['书', ['书']],
    ['《活着》(a)', ['︽\n活\n着\n︾\n︵\na\n︶']],
    ['A 漢', ['A\n \n漢']],
    ['𠮷\u{33479}', ['𠮷\n\u{33479}']],
    ['書👩‍🚀🇫🇷か\u3099', ['書\n👩‍🚀\n🇫🇷\nか\u3099']],
    ['One  Hundred\nYears', ['One Hundred Years']],
    ['ألف ليلة وليلة', ['ألف ليلة وليلة']],
    ['', ['']],
  ])('%s stands as %o', (title, columns) => {
    // A single character has no line break to recognise it by, yet it must stand upright, hence
    // the exception.
    expect(layout(title).title).toMatchObject({
      columns,
      vertical: columns[0]?.includes('\n') || title === '书',
    })
  })

  test('a long title takes two columns, the first with the odd character', () => {
    const { title } = layout('长'.repeat(31))
    expect(title.columns.map((column) => column.split('\n').length)).toEqual([16, 15])
    // Sixteen lines of 1.2 times the font size have to fit the height, or the longer column would
    // be cut off.
    expect(title.fontSize * 1.2 * 16).toBeLessThanOrEqual(title.height)
  })

  // The blank would cost a row: the author takes five, the same text as a title six.
  test('the author loses the space behind the country, a title keeps it', () => {
    const { title, author } = layout('[英] 某人', '[英] 某人')
    expect(author.columns).toEqual(['﹇\n英\n﹈\n某\n人'])
    expect(title.columns).toEqual(['﹇\n英\n﹈\n \n某\n人'])
  })

  // The long title needs 2 × 9 × 1.2 + 6 = 27.6 points, more than the 24 that its pages give. A
  // shelf of 20 overrules even that least width.
  test('a spine widens for what would not fit and stops at the shelf', () => {
    const long = 'A very long title '.repeat(20)
    const thin = { info: { page: 10 } }
    expect(layout('short', '', thin).width).toBe(24)
    // Two lines of 9 points.
    expect(layout(long, '', thin).width).toBeCloseTo(2 * 9 * 1.2 + 6)
    expect(layout(long, '', { maxWidth: 20 }).width).toBe(20)
  })

  test('print that nobody could read gives way to dots', () => {
    const { title } = layout('长'.repeat(99), '', { maxWidth: 30 })
    const drawn = legibleColumns(title, 6)
    const columns = drawn.columns.map((column) => column.split('\n'))
    // Makes sure that the case applies: had the layout found 6 points or more, nothing would need
    // shortening.
    expect(title.fontSize).toBeLessThan(6)
    expect(drawn.fontSize).toBe(6)
    // At the raised size fewer characters fit, so both columns are cut to the rows that have room
    // and the dots take the last place.
    expect(columns[0]?.length).toBe(Math.floor(title.height / drawn.lineHeight))
    expect(columns[1]).toHaveLength(columns[0]?.length ?? 0)
    expect(columns[1]?.at(-1)).toBe('…')
    // With a limit below the chosen size the columns come back unchanged.
    expect(legibleColumns(title, 1)).toMatchObject({ columns: title.columns })
  })

  test('without an author the title has all the room', () => {
    const { gap, padding, height, title } = layout('书')
    expect(gap).toBe(0)
    expect(title.height).toBeCloseTo(height - 2 * padding)
  })
})

describe('ribbon', () => {
  test('it makes room for itself', () => {
    const book = (showBookmark: boolean) =>
      getSpineLayout(READING, '余华', { ...OPTIONS, sizeRatio: 0.7, showBookmark })
    const { ribbon, padding, paddingTop, height } = book(true)
    expect(paddingTop).toBeCloseTo((ribbon?.height ?? 0) - 2 + 4)
    expect(paddingTop).toBeGreaterThan(padding)
    // The height is the same with and without a ribbon, so the room comes out of the inside and
    // the book does not grow.
    expect(book(false)).toMatchObject({ ribbon: null, paddingTop: padding, height })
  })

  // Each change replaces a whole field of the book, so the cases about the round copy it and alter
  // one value.
  test.each<[string, SpineBook | object, object | null]>([
    ['being read', {}, { step: 50, total: 200 }],
    ['given up', { status: -1 }, null],
    ['an earlier round', { shua: 1 }, null],
    ['never begun', { timeInfo: [] }, null],
    ['finished', { timeInfo: [{ ...READING.timeInfo?.[0], etime: '2026-02-01' }] }, null],
    ['endless', { timeInfo: [{ ...READING.timeInfo?.[0], infinity: true }] }, null],
    ['without steps', { timeInfo: [{ ...READING.timeInfo?.[0], stepInfo: [] }] }, null],
    ['of no known length', { timeInfo: [{ ...READING.timeInfo?.[0], total: 0 }] }, null],
  ])('a book %s', (_, change, progress) => {
    expect(getSpineBookmarkProgress({ ...READING, ...change })).toEqual(progress)
  })

  // The ribbon is centred: on 20 points a width of 16 leaves 2 on the left, on 40 a width of 18
  // leaves 11. The number appears from one width on and stitches from a larger one.
  test.each([
    [6, { width: 6, showText: false, showStitch: false, stitchCount: 0, left: 0 }],
    [17, { width: 12, showText: false, showStitch: false }],
    [20, { width: 16, showText: true, showStitch: false, left: 2 }],
    [40, { width: 18, showText: true, showStitch: true, left: 11 }],
  ])('on a spine of %d', (width, expected) => {
    const ribbon = getSpineBookmarkRibbon(width, 200)
    expect(ribbon).toMatchObject(expected)
    // The drawing puts the tail right under the body in a box of this height, so the two must add
    // up.
    expect(ribbon.bodyHeight + ribbon.notchHeight).toBeCloseTo(ribbon.height)
    if (ribbon.showStitch) expect(ribbon.stitchCount).toBeGreaterThanOrEqual(3)
  })
})

describe('shelves', () => {
  // Each book is just a number that serves as its own width, with a gap of 1 between neighbours.
  const pack = (sections: number[][], width = 100) =>
    packShelves(
      sections.map((data, i) => ({ title: `S${i}`, data })),
      width,
      (n) => n,
      1,
    )

  test('each section begins a shelf, and none is overfull', () => {
    // 50 + 1 + 49 fills the 100 exactly, and one more book would need 102. The empty section makes
    // no row but still counts in the keys, so 2-0 follows. A book of 200 is capped at 100 and has
    // a shelf to itself.
    expect(pack([[50, 49, 1], [], [200, 10]])).toEqual([
      { key: '0-0', title: 'S0', books: [50, 49] },
      { key: '0-2', books: [1] },
      { key: '2-0', title: 'S2', books: [200] },
      { key: '2-1', books: [10] },
    ])
    expect(pack([[1]], 0)).toEqual([])
  })

  // 850 - 50 - 20 leaves 780; half of it less 59 is 331, and three quarters of that are 248.25. At
  // a height of 300 the sum gives only 49.5, so the least height of 120 applies and the shelf is
  // 134.
  test('two of them fill the screen, unless books would get too small to be read', () => {
    const { shelfWidth, shelfHeight, maxHeight } = measureShelves(500, 850, 20)
    expect(shelfWidth).toBe(468)
    expect(shelfHeight).toBeCloseTo((780 / 2 - 59) * 0.75 + 14)
    expect(maxHeight * 0.7).toBeCloseTo(shelfHeight - 14)
    expect(measureShelves(800, 300, 0)).toMatchObject({ shelfWidth: 768, shelfHeight: 134 })
  })
})
