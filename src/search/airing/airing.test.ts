/*
 * Checks the readers of airing data with tables of texts, then fetching and refreshing against
 * faked sites. `sites` answers by path, and a test changes single answers to cause trouble. `load`
 * imports the modules anew within each test, after the reset in `beforeEach`, so that what one
 * test has cached or stored in them doesn't reach the next. The clock stands at noon until a test
 * moves it.
 */
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import { COMMON } from '@/constants/common'
import { serveSites } from '../sites/site-fixture'
import type { AiringItem } from './fetch-airing'
import {
  groupTmdbEpisodes,
  parseChineseNumber,
  parseDoubanEpisodesInfo,
  parseDoubanPremiere,
  splitSeasonTitle,
} from './read-airing'

// Runs before the imports above, so the key is there even for a module that reads it while
// loading.
vi.hoisted(() => {
  process.env.EXPO_PUBLIC_TMDB_API_KEY = 'key'
})

const NOON = new Date('2026-05-15T12:00:00')
const AT_NOON = NOON.toISOString()

beforeEach(() => {
  vi.resetModules()
  // Only `Date` is faked. Real timers still run, and the test with fifty series waits for them.
  vi.useFakeTimers({ now: NOON, toFake: ['Date'] })
  vi.spyOn(console, 'warn').mockReturnValue()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

// 2001 lies just over the highest count accepted, and "12集" tells neither that the series is
// complete nor that it goes on.
test.each([
  ['更新至第12集', { count: 12, complete: false }],
  ['更新至 12 集', { count: 12, complete: false }],
  ['全24集', { count: 24, complete: true }],
  ['24集全', { count: 24, complete: true }],
  ['全2001集', null],
  ['12集', null],
  ['', null],
])('Douban says "%s"', (text, status) => {
  expect(parseDoubanEpisodesInfo(text)).toEqual(status)
})

// "2026" is no whole day and is passed over, and what follows the day in brackets is cut off.
test('the first date of a list is the premiere', () => {
  expect(parseDoubanPremiere(['2026', '2026-05-01(中国大陆)'])).toBe('2026-05-01')
  expect(parseDoubanPremiere('2026-05-01')).toBe('2026-05-01')
  expect(parseDoubanPremiere(undefined)).toBeUndefined()
})

test.each([
  ['十二', 12],
  ['二十', 20],
  ['一百零五', 105],
  ['两', 2],
  ['07', 7],
  ['几', null],
])('%s is %s', (text, number) => {
  expect(parseChineseNumber(text)).toBe(number)
})

// A season of 0, one that can't be read and a title with nothing before its season all leave the
// title whole.
test.each([
  ['山海 第二季', '山海', 2],
  ['山海第 10 季', '山海', 10],
  ['山海 第0季', '山海 第0季', null],
  ['山海 第几季', '山海 第几季', null],
  ['第二季', '第二季', null],
])('the title "%s"', (title, base, season) => {
  expect(splitSeasonTitle(title)).toEqual({ base, season })
})

test('episodes without a date count in the total alone', () => {
  expect(groupTmdbEpisodes(['2026-05-01', '2026-05-01', '', '2026-05-08'])).toEqual({
    days: { '2026-05-01': 2, '2026-05-08': 1 },
    total: 4,
  })
})

const item = (origin: string, did = '7', title = '山海'): AiringItem => ({
  title,
  origin,
  did,
  owner: 'me',
  type: COMMON.MOVIE,
  status: COMMON.NORMAL,
  pubdate: '2026-05-01',
  tickets: { mediaType: 'tv' },
  timeInfo: [],
})

const DETAIL = {
  is_tv: true,
  is_released: true,
  episodes_info: '更新至3集',
  episodes_count: '12',
  pubdate: ['2026-05-01(中国大陆)'],
  title: '山海 第二季',
  year: '2026',
}
/**
 * Only season 2 can be used: 0 holds the specials and 3 has no episodes yet. So 2 is the latest
 * one here.
 */
const SHOW = {
  name: '山海',
  first_air_date: '2024-01-01',
  status: 'Returning Series',
  seasons: [
    { season_number: 0, episode_count: 9 },
    { season_number: 2, episode_count: 2 },
    { season_number: 3, episode_count: 0 },
  ],
}
/**
 * One episode with a day and one without: `tmdbDays` counts 1 and `tmdbTotal` 2.
 */
const SEASON = { episodes: [{ air_date: '2026-05-01' }, { air_date: null }] }
const HITS = { results: [{ id: 70, name: '山海', first_air_date: '2024-01-01' }] }

/** What each address answers; a change of one puts it into trouble. */
const sites = (change: Record<string, string | object | number> = {}) => {
  const answers: Record<string, string | object | number> = {
    '/j/subject_suggest': [{ id: '7', title: '山海', year: '2026' }],
    '/rexxar/api/v2/movie/7': DETAIL,
    '/3/search/tv': HITS,
    '/3/tv/70': SHOW,
    '/3/tv/70/season/2': SEASON,
    ...change,
  }
  // A path that isn't listed gets 404. The result holds the requests made, so that tests can count
  // and read them.
  return serveSites(({ pathname }) => answers[pathname] ?? 404)
}

/** As after a start of the app with an empty store. */
const load = async () => ({
  ...(await import('@/platform/kv-store')),
  ...(await import('./fetch-airing')),
  ...(await import('./refresh')),
  ...(await import('@/state/chase-cache')),
  ...(await import('@/state/store')),
})

describe('the airing data of a work', () => {
  const tmdb = { id: 70, season: 2, name: '山海', year: '2024' }
  const days = { tmdbDays: { '2026-05-01': 1 }, tmdbTotal: 2, tmdbEnded: false }
  const complete = { attemptAt: AT_NOON, fetchedAt: AT_NOON }

  it('comes from Douban, and its days from the season that the title names', async () => {
    const asked = sites()
    const { fetchChaseCache } = await load()
    expect(await fetchChaseCache(item('douban'))).toEqual({
      ...complete,
      ...days,
      tmdb,
      isTv: true,
      douban: { count: 3, complete: false },
      unreleased: false,
      premiere: '2026-05-01',
      doubanTotal: 12,
    })
    // No year is sent along: 2026 is that of the second season, while the show began in 2024.
    const search = asked.find(({ url }) => url.pathname === '/3/search/tv')
    expect(search?.url.search).toBe(
      `?query=${encodeURIComponent('山海')}&language=zh-CN&api_key=key`,
    )
  })

  // Each row has a name, a record, the changed answers and the least that the entry must hold. A
  // row without `fetchedAt` says that the entry stays incomplete.
  it.each<[string, AiringItem, Parameters<typeof sites>[0], object]>([
    ['of TMDB has its latest season', item('tmdb', '70'), {}, { ...complete, ...days, tmdb }],
    [
      'of TMDB without a season has none',
      item('tmdb', '70'),
      { '/3/tv/70': { ...SHOW, seasons: [] } },
      { ...complete, tmdb: null },
    ],
    [
      'from elsewhere is looked for at Douban',
      item('bangumi', '1'),
      {},
      { ...complete, matched: { id: '7' }, tmdb },
    ],
    [
      'that two works at Douban are called is looked for at TMDB',
      item('bangumi', '1'),
      { '/j/subject_suggest': ['7', '8'].map((id) => ({ id, title: '山海', year: '2026' })) },
      // The year of the record is not that of the show.
      { ...complete, matched: null, tmdb: null },
    ],
    [
      'that is a film has no days',
      item('douban'),
      { '/rexxar/api/v2/movie/7': { is_tv: false } },
      {
        ...complete,
        isTv: false,
      },
    ],
    [
      'waits for a search that fails',
      item('bangumi', '1'),
      { '/j/subject_suggest': 500 },
      {
        attemptAt: AT_NOON,
      },
    ],
    ['waits for TMDB', item('douban'), { '/3/search/tv': 500 }, { attemptAt: AT_NOON, isTv: true }],
  ])('%s', async (_case, work, change, expected) => {
    sites(change)
    const { fetchChaseCache } = await load()
    const entry = await fetchChaseCache(work)
    expect(entry).toMatchObject(expected)
    // `toMatchObject` passes over fields that the row doesn't name, so a `fetchedAt` that
    // shouldn't be there needs a check of its own.
    expect(entry.fetchedAt).toBe('fetchedAt' in expected ? AT_NOON : undefined)
  })

  it('stays as it was while nobody answers', async () => {
    const { fetchChaseCache } = await load()
    sites()
    const known = await fetchChaseCache(item('douban'))
    // From here on every request fails, and a minute has passed. Only `attemptAt` may move;
    // `fetchedAt` and the days stay those of the first answer.
    serveSites(() => 500)
    vi.setSystemTime(NOON.getTime() + 60_000)
    expect(await fetchChaseCache(item('douban'), known)).toEqual({
      ...known,
      attemptAt: new Date().toISOString(),
    })
  })
})

describe('refreshing', () => {
  it('asks once for two at the same time, and not again within the hour after a failure', async () => {
    const { refreshChaseItem, prefetchChaseItem } = await load()
    const asked = serveSites(() => 404)
    const [first, second] = await Promise.all([
      refreshChaseItem(item('douban')),
      refreshChaseItem(item('douban')),
    ])
    // The very same object, not just an equal one: both calls share one result.
    expect(first).toBe(second)
    expect(asked).toHaveLength(1)
    // After 59 minutes the failed attempt still holds back a new one; after 60 the site is asked
    // again.
    vi.setSystemTime(NOON.getTime() + 59 * 60_000)
    expect(await prefetchChaseItem(item('douban'))).toBe(first)
    expect(asked).toHaveLength(1)
    vi.setSystemTime(NOON.getTime() + 60 * 60_000)
    await prefetchChaseItem(item('douban'))
    expect(asked).toHaveLength(2)
  })

  it('asks for fifty series little by little and keeps all of them', async () => {
    const { refreshChaseItem, chaseCacheAtom, store, kvStore } = await load()
    let open = 0
    let most = 0
    // Counts the requests under way. Each lasts a moment, so that they overlap and `most` shows
    // how many run at once. As films the works need one request each.
    vi.stubGlobal('fetch', async () => {
      open += 1
      most = Math.max(most, open)
      await new Promise((resolve) => setTimeout(resolve, 1))
      open -= 1
      return new Response(JSON.stringify({ ...DETAIL, is_tv: false }))
    })
    const works = Array.from({ length: 50 }, (_, i) => item('douban', String(i)))
    await Promise.all(works.map(refreshChaseItem))
    expect(most).toBe(3)
    expect(Object.keys(store.get(chaseCacheAtom))).toHaveLength(50)
    // All fifty must have reached the store as well: no write may put back an older state without
    // the entries of others.
    const stored = JSON.parse((await kvStore.get('chaseCache')) ?? '')
    expect(Object.keys(stored)).toHaveLength(50)
  })

  it('keeps what is stored under what is newer', async () => {
    const { saveChaseCacheEntry, chaseCacheAtom, store, kvStore } = await load()
    // Written past `saveChaseCacheEntry`, as if left by an earlier run. `a` has to survive, and
    // for `b` the new value wins.
    await kvStore.set('chaseCache', JSON.stringify({ a: { isTv: true }, b: { isTv: true } }))
    await saveChaseCacheEntry('b', { isTv: false })
    expect(store.get(chaseCacheAtom)).toEqual({ a: { isTv: true }, b: { isTv: false } })
  })
})
