import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { COMMON } from '@/constants/common'
import * as podcasts from './apple-podcasts'
import { getBangumiDetail, searchBangumiItem } from './bangumi'
import * as douban from './douban'
import { ENDLESS, serveSites } from './site-fixture'
import { getTMDBDetail, getTvSeason, searchTMDBItem } from './tmdb'

vi.hoisted(() => {
  process.env.EXPO_PUBLIC_TMDB_API_KEY = 'key'
})

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const { BOOK, MOVIE, SHOW } = COMMON
const film = { did: '1', type: MOVIE }

const OPERATIONS: [name: string, run: () => Promise<unknown>, neutral: unknown][] = [
  ['Douban subjects', () => douban.searchDouBanItem('三体', 'movie'), []],
  ['a scanned book', () => douban.searchDouBanItem('9787536692930', 'book', -2), null],
  ['Douban results', () => douban.searchDouBanGeneralItem('三体', BOOK, 1), []],
  ['Douban categories', () => douban.searchDouBanGeneralItemByCat('茶馆', SHOW, 1), []],
  ['TMDB', () => searchTMDBItem('三体'), []],
  ['a TMDB season', () => getTvSeason(1), {}],
  ['Bangumi', () => searchBangumiItem('三体'), []],
  ['a Bangumi subject', () => getBangumiDetail(film), null],
  ['podcasts', () => podcasts.searchApplePodCastItem('忽左忽右'), []],
  ['episodes', () => podcasts.getApplePodCastEpisodes(1), { episodes: [], feedUrl: '' }],
  ['a feed', () => podcasts.getPodcastEpisodesFromFeed('https://feed.example/1'), []],
]

const FAILURES: [failure: string, answer: Parameters<typeof serveSites>[0]][] = [
  ['an endless body', () => ENDLESS],
  ['an empty body', () => ''],
  ['a broken body', () => '<div class="result"><item>{"results": [{'],
  ['a refusal', () => 403],
]

it.each(OPERATIONS)('%s: failures stay inside', async (_name, run, neutral) => {
  for (const [failure, answer] of FAILURES) {
    serveSites(answer)
    const result = run()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(await result, failure).toEqual(neutral)
  }
})

it('gives an empty detail where the page of a work shows what it has', async () => {
  for (const [, answer] of FAILURES) {
    serveSites(answer)
    const details = [getTMDBDetail(film), podcasts.getApplePodCastDetail(film)]
    await vi.advanceTimersByTimeAsync(60_000)
    expect(await Promise.all(details)).toMatchObject([
      { desc: '', poster_path: '', genre: [], isTvSeries: false, seasonInfo: {} },
      { desc: '', pic: '', genre: [], episodes: 0, releaseDate: '' },
    ])
  }
})
