import './settings.js'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { COMMON } from '@/constants/common'
import { getAmazonCNItem, searchAmazonCNItem } from '@/search/sites/amazon-cn'
import {
  getApplePodCastDetail,
  getApplePodCastEpisodes,
  getPodcastEpisodesFromFeed,
  searchApplePodCastItem,
} from '@/search/sites/apple-podcasts'
import { getBangumiDetail, searchBangumiItem } from '@/search/sites/bangumi'
import { getChangpeiItemDetail, searchChangpeiItem } from '@/search/sites/changpei'
import { searchDaMaiItem } from '@/search/sites/damai'
import {
  searchDouBanGeneralItem,
  searchDouBanGeneralItemByCat,
  searchDouBanItem,
} from '@/search/sites/douban'
import { getDouBanItemDetailDescription } from '@/search/sites/douban-detail'
import {
  getDoubanInterests,
  getDoubanRss,
  getDoubanUser,
  searchDoubanSuggest,
} from '@/search/sites/douban-mobile'
import { searchFanQieItem } from '@/search/sites/fanqie'
import { searchGeekItem } from '@/search/sites/geek'
import { searchGoodReadsItem } from '@/search/sites/goodreads'
import { getHongguoDetail, searchHongguoItem } from '@/search/sites/hongguo'
import { searchIGDBItem } from '@/search/sites/igdb'
import { searchIMDBItem } from '@/search/sites/imdb'
import { getJinJiangItemDetail, searchJinJiangItem } from '@/search/sites/jinjiang'
import { searchKuWoItem } from '@/search/sites/kuwo'
import { searchManBoItem } from '@/search/sites/manbo'
import { searchMaoErItem } from '@/search/sites/maoer'
import { searchMaoYanShowItem, searchMaoyanItem } from '@/search/sites/maoyan'
import { searchMTDPItem } from '@/search/sites/mtdp'
import { searchMtimeItem } from '@/search/sites/mtime'
import { searchMzAppItem } from '@/search/sites/mzapp'
import { searchQidianItem } from '@/search/sites/qidian'
import { searchQiMaoItem } from '@/search/sites/qimao'
import { searchXiuDongItem } from '@/search/sites/showstart'
import { getTMDBDetail, searchTMDBItem } from '@/search/sites/tmdb'
import { getWxReadItem, searchWxReadItem } from '@/search/sites/weread'
import { searchXiMalayaItem } from '@/search/sites/ximalaya'
import type { SearchHit } from '@/types/search'
import { type Outside, startOutside } from './server.js'

interface DoubanInterest {
  comment: string
  subject: { id: string } | null
}

let outside: Outside
const reach = globalThis.fetch

beforeAll(async () => {
  outside = await startOutside()
  return () => outside.stop()
})

beforeEach(async () => {
  await reach(`${outside.address}/mood?site=all&mood=well`, { method: 'POST' })
  vi.stubGlobal('fetch', (address: string, { headers, ...request }: RequestInit = {}) => {
    const { host, pathname, search } = new URL(address)
    const named = new Headers(headers)
    named.set('X-Outside-Host', host)
    return reach(outside.address + pathname + search, { ...request, headers: named })
  })
})

const { BOOK, MOVIE, SOUND, SHOW, ENTERTAINMENT } = COMMON

