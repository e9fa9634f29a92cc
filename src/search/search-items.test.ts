/*
 * Runs the search over mocked catalogues and a test database, and checks the order of the hits,
 * which ones the user's own works hide, and what is left when a source lets the search down. The
 * setup before each test gives Douban, TMDB and Bangumi fresh answers, so a test may replace one
 * without touching the next. The give-up test alone opens a real connection, to a server on this
 * machine.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { databaseWith } from '@/db/test-database'
import { getRaw } from '@/services/client'
import type { SearchHit } from '@/types/search'
import { searchItem, searchItemCover, searchLocalItem } from './search-items'
import { searchBangumiItem } from './sites/bangumi'
import { searchDouBanGeneralItem, searchDouBanItem } from './sites/douban'
import { searchTMDBItem } from './sites/tmdb'

/**
 * Calls to `vi.mock` run before the imports and other constants, so a function that their
 * factories use must be hoisted as well.
 */
const none = vi.hoisted(() => async () => [])
vi.mock('./sites/maoyan', () => ({ searchMaoyanItem: none, searchMaoYanShowItem: none }))
vi.mock('./sites/mtime', () => ({ searchMtimeItem: none }))
vi.mock('./sites/bangumi', () => ({ searchBangumiItem: vi.fn() }))
vi.mock('./sites/tmdb', () => ({ searchTMDBItem: vi.fn() }))
vi.mock('./sites/douban', () => ({
  ALL_HITS: -1,
  searchDouBanItem: vi.fn(),
  searchDouBanGeneralItem: vi.fn(),
  searchDouBanGeneralItemByCat: vi.fn(),
}))

/** The form of it that answers a list. */
const searchDouban = vi.mocked<(keyword: string) => Promise<SearchHit[]>>(searchDouBanItem)

/**
 * Ids count up from `from`; they decide which hits an own work hides, so TMDB starts at 10 to
 * share none with Douban.
 */
const hits = (origin: string, titles: string[], from = 1): SearchHit[] =>
  titles.map((title, i) => ({
    id: from + i,
    title,
    image: 'https://image.tmdb.org/t/p/w342/a.jpg',
    author: [],
    type: 2,
    origin,
  }))

const MOVIE = { movie: ['豆瓣', 'TMDB', 'Bangumi'] }
const titlesOf = (found: SearchHit[]) => found.map(({ origin, title }) => `${origin} ${title}`)

beforeEach(() => {
  searchDouban.mockResolvedValue(hits('douban', ['沙丘2', '沙丘', '沙丘之子']))
  vi.mocked(searchTMDBItem).mockResolvedValue(hits('tmdb', ['沙丘', '沙漠'], 10))
  vi.mocked(searchBangumiItem).mockResolvedValue([])
})
afterEach(() => {
  vi.useRealTimers()
})

test('own works go first, then the nearest hits, without those that the user has', async () => {
  // The record's `did` is Douban's id of 沙丘, the second hit, so that hit is missing below. 沙丘2 and
  // 沙漠 are both one character off the keyword, and the stable sort leaves such ties in the order
  // of the sources.
  const database = await databaseWith([{ id: 'a', type: 2, title: '重看沙丘', did: '2' }])
  expect(titlesOf(await searchItem(database, '沙丘', 2, 1, MOVIE))).toEqual([
    'local 重看沙丘',
    'tmdb 沙丘',
    'douban 沙丘2',
    'tmdb 沙漠',
    'douban 沙丘之子',
  ])
  // Own works are read for page 1 only, so here nothing hides Douban's 沙丘.
  expect(titlesOf(await searchItem(database, '沙丘', 2, 2, MOVIE)).slice(0, 2)).toEqual([
    'douban 沙丘',
    'tmdb 沙丘',
  ])
  expect(searchDouBanItem).toHaveBeenLastCalledWith('沙丘', 'movie', -1, 2)
  // The first 2 is the page, the second the type.
  expect(searchBangumiItem).toHaveBeenLastCalledWith('沙丘', 2, 2)

  // Forgets the calls made above; otherwise the check that nobody was asked would fail. Without
  // chosen sources only the own works are searched.
  vi.clearAllMocks()
  expect(titlesOf(await searchItem(database, '沙丘', 2))).toEqual(['local 重看沙丘'])
  expect(searchDouBanItem).not.toHaveBeenCalled()
})

