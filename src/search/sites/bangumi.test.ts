/*
 * Checks the Bangumi search and details against canned answers, and on their own the two helpers
 * that read names from an infobox and from a list of characters. The detail cases share one
 * handler, which answers paths ending in `/characters` with the cast and others with the subject.
 * Counting the requests shows when a second one is made, or none.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { COMMON } from '@/constants/common'
import { getBangumiDetail, infoList, pickActors, searchBangumiItem } from './bangumi'
import { serveSites } from './site-fixture'

const { BOOK, MOVIE, SOUND, SHOW, ENTERTAINMENT } = COMMON

afterEach(() => vi.unstubAllGlobals())

it('searches by type and page', async () => {
  // The Chinese name is the title when there is one, and the original name becomes the subtitle
  // only if it differs.
  const asked = serveSites(() => ({
    data: [
      { id: 1, name: 'Hana', name_cn: '花', date: '2024-04-06', images: { medium: 'm' } },
      { id: 2, name: 'Yama', name_cn: '', summary: '山' },
      { id: 3, name: '海', name_cn: '海' },
    ],
  }))
  const films = await searchBangumiItem('花 & 山', 3, MOVIE)
  expect(films).toMatchObject([
    { id: 1, title: '花', subtitle: 'Hana', pubdate: '2024', sourceDate: '2024-04-06', image: 'm' },
    { id: 2, title: 'Yama', subtitle: '', pubdate: '', description: '山', image: '' },
    { id: 3, title: '海', subtitle: '', type: MOVIE, origin: 'bangumi', author: [] },
  ])
  // Page 3 with 15 hits a page starts at (3 - 1) * 15 = 30.
  expect(asked[0]?.url.href).toMatch(/\/v0\/search\/subjects\?limit=15&offset=30$/)
  expect(asked[0]?.body).toBe('{"keyword":"花 & 山","filter":{"type":[2]}}')
  expect(asked[0]?.headers.get('User-Agent')).toMatch(/^Nomra\/\d/)

  const [book] = await searchBangumiItem('花')
  expect(book).toMatchObject({ type: BOOK, pubdate: '2024' })
  // A film keeps the full date beside the year, a book the year alone.
  expect(book).not.toHaveProperty('sourceDate')

  // Shows are not searched here at all: the two requests counted are those of the films and the
  // book.
  expect(await searchBangumiItem('茶馆', 1, SHOW)).toEqual([])
  expect(asked).toHaveLength(2)
})

it('reads names out of an infobox', () => {
  // A value may be a list of entries or one text with several separators; notes in brackets,
  // full-width or not, are cut off. The number under 出版社 yields no name, which leaves those of 译者.
  const infobox = [
    { key: '作者', value: [{ v: 'A（原作）' }, { v: '' }, { v: 'B' }] },
    { key: '译者', value: 'C、D (校), E' },
    { key: '出版社', value: 7 },
    { key: '发行', value: 'F' },
  ]
  expect(infoList(infobox, '作者')).toEqual(['A', 'B'])
  expect(infoList(infobox, '出版社', '译者')).toEqual(['C', 'D', 'E'])
  expect(infoList(null, '作者')).toEqual([])
})

it('names the first ten who play main characters, each once', () => {
  const role = (relation: string, ...names: string[]) => ({
    relation,
    actors: names.map((name) => ({ name })),
  })
  // Twelve main roles, A to L, of which A also appears before them; it must not use up two of the
  // ten places. Z plays a supporting role and the empty name is dropped.
  const main = 'ABCDEFGHIJKL'.split('').map((name) => role('主角', name))
  expect(pickActors([role('配角', 'Z'), role('主角', 'A', ''), ...main]).join('')).toBe(
    'ABCDEFGHIJ',
  )
})

/**
 * The subject's own date is taken, not the one in the infobox.
 */
const book = {
  date: '2020-02-02',
  infobox: [
    { key: '发售日', value: '' },
    { key: '发行日期', value: '2019-01-01' },
    { key: '页数', value: '320页' },
    { key: 'ISBN', value: ' 978 ' },
  ],
}
/**
 * Names repeat across the keys on purpose. A is already the `actor`, so 发行 adds only B to
 * `director`, after C and D, and each name stands once in its list.
 */
const game = {
  infobox: [
    { key: '开发', value: 'A' },
    { key: '发行', value: 'A、B' },
    { key: '制作人', value: 'C' },
    { key: '剧本', value: 'C / D' },
    { key: '汉化', value: 'E' },
    { key: '翻译', value: 'E / F' },
  ],
}
const album = {
  date: '2003',
  infobox: [
    { key: '歌手', value: 'A' },
    { key: '发行', value: 'B' },
  ],
}

// `total_episodes` goes before `eps`: 1 against 9 makes a film, while 12 in `eps` alone makes a
// series.
it.each([
  ['a book', BOOK, book, { pubDate: '2020-02-02', pages: 0, isbn: '978', authors: [] }],
  [
    'a film',
    MOVIE,
    { total_episodes: 1, eps: 9 },
    { episodes: 1, isTvSeries: false, actor: ['甲'] },
  ],
  ['a series', MOVIE, { eps: 12, date: '2020' }, { isTvSeries: true, premiereDate: '2020' }],
  ['an album', SOUND, album, { actor: ['A'], director: ['B'], releaseDate: '2003' }],
  [
    'a game',
    ENTERTAINMENT,
    game,
    { actor: ['A'], director: ['C', 'D', 'B'], scriptwriter: ['E', 'F'] },
  ],
])('tells of %s', async (_case, type, answer, expected) => {
  const characters = [{ relation: '主角', actors: [{ name: '甲' }] }]
  const asked = serveSites(({ pathname }) =>
    pathname.endsWith('/characters') ? characters : { id: 5, ...answer },
  )
  expect(await getBangumiDetail({ did: '5', type })).toMatchObject(expected)
  // Only films and series need the second request, for the characters.
  expect(asked).toHaveLength(type === MOVIE ? 2 : 1)
})

it('takes no other subject for the work', async () => {
  const asked = serveSites(() => ({ id: 6, summary: '别的' }))
  // The answer has id 6 where 5 was asked for, so it is refused. Without a `did` no request is
  // made, which keeps the count at one.
  expect(await getBangumiDetail({ did: '5', type: BOOK })).toBeNull()
  expect(await getBangumiDetail({ type: BOOK })).toBeNull()
  expect(asked).toHaveLength(1)
})
