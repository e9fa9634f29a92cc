import './settings.js'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { COMMON } from '@/constants/common'
import {
  getApplePodCastDetail,
  getApplePodCastEpisodes,
  getPodcastEpisodesFromFeed,
  searchApplePodCastItem,
} from '@/search/sites/apple-podcasts'
import { getBangumiDetail, searchBangumiItem } from '@/search/sites/bangumi'
import {
  getDouBanItemDetailDescription,
  searchDouBanGeneralItem,
  searchDouBanGeneralItemByCat,
  searchDouBanItem,
} from '@/search/sites/douban'
import {
  getDoubanInterests,
  getDoubanRss,
  getDoubanUser,
  searchDoubanSuggest,
} from '@/search/sites/douban-mobile'
import { getTMDBDetail, searchTMDBItem } from '@/search/sites/tmdb'
import type { SearchHit } from '@/types/search'
import { type Outside, startOutside } from './server.js'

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

it('a person at Douban shows the marks', async () => {
  expect(await getDoubanUser('nomra')).toMatchObject({ name: '书架旁的人' })
  const { interests, total } = await getDoubanInterests('nomra', 'movie', 'done', 2, 3)
  expect(interests).toHaveLength(3)
  expect(total).toBeGreaterThan(5)
  expect(await getDoubanRss('nomra')).toContain('<title>想看')
  expect(await searchDoubanSuggest('三体')).toMatchObject([{ title: '三体', year: '2023' }])
})
