import { COMMON } from '@/constants/common'
import { kvStore } from '@/platform/kv-store'
import { logFailure } from '@/services/exchange'
import type { CatalogueDetail, Work } from '@/types/search'
import { getImageUrl } from '@/utils/images'
import { movieDateKey } from '@/works/film-dates'
import { hasMeaningfulDetail, resolveExactOrigin } from '@/works/work-detail'
import { getApplePodCastDetail } from './sites/apple-podcasts'
import { getBangumiDetail } from './sites/bangumi'
import { getChangpeiItemDetail } from './sites/changpei'
import { getDouBanItemDetailDescription } from './sites/douban-detail'
import { getHongguoDetail } from './sites/hongguo'
import { getJinJiangItemDetail } from './sites/jinjiang'
import { getTMDBDetail } from './sites/tmdb'
import { searchItem } from './work-lookup'

type GetDetail = (item: Work) => Promise<CatalogueDetail | null>

/** Imported films have the id of their page; their details come from the film database. */
const getLetterboxdDetail: GetDetail = async (item) => {
  const { tmdbId, mediaType } = item.extra?.letterboxd ?? {}
  if (!tmdbId) return null
  const kind = mediaType || item.tickets?.mediaType || 'movie'
  return getTMDBDetail({ ...item, did: tmdbId, mediaType: kind })
}

/** The catalogues that are asked themselves; the others' works are looked for at Douban. */
const DETAILS: ReadonlyMap<string, GetDetail> = new Map([
  ['bangumi', getBangumiDetail],
  ['tmdb', getTMDBDetail],
  ['letterboxd', getLetterboxdDetail],
  ['hongguo', getHongguoDetail],
  ['jinjiang', getJinJiangItemDetail],
  ['changpei', getChangpeiItemDetail],
  // Its own cover would pass for something that the catalogue found.
  ['applepodcast', (item: Work) => getApplePodCastDetail({ ...item, image: '' })],
])

/** The value stored under the key; null when there is none that can be read. */
export async function getCacheData(key: string): Promise<CatalogueDetail | null> {
  try {
    return JSON.parse((await kvStore.get(key)) ?? 'null')
  } catch {
    return null
  }
}

/** Empty for a work without an id, which nothing would tell from the next one. */
function cacheKey({ origin, did }: Work, filmKey: string): string {
  if (!String(did ?? '').trim()) return ''
  if (!filmKey) return `item-detail-${origin || 'unknown'}-${did}`
  return `${origin === 'douban' ? 'subject-' : ''}movie-detail-${filmKey}`
}

/** Tells the app's server of a book; nobody waits for it. */
function reportBook(item: Work, detail: CatalogueDetail): void {
  const { authors, publisher, translators, pubDate, isbn, genre, desc } = detail
  const pages = Number(detail.pages) || 0
  const pic = detail.pic || getImageUrl(item)
  const said = { authors, publisher, translators, pubDate, isbn, genre, desc }
  void searchItem(item, { ...said, pages, pic })
}

/** A record's members belong to its model, so they are copied one by one. */
function plainWork(item: Work): Work {
  const { did, type, title, image, customImage, publisher, pubdate } = item
  const { mediaType, tickets, extra } = item
  const origin = resolveExactOrigin(item) || item.origin
  const described = { title, image, customImage, publisher, pubdate, mediaType, tickets, extra }
  return { ...described, did, type, origin }
}

/** A series whose episodes could not be had just now is asked for again the next time. */
const isWhole = ({ seasons, seasonInfo }: CatalogueDetail): boolean =>
  !seasons?.length || Array.isArray(seasonInfo)

async function findDetail(work: Work, forceRefresh: boolean): Promise<CatalogueDetail | null> {
  const filmKey = work.type === COMMON.MOVIE ? movieDateKey(work) : ''
  const dated = (detail: CatalogueDetail): CatalogueDetail =>
    filmKey ? { ...detail, movieDateKey: filmKey } : detail

  const key = cacheKey(work, filmKey)
  const cached = key && !forceRefresh ? await getCacheData(key) : null
  if (hasMeaningfulDetail(cached, work) && isWhole(cached)) return dated(cached)

  const getDetail = DETAILS.get(work.origin ?? '') ?? getDouBanItemDetailDescription
  const detail = await getDetail(work)
  if (!hasMeaningfulDetail(detail, work)) return null
  if (key && isWhole(detail)) {
    await kvStore.set(key, JSON.stringify(detail)).catch((error) => {
      logFailure('detail cache', error)
    })
  }
  if (work.type === COMMON.BOOK && work.origin) reportBook(work, detail)
  return dated(detail)
}

/** What its catalogue tells of a work, kept on the device from the first time on. */
export async function searchDetail(
  item: Work,
  { forceRefresh = false } = {},
): Promise<CatalogueDetail | null> {
  try {
    return await findDetail(plainWork(item), forceRefresh)
  } catch (error) {
    logFailure('GetDouBanItemDetail ERROR', error)
    return null
  }
}
