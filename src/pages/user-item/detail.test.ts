import { describe, expect, test } from 'vitest'
import { COMMON } from '@/constants/common'
import type { Translate } from '@/i18n/i18n'
import type { UserItem } from '@/types/record'
import { movieDateKey } from '@/works/film-dates'
import { detailFacts, isLongSynopsis, pairCrewCells } from './detail-facts'
import { needsCatalogue, type ShownDetail, shownDetail } from './shown-detail'

const item = (values: Partial<UserItem>): UserItem => ({
  id: 'a',
  owner: 'lin',
  did: '101',
  title: '三体',
  type: COMMON.BOOK,
  image: '',
  customImage: '',
  subtitle: '',
  author: [],
  publisher: '',
  translator: '',
  desc: '',
  extra: {},
  pubdate: '',
  origin: 'douban',
  status: 0,
  stime: '',
  etime: '',
  labelInfo: [],
  timeInfo: [],
  thumb: -1,
  channel: '',
  tickets: {},
  itemRef: '',
  feedRef: '',
  influence: 0,
  shua: 1,
  createdAt: '',
  updatedAt: '',
  ...values,
})

describe('the description that is shown', () => {
  const film = item({ type: COMMON.MOVIE, origin: 'tmdb', desc: '太空', pubdate: '2014' })
  const found = { movieDateKey: movieDateKey(film), releaseDate: '2014-11-07', desc: '别的' }

  test.each<[string, UserItem, ShownDetail | null | undefined, ShownDetail | null]>([
    ['waits for the catalogue', item({}), undefined, null],
    ["is the catalogue's", item({}), { desc: '远方' }, { desc: '远方' }],
    [
      'keeps the known episodes',
      item({ extra: { episodes: 12 } }),
      { desc: '远方', episodes: 10 },
      { desc: '远方', episodes: 12 },
    ],
    [
      'is its own when there is none',
      item({ publisher: '重庆' }),
      null,
      { isLocal: true, publisher: '重庆' },
    ],
    ['is its own when typed in by hand', item({ origin: 'local' }), undefined, { isLocal: true }],
    [
      'is its own, with the date of its film',
      film,
      found,
      { isLocal: true, desc: '太空', releaseDate: '2014-11-07' },
    ],
    [
      'takes no date of another film',
      film,
      { ...found, movieDateKey: 'x' },
      { isLocal: true, releaseDate: '2014' },
    ],
  ])('%s', (_, record, answer, shown) => {
    const detail = shownDetail(record, 'lin', answer)
    if (shown) expect(detail).toMatchObject(shown)
    else expect(detail).toBeNull()
  })

  test.each<[string, UserItem, boolean]>([
    ['without a description', item({}), true],
    ['of a film without its full date', film, true],
    ['of a film with its date', item({ ...film, pubdate: '2014-11-07' }), false],
    ['of a work typed in by hand', item({ origin: 'lin' }), false],
    ['that was edited by hand', item({ extra: { localDetail: true } }), false],
  ])('asks the catalogue for a record %s: %#', (_, record, needs) => {
    expect(needsCatalogue(record, 'lin')).toBe(needs)
  })
})

describe('facts', () => {
  const t: Translate = (key, values) => [key, ...Object.values(values ?? {})].flat().join(' ')
  const movie = item({ type: COMMON.MOVIE })

  test.each<[string, UserItem, ShownDetail, string[]]>([
    [
      'a series',
      movie,
      { releaseDate: '2010-07-16', episodes: 10, duration: '45分钟' },
      ['2010-07-16', 'detail_episodes_duration_value 10 45'],
    ],
    [
      'a film',
      movie,
      { releaseDate: '2010-07-16(中国)', episodes: 1, duration: 120 },
      ['2010', '120'],
    ],
    [
      'a book',
      item({ extra: { page: 9 } }),
      { pubDate: '2008-1', pages: '320页' },
      ['2008-1', '320'],
    ],
    ['a book without a date', item({}), { pages: 320 }, ['320']],
    ['a show', item({ type: COMMON.SHOW, pubdate: '1958' }), { duration: 0 }, ['1958']],
  ])('%s tells its age and size', (_, record, detail, values) => {
    const { specs } = detailFacts(record, detail, t)
    expect(specs.map(({ value }) => value)).toEqual(values)
  })

  test('two voices stand among the crew, three have chips', () => {
    const sound = item({ type: COMMON.SOUND })
    const two = detailFacts(sound, { actor: ['甲', '乙', '甲'] }, t)
    expect([two.crew.map(({ value }) => value), two.cast.names]).toEqual([['甲 / 乙'], []])
    const three = detailFacts(sound, { actor: ['甲', '乙', '丙'] }, t)
    expect([three.crew, three.cast.names]).toEqual([[], ['甲', '乙', '丙']])
  })

  test('long facts have rows of their own', () => {
    const rows = pairCrewCells(
      [5, 30, 5, 5, 5].map((length, i) => ({ key: `${i}`, label: '', value: 'x'.repeat(length) })),
    )
    expect(rows.map(({ length }) => length)).toEqual([1, 1, 2, 1])
  })

  test.each([
    ['文'.repeat(105), false],
    ['文'.repeat(106), true],
    ['x'.repeat(200), false],
    ['1\r\n2\n3\n4', false],
    ['1\n2\n3\n4\n5', true],
  ])('long synopsis %#', (text, long) => {
    expect(isLongSynopsis(text)).toBe(long)
  })
})