it.each<[string, () => Promise<SearchHit[]>, Partial<SearchHit>]>([
  [
    'Douban books',
    () => searchDouBanItem('三体', 'book', -1),
    {
      title: '三体 : “地球往事”三部曲之一',
      author: ['刘慈欣'],
      publisher: '重庆出版社',
      pubdate: '2008-1',
      image: 'c101.jpg',
    },
  ],
  [
    'Douban films',
    () => searchDouBanItem('诺兰', 'movie', -1),
    { title: '盗梦空间', subtitle: 'Inception', pubdate: '2010' },
  ],
  [
    'Douban music',
    () => searchDouBanItem('范特西', 'music', -1),
    { title: '范特西', author: ['周杰伦'], pubdate: '2001' },
  ],
  [
    'Douban in general',
    () => searchDouBanGeneralItem('绝命毒师', MOVIE, 1),
    { subtitle: 'Breaking Bad', pubdate: '2008' },
  ],
  ['Douban shows', () => searchDouBanGeneralItemByCat('茶馆', SHOW, 1), { title: '茶馆' }],
  [
    'Douban games',
    () => searchDouBanGeneralItemByCat('塞尔达', ENTERTAINMENT, 1),
    { title: '塞尔达传说：旷野之息' },
  ],
  [
    'TMDB',
    () => searchTMDBItem('Breaking'),
    { title: '绝命毒师', mediaType: 'tv', sourceDate: '2008-01-20' },
  ],
  [
    'Bangumi',
    () => searchBangumiItem('芙莉莲', 1, MOVIE),
    { title: '葬送的芙莉莲', subtitle: '葬送のフリーレン' },
  ],
  [
    'podcasts',
    () => searchApplePodCastItem('忽左忽右'),
    { title: '忽左忽右', author: ['程衍樑 / 杨一'] },
  ],
  ['Hongguo', () => searchHongguoItem('家里'), { title: '家里家外', origin: 'hongguo' }],
  ['Mtime', () => searchMtimeItem('诺兰'), { subtitle: 'Inception', publisher: '克里斯托弗·诺兰' }],
  ['Maoyan films', () => searchMaoyanItem('诺兰'), { title: '盗梦空间', pubdate: '2010-07-16' }],
  ['Maoyan shows', () => searchMaoYanShowItem('茶馆'), { title: '茶馆', author: ['首都剧场'] }],
  ['IMDb', () => searchIMDBItem('Inception'), { id: 'tt0110206', pubdate: '2010' }],
  ['Ximalaya', () => searchXiMalayaItem('鬼吹灯'), { author: ['周建龙'], pubdate: '2014' }],
  ['Kuwo', () => searchKuWoItem('双截棍'), { publisher: '范特西', pubdate: '2001' }],
  ['Geekbang', () => searchGeekItem('实战 45'), { title: 'MySQL 实战 45 讲' }],
  ['Manbo', () => searchManBoItem('三体'), { title: '三体 广播剧', pubdate: '2019' }],
  ['Maoer', () => searchMaoErItem('默读'), { title: '默读 广播剧 第一季' }],
  ['WeRead', () => searchWxReadItem('三体'), { title: '三体', author: ['刘慈欣'] }],
  ['Qidian', () => searchQidianItem('琅琊榜'), { title: '琅琊榜', author: ['海宴'] }],
  ['Jinjiang', () => searchJinJiangItem('默读'), { title: '默读', author: ['priest'] }],
  ['Changpei', () => searchChangpeiItem('万里'), { title: '当年万里觅封侯' }],
  ['Amazon', () => searchAmazonCNItem('三体'), { id: 'B001000101', author: ['刘慈欣'] }],
  ['Goodreads', () => searchGoodReadsItem('1984'), { title: 'Nineteen Eighty-Four' }],
  ['Qimao', () => searchQiMaoItem('默读'), { id: '180148', author: ['priest'] }],
  ['Fanqie', () => searchFanQieItem('终焉'), { title: '十日终焉', pubdate: '2022' }],
  ['Showstart', () => searchXiuDongItem('周杰伦'), { author: ['周杰伦'] }],
  [
    'DaMai',
    () => searchDaMaiItem('茶馆'),
    { title: '茶馆', author: ['梁冠华', '濮存昕', '杨立新'] },
  ],
  ['IGDB', () => searchIGDBItem('塞尔达'), { pubdate: '2017' }],
  ['MzApp', () => searchMzAppItem('大侦探'), { title: '明星大侦探：恐怖童谣', pubdate: '2016' }],
  ['Meituan', () => searchMTDPItem('童谣'), { origin: 'mtdp' }],
])('%s are found as the app looks for them', async (_name, search, hit) => {
  expect((await search())[0]).toMatchObject(hit)
})

it('books and films tell their details on their pages', async () => {
  const scanned = await searchDouBanItem('9787536692930', 'book', -2)
  expect(scanned).toMatchObject({ title: '三体', image: 'c101.jpg', publisher: '重庆出版社' })
  const did = String(scanned?.id)
  expect(
    await getDouBanItemDetailDescription({ origin: 'douban', type: BOOK, did, title: '三体' }),
  ).toMatchObject({ pages: '302', authors: ['刘慈欣'], isbn: '9787536692930' })

  const film = { origin: 'douban', type: MOVIE, did: '1290301', title: '绝命毒师' }
  const asked = { isTvSeries: true, director: ['文斯·吉里根'], duration: 47 }
  expect(await getDouBanItemDetailDescription(film)).toMatchObject(asked)
  await reach(`${outside.address}/mood?site=douban-mobile&mood=down&status=404`, { method: 'POST' })
  expect(await getDouBanItemDetailDescription(film)).toMatchObject({ ...asked, duration: '47' })
})

