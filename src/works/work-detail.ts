import { COMMON } from '@/constants/common'
import { TMDB_IMAGE_BASE } from '@/constants/settings'
import type { CatalogueDetail, Work } from '@/types/search'
import { isCalendarDay } from '@/utils/dates'
import { getLargeCoverImage, isDoubanImageUrl } from '@/utils/images'

/** Some catalogues use other names, and none of them is sure to keep to a kind of value. */
type RawDetail = {
  [K in
    | keyof CatalogueDetail
    | 'sub_title'
    | 'original_title'
    | 'originalTitle'
    | 'page'
    | 'pubdate']?: unknown
}

/** What older versions wrote as the synopsis of works without one. */
export const PENDING_DESC = '正在接入中...'

/** The synopsis, empty when it is only the placeholder. */
export const realDesc = (desc: string | undefined): string =>
  !desc || /^正在接入中\.{3,}$/.test(desc) ? '' : desc

/** That placeholder, however it was shortened, and texts made of no value. */
const JUNK = /^(正在接入中[.。…]*|invalid date|nan|null|undefined)$/i

/** The trimmed text; empty for junk and for anything that is no text. */
export function cleanText(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : ''
  return JUNK.test(text) ? '' : text
}

const cleanList = (value: unknown): string[] =>
  (Array.isArray(value) ? value : [value]).map(cleanText).filter(Boolean)

/** A count with or without its unit, such as "320页"; 0 when it is none. */
export function readCount(value: unknown): number {
  const text = String(value ?? '').trim()
  const count = Number(text.replace(/\s*(页|分钟|集)$/, ''))
  return Number.isSafeInteger(count) && count > 0 ? count : 0
}

const DATE =
  /^(\d{4})(?:[-/](\d{1,2})(?:[-/](\d{1,2}))?)?(?:[T ]\d{2}:\d{2}[:.\dZ+-]*)?\s*(?:[(（][^()（）]*[)）])?$/

/** A catalogue's date as "YYYY", "YYYY-MM" or "YYYY-MM-DD"; empty when it is not a single date. */
function readDate(value: unknown): string {
  const text = cleanText(Array.isArray(value) && value.length === 1 ? value[0] : value)
    .replace(/日(?=$|[\s(（])/, '')
    .replace(/[年月]/g, '-')
    .replace(/-$/, '')
  const parts = DATE.exec(text)?.slice(1).filter(Boolean) ?? []
  const [year, month = 1, day = 1] = parts.map(Number)
  if (!year || !isCalendarDay(year, month, day)) return ''
  return parts.map((part) => part.padStart(2, '0')).join('-')
}

const ADDRESS = /^https?:\/\/[^/\s]+\/[^\s]+$/i
const TMDB_PATH = /^\/[^\s]+$/
const FILE_NAME = /^[a-z0-9_.-]+\.(?:jpe?g|png|webp)$/i

function readCover(detail: RawDetail, book: boolean): string {
  const [pic, image, poster] = [detail.pic, detail.image, detail.poster_path].map(cleanText)
  const address = [pic, image, poster].find((cover) => ADDRESS.test(cover))
  if (address) return getLargeCoverImage(address)
  if (TMDB_PATH.test(poster)) return `${TMDB_IMAGE_BASE}/t/p/w780${poster}`
  const name = pic || image
  return book && FILE_NAME.test(name) ? name : ''
}

/** What a detail says of a work, in the record's own columns and the members of its `extra`. */
export function readDetail(detail: RawDetail, book: boolean) {
  const { pubDate, premiereDate, releaseDate, pubdate } = detail
  const { subtitle, sub_title, original_title, originalTitle } = detail
  const subtitles = [subtitle, sub_title, original_title, originalTitle]
  return {
    columns: {
      desc: cleanText(detail.desc),
      subtitle: subtitles.map(cleanText).find(Boolean) ?? '',
      author: cleanList(book ? detail.authors : detail.actor),
      publisher: book ? cleanText(detail.publisher) : cleanList(detail.director).join(' / '),
      translator: cleanList(book ? detail.translators : detail.scriptwriter).join(' / '),
      pubdate: [pubDate, premiereDate, releaseDate, pubdate].map(readDate).find(Boolean) ?? '',
      image: readCover(detail, book),
    },
    extra: {
      page: readCount(detail.pages) || readCount(detail.page),
      duration: readCount(detail.duration),
      episodes: readCount(detail.episodes),
      genre: cleanList(detail.genre),
      isbn: cleanText(detail.isbn),
    },
  }
}

/** Whether a member of a record or a detail says nothing. */
export function isEmpty(value: unknown): boolean {
  if (Array.isArray(value)) return value.flat().every((entry) => !cleanText(entry))
  if (typeof value === 'number') return !(value > 0)
  return typeof value === 'string' ? !cleanText(value) : !value
}

/** Their hits and records have the cover already that the detail gives again. */
const ORIGINS_WITH_COVER = ['applepodcast', 'tmdb', 'letterboxd']

/** Whether a detail tells anything that is worth keeping, for the work if one is given. */
export function hasMeaningfulDetail(
  detail: CatalogueDetail | null | undefined,
  item?: Work,
): detail is CatalogueDetail {
  if (!detail) return false
  const known =
    !!item?.image &&
    ORIGINS_WITH_COVER.includes(item.origin ?? '') &&
    [detail.pic, detail.poster_path].includes(item.image)
  const judged = known ? { ...detail, pic: '', poster_path: '' } : detail
  const kinds = item?.type ? [item.type === COMMON.BOOK] : [true, false]
  return kinds.some((book) => {
    const { columns, extra } = readDetail(judged, book)
    return [...Object.values(columns), ...Object.values(extra)].some((value) => !isEmpty(value))
  })
}

const DOUBAN_ID = /^[1-9]\d{4,11}$/
const DOUBAN_FILE_NAME = /^[sp]\d+\.(?:jpe?g|png|webp)$/i

const isDoubanCover = (image: string): boolean =>
  DOUBAN_FILE_NAME.test(image) || (ADDRESS.test(image) && isDoubanImageUrl(image))

/** The catalogue that a work comes from; the oldest Douban records do not name theirs. */
export function resolveExactOrigin(item: Work | null | undefined): string {
  if (!item) return ''
  const { origin, type, did, image } = item
  if (typeof origin === 'string' && origin.trim()) return origin
  const isDouban =
    (type === COMMON.BOOK || type === COMMON.MOVIE) &&
    DOUBAN_ID.test(String(did ?? '').trim()) &&
    isDoubanCover(String(image ?? '').trim())
  return isDouban ? 'douban' : ''
}

/** Whether the user typed the work in, so that no catalogue knows it. */
export function isSelfCreatedItem(record: Work, uid?: string): boolean {
  const origin = resolveExactOrigin(record)
  return !origin || origin === 'local' || (!!uid && origin === uid)
}
