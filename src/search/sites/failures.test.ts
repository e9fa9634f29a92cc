import '../../../outside/settings.js'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { COMMON } from '@/constants/common'
import { SOURCES } from '../catalogues'
import { getAmazonCNItem } from './amazon-cn'
import * as podcasts from './apple-podcasts'
import { getBangumiDetail } from './bangumi'
import { getChangpeiItemDetail } from './changpei'
import * as douban from './douban'
import { getHongguoDetail } from './hongguo'
import { getJinJiangItemDetail } from './jinjiang'
import { ENDLESS, serveSites } from './site-fixture'
import { getTMDBDetail, getTvSeason } from './tmdb'
import { getWxReadItem } from './weread'

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockReturnValue()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const { BOOK, MOVIE } = COMMON
const film = { did: '1', type: MOVIE }

type Operation = [name: string, run: () => Promise<unknown>, neutral: unknown]

const SEARCHES = Object.entries(SOURCES).flatMap(([type, sources]) =>
  sources.map(({ label, search }): Operation => [`${type} ${label}`, () => search('三体', 1), []]),
)

const OPERATIONS: Operation[] = [
  ...SEARCHES,
  ['a scanned book', () => douban.searchDouBanItem('9787536692930', 'book', -2), null],
  ['Douban results', () => douban.searchDouBanGeneralItem('三体', BOOK, 1), []],
  ['a TMDB season', () => getTvSeason(1), {}],
  ['a Bangumi subject', () => getBangumiDetail(film), null],
  ['a short drama', () => getHongguoDetail(film), null],
  ['a WeRead book', () => getWxReadItem('1'), null],
  ['an Amazon book', () => getAmazonCNItem('1'), {}],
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
    const details = [
      getTMDBDetail(film),
      podcasts.getApplePodCastDetail(film),
      getChangpeiItemDetail(film),
      getJinJiangItemDetail(film),
    ]
    await vi.advanceTimersByTimeAsync(60_000)
    expect(await Promise.all(details)).toMatchObject([
      { desc: '', poster_path: '', genre: [], isTvSeries: false, seasonInfo: {} },
      { desc: '', pic: '', genre: [], episodes: 0, releaseDate: '' },
      { desc: '', authors: [], pages: 0, image: '' },
      { desc: '', authors: [], pages: 0, image: '' },
    ])
  }
})