test('a film that was imported hides the hits of all services that know it', async () => {
  // One record carries the ids of two services: 2 hides Douban's 沙丘 and 10 hides TMDB's.
  const extra = { doubanId: '2', letterboxd: { tmdbId: '10', mediaType: 'movie' as const } }
  const film = {
    type: 2 as const,
    title: '沙丘',
    did: 'tmdb_movie_10',
    origin: 'letterboxd',
    extra,
  }
  const database = await databaseWith([film])
  expect(titlesOf(await searchItem(database, '沙丘', 2, 1, MOVIE))).toEqual([
    'local 沙丘',
    'douban 沙丘2',
    'tmdb 沙漠',
    'douban 沙丘之子',
  ])
})

test('a source that fails, hangs or answers nonsense takes only its own hits away', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const database = await databaseWith([{ id: 'a', type: 2, title: '沙丘', did: '99' }])
  searchDouban.mockRejectedValue(new Error('changed'))
  // The empty title and the one of 99,999 characters, above the limit of 2000, are dropped.
  vi.mocked(searchTMDBItem).mockResolvedValue(hits('tmdb', ['', '沙丘', '沙'.repeat(99_999)]))
  vi.mocked(searchBangumiItem).mockReturnValue(new Promise(() => {}))
  // Must come before the search, which sets its timers as soon as it is called.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const found = searchItem(database, '沙丘', 2, 1, MOVIE)
  // Has to reach `SITE_PATIENCE_MS`, or the wait for Bangumi never ends.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(titlesOf(await found)).toEqual(['local 沙丘', 'tmdb 沙丘'])
})

test('a search that was given up frees its connections', async () => {
  const database = await databaseWith([{ id: 'a', type: 2, title: '沙丘', did: '99' }])
  const site = createServer()
  // Nothing ever answers this request, so only giving up can end it.
  const asked = once(site, 'request')
  await once(site.listen(0, '127.0.0.1'), 'listening')
  const { port } = site.address() as AddressInfo
  searchDouban.mockImplementation(async () => {
    // No signal is passed here; the request ends because `ask` runs the search inside
    // `endingWith`.
    await getRaw(`http://127.0.0.1:${port}/`)
    return []
  })
  const stopper = new AbortController()
  // The controller itself serves as the options, since `searchItem` reads just `signal` from it.
  const found = searchItem(database, '沙丘', 2, 1, { movie: ['豆瓣'] }, stopper)
  const [request] = await asked
  stopper.abort()
  expect(titlesOf(await found)).toEqual(['local 沙丘'])
  await once(request.socket, 'close')
  site.close()
})

test('an own work tells what its row shows, and a closed record has none', async () => {
  const database = await databaseWith([
    { id: 'a', did: '7', type: 1, title: '', author: ['余华'], custom_image: 'b' },
  ])
  // The author matches the keyword; the empty title comes back as a placeholder text.
  expect(await searchLocalItem(database, '余华')).toMatchObject([
    { id: 'a', did: '7', title: '该记录已删除', customImage: 'b', origin: 'local', type: 1 },
  ])
  vi.spyOn(console, 'warn').mockReturnValue()
  await database.close()
  expect(await searchLocalItem(database, '余华')).toEqual([])
})

test('covers come from a fixed choice, large ones of films and only two from TMDB', async () => {
  vi.mocked(searchDouBanGeneralItem).mockResolvedValue([])
  // Only the two nearest of these three stay, so 沙丘之子 comes from Douban alone.
  vi.mocked(searchTMDBItem).mockResolvedValue(hits('tmdb', ['沙漠', '沙丘之子', '沙丘']))
  const found = await searchItemCover('沙丘', 2)
  expect(titlesOf(found)).toEqual([
    'douban 沙丘',
    'tmdb 沙丘',
    'douban 沙丘2',
    'tmdb 沙漠',
    'douban 沙丘之子',
  ])
  expect(found[1].image).toBe('https://image.tmdb.org/t/p/w780/a.jpg')
  expect(await searchItemCover('沙丘', 3)).toEqual([])
})
