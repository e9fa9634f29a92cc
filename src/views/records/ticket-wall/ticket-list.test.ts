/*
 * Checks the wall from its parts up to the finished list: colours, headers and keys of the built
 * entries, then the words printed on a ticket, then the measures of columns and posters. The list
 * tests go through the build helper with small variations of one film, while the others call the
 * functions directly.
 */
import { expect, test } from 'vitest'
import type { TimeInfoRound } from '@/types/record'
import type { RecordItem } from '@/views/records/record-item'
import { getTicketPalette } from './palettes'
import {
  buildTicketListItems,
  getTicketColumnCount,
  getTicketCoverHeight,
  type TicketCard,
} from './ticket-list'
import {
  normalizePeople,
  parseTicketDate,
  resolveMovieCredits,
  resolveTicketProgress,
  resolveTicketRating,
} from './ticket-words'

/**
 * The publisher mixes two separators and holds three names, one more than a ticket prints; the
 * author list is also one too long and shares B with it.
 */
const FILM: RecordItem = {
  id: 'abc',
  did: '',
  owner: '',
  origin: '',
  type: 2,
  status: 0,
  title: '重庆森林',
  author: ['B', 'D', 'E'],
  publisher: 'A / B、C',
  thumb: 45,
  image: '',
  customImage: '',
  channel: '',
  labelInfo: [],
  extra: {},
  tickets: {},
  timeInfo: [],
  shua: 0,
  stime: '',
  etime: '',
}
const films = (count: number): RecordItem[] =>
  Array.from({ length: count }, (_, i) => ({ ...FILM, id: `film-${i}` }))

/**
 * The section at position 1 gets no title, so each test with two or more sections also covers one
 * without a header.
 */
const build = (data: RecordItem[][], columnCount = 3) =>
  buildTicketListItems(
    data.map((items, i) => ({ title: i === 1 ? '' : `section ${i}`, data: items })),
    { columnWidth: 122, columnCount, coverPaddingHorizontal: 4 },
  )
const ticketsOf = (entries: ReturnType<typeof build>): TicketCard[] =>
  entries.filter((entry) => entry.kind === 'ticket')

test('every ticket differs in colour from those beside and above it, across sections', () => {
  for (const columns of [3, 5]) {
    const colours = ticketsOf(build([films(200), films(50), films(9)], columns)).map(
      ({ paletteIndex }) => paletteIndex,
    )
    // All seven palettes must turn up, otherwise a choice that cycles through a few would pass as
    // well.
    expect(new Set(colours).size).toBe(7)
    for (const back of [1, 2, columns]) {
      // For the first tickets i - back is negative and reads undefined, which equals no colour, so
      // they don't count as clashes.
      expect(colours.filter((colour, i) => colour === colours[i - back])).toEqual([])
    }
  }
})

test('the colour of a ticket comes from its work and place', () => {
  const [first, second] = ticketsOf(build([[FILM, FILM]]))
  // Both entries are the same film, so just their positions differ in the hashed text. The numbers
  // pin the hash, the format of that text and the number of palettes.
  expect([first.paletteIndex, second.paletteIndex]).toEqual([4, 5])
  expect(getTicketPalette(4, false).id).toBe('kraft')
  expect(getTicketPalette(-1, true).id).toBe('rust')
  expect(getTicketPalette(7, false).id).toBe('cream')
})

test('sections without works or without a title have no header', () => {
  const kinds = build([films(1), films(2), [], films(1)]).map((entry) =>
    entry.kind === 'header' ? entry.key : entry.kind,
  )
  // The number at the end of a header key is the position of the section, so the skipped ones
  // leave a gap from 0 to 3.
  expect(kinds).toEqual([
    'header-section 0-0',
    'ticket',
    'ticket',
    'ticket',
    'header-section 3-3',
    'ticket',
  ])
  expect(build([[], []])).toEqual([])
})

test('keys tell the entries of one work apart', () => {
  const entries = build([[FILM, { ...FILM, shua: 1 }, FILM], [FILM]])
  // The first and third entries share id and shua and differ by position; the one in the second
  // section differs by its section.
  expect(new Set(entries.map(({ key }) => key)).size).toBe(entries.length)
})

// Dates are printed in local time. The time built from local parts gives the same day in any zone,
// while 04:00 UTC falls on 15 March from UTC-4 eastwards.
test.each([
  ['2019', '2019', '2019'],
  ['2024-03-15T04:00:00.000Z', '2024.03.15', '24.03.15'],
  [new Date(2024, 2, 5).getTime(), '2024.03.05', '24.03.05'],
  ['', undefined, undefined],
  [undefined, undefined, undefined],
  [0, undefined, undefined],
  ['soon', undefined, undefined],
])('the date %s is printed as %s', (value, full, compact) => {
  expect(parseTicketDate(value) ?? {}).toEqual(full ? { full, compact } : {})
})

test('credits name the first director and the cast, each once', () => {
  // Two directors are printed, but credits take just the first. B therefore stays in the credits
  // as one of the cast, and E falls to the limit of two.
  expect(resolveMovieCredits(FILM)).toEqual({
    director: 'A / B',
    cast: 'B / D',
    credits: 'A / B / D',
  })
  expect(normalizePeople(['王家卫；杜可风', 7, null, ' 王家卫 |'], 5)).toEqual(['王家卫', '杜可风'])
  expect(resolveMovieCredits({ publisher: '', author: [] }).credits).toBe('')
})

test('ratings are read from their codes', () => {
  const codes = [45, 0, 1, 2, 5, 3, -1, -7, '45', undefined]
  // Codes are not stars: 0 stands for 1 star and 45 for 4.5. A code given as text counts as none.
  expect(codes.map(resolveTicketRating)).toEqual([4.5, 1, 3, 5, 0.5, 3, null, null, null, null])
})

const WATCHING: TimeInfoRound = { stime: '2024-05-01T00:00:00Z', total: 10, unit: '集' }

test.each<[string, TimeInfoRound, number | undefined]>([
  ['a step', { ...WATCHING, stepInfo: [{ step: 3, time: '' }] }, 3],
  ['no step yet', WATCHING, 0],
  ['a step that is none', { ...WATCHING, stepInfo: [{ step: -2, time: '' }] }, 0],
  ['a total that is none', { ...WATCHING, total: -1 }, undefined],
  ['an end', { ...WATCHING, etime: '2024-05-02T00:00:00Z' }, undefined],
])('a round with %s shows the progress %s', (_name, round, step) => {
  // An undefined step means that there is no progress at all, unlike 0, which still draws an empty
  // bar.
  expect(resolveTicketProgress({ ...FILM, timeInfo: [round] })?.step).toBe(step)
})

test('the wall has three columns on phones and five from 600 points on', () => {
  expect([599.9, 600].map(getTicketColumnCount)).toEqual([3, 5])
  // 122 less twice 4 is 114, times 43/30 is 163.4, so 163. A width of 40 is first raised to 80,
  // which gives 103.
  expect([122, 40].map((width) => getTicketCoverHeight(width, 4))).toEqual([163, 103])
  expect(getTicketCoverHeight(80, Number.NaN)).toBe(115)
})
