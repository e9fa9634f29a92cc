import { describe, expect, it } from 'vitest'
import type { CatalogueDetail, PreviewWork } from '@/types/search'
import { extractGenres, formatSafeYear, getStatusLabel } from '@/works/work-text'
import { buildAttributeRows } from './attribute-rows'
import { cleanDescription, isLongSynopsis } from './synopsis'

const translate = (key: unknown) => String(key)

const rowsOf = (work: PreviewWork, detail: CatalogueDetail | null) =>
  Object.fromEntries(buildAttributeRows(work, detail, translate).map((row) => [row.key, row.value]))

describe('the rows of the preview', () => {
  it('leave out authors that the head shows already', () => {
    const work: PreviewWork = { type: 1, title: '局外人', author: ['阿尔贝·加缪'] }
    expect(rowsOf(work, { authors: ['[法] 阿尔贝•加缪'] })).toEqual({})
    expect(rowsOf(work, { authors: ['阿尔贝 加缪', 'B'] }).authors).toBe('阿尔贝 加缪 / B')
    expect(rowsOf({ type: 1 }, { authors: ['A'] }).authors).toBe('A')
    const venue: PreviewWork = { type: 4, author: ['剧院'], origin: 'maoyan' }
    expect(rowsOf(venue, { actor: ['剧院'] }).actor).toBe('剧院')
    expect(rowsOf({ ...venue, origin: 'damai' }, { actor: ['剧院'] })).toEqual({})
  })

  it.each([
    ['320页', '320 detail_unit_pages'],
    ['320 pages', '320 detail_unit_pages'],
    [320.7, '320 detail_unit_pages'],
    ['300-320', '300-320'],
    ['0', undefined],
    [0, undefined],
    ['NaN', undefined],
  ])('show the page count %s as %s', (pages, shown) => {
    expect(rowsOf({ type: 1 }, { pages }).pages).toBe(shown)
  })

  it('stop at a stored page count of 0', () => {
    expect(rowsOf({ type: 1, extra: { page: 0, pages: 12 } }, null)).toEqual({})
  })

  it('have no subtitle that says nothing new', () => {
    expect(rowsOf({ type: 1, title: 'A', subtitle: 'A' }, { subtitle: 'null' })).toEqual({})
  })

  it('date a film by its own detail only', () => {
    const detail = { releaseDate: '2010-09-01' }
    expect(rowsOf({ type: 2, origin: 'mtime' }, detail)).toEqual({})
    expect(rowsOf({ type: 2, origin: 'mtime', pubdate: '2010-07-16' }, detail).pubdate).toBe(
      '2010-07-16',
    )
    const regional = '2010-09-01(中国大陆)'
    expect(rowsOf({ type: 2 }, { releaseDate: regional }).pubdate).toBe(regional)
  })
})

it.each([
  [2008.5, '2008'],
  ['2008-05', '2008'],
  ['20200301', '2020'],
  [10 ** 12, '2001'],
  // So catalogues write days that they do not know.
  ['2003-00-00', '2003'],
  ['0000-00-00', ''],
  ['Invalid Date', ''],
  ['soon', ''],
  [undefined, ''],
])('reads the year of %s as "%s"', (value, year) => {
  expect(formatSafeYear(value)).toBe(year)
})

it.each([
  ['字'.repeat(80), false],
  ['字'.repeat(81), true],
  ['a'.repeat(153), false],
  ['a'.repeat(154), true],
  ['1\n2\n3\n4', false],
  ['1\n2\r\n3\n4\n5', true],
])('knows a long synopsis', (text, long) => {
  expect(isLongSynopsis(text)).toBe(long)
})

it('takes the placeholder for no synopsis', () => {
  expect(cleanDescription({ desc: '正在接入中...' }, {})).toBe('')
  expect(cleanDescription(null, { description: '正在接入中......', desc: 'A' })).toBe('A')
})

it('prefers the genres of the work itself', () => {
  expect(extractGenres({ genre: '剧情/爱情、剧情' }, { genre: ['A', 'B', 'C'] })).toEqual([
    '剧情',
    '爱情',
  ])
  expect(extractGenres({}, { genre: ['A', 'B', 'C', 'D'] })).toEqual(['A', 'B', 'C'])
})

it.each([
  [2, 'movie_done'],
  ['3', 'sound_done'],
  ['show', 'show_done'],
  [0, 'done'],
  [undefined, 'done'],
])('names a status for the type %s', (type, label) => {
  expect(getStatusLabel(type, 'done', translate)).toBe(label)
})