it('series, games and podcasts tell theirs', async () => {
  const series = await getTMDBDetail({ did: '27303', mediaType: 'tv' })
  expect(series).toMatchObject({ isTvSeries: true, episodes: 32 })
  expect(series?.seasons?.[0]).toMatchObject({ season_number: 7 })
  expect(series?.seasonInfo).toHaveLength(6)

  expect(await getBangumiDetail({ did: '400804', type: ENTERTAINMENT })).toMatchObject({
    actor: ['FromSoftware'],
    director: ['宫崎英高', '乔治·R·R·马丁', '万代南梦宫'],
  })

  const did = '1400000401'
  expect(await getApplePodCastDetail({ did, type: SOUND })).toMatchObject({ episodes: 320 })
  const { episodes, feedUrl } = await getApplePodCastEpisodes(did)
  expect(episodes).toHaveLength(50)
  const fromFeed = await getPodcastEpisodesFromFeed(feedUrl)
  expect(fromFeed.length).toBeGreaterThan(200)
  expect(fromFeed[0]).toMatchObject({ title: episodes[0]?.title, duration: episodes[0]?.duration })
})

it('the pages of single sites tell of their works', async () => {
  const [drama] = await searchHongguoItem('家里')
  expect(await getHongguoDetail({ did: String(drama?.id) })).toMatchObject({ isTvSeries: true })
  expect(await getJinJiangItemDetail({ did: '2500148' })).toMatchObject({
    desc: expect.stringContaining('刑警'),
    image: expect.stringMatching(/^https:/),
  })
  expect(await getChangpeiItemDetail({ did: '350149' })).toMatchObject({ authors: ['漫漫何其多'] })
  expect(await getWxReadItem('3300101')).toMatchObject({ id: 'wx3300101', publisher: '重庆出版社' })
  expect(await getAmazonCNItem('B001000101')).toMatchObject({ title: '三体', author: ['刘慈欣'] })
})

it('a person at Douban shows the marks', async () => {
  expect(await getDoubanUser('nomra')).toMatchObject({ name: '书架旁的人' })
  const { interests, total } = await getDoubanInterests('nomra', 'movie', 'done', 2, 3)
  expect(interests).toHaveLength(3)
  expect(total).toBeGreaterThan(5)
  expect(await getDoubanRss('nomra')).toContain('<title>想看')
  expect(await searchDoubanSuggest('三体')).toMatchObject([{ title: '三体', year: '2023' }])
})

it("a person's lists at Douban have several pages, and a work that is gone", async () => {
  for (const category of ['book', 'movie'] as const) {
    const first = await getDoubanInterests('nomra', category, 'done')
    const second = await getDoubanInterests('nomra', category, 'done', 50)
    const marks = [first, second].flatMap(({ interests }) => interests as DoubanInterest[])
    expect(marks.length).toBeGreaterThan(50)
    expect(marks).toHaveLength(Number(first.total))
    const ids = marks.flatMap(({ subject }) => subject?.id ?? [])
    expect(ids).toHaveLength(marks.length - (category === 'movie' ? 1 : 0))
    expect(new Set(ids).size).toBe(ids.length)
    expect(marks.some(({ comment }) => /\n.*[<&]/s.test(comment))).toBe(true)
  }
})

it('a day brings marks to Douban that stand first in the feed and in their lists', async () => {
  const guids = async () => [...(await getDoubanRss('nomra')).matchAll(/<guid[^>]*>([^<]+)/g)]
  const [newest] = await guids()
  await reach(`${outside.address}/day`, { method: 'POST' })
  expect((await guids()).findIndex(([, guid]) => guid === newest?.[1])).toBe(3)
  const { interests } = await getDoubanInterests('nomra', 'movie', 'done', 0, 1)
  expect(interests).toMatchObject([{ create_time: expect.stringMatching('2025-12-01') }])
})
