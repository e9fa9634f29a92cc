import type { CatalogueDetail, MediaType, Work } from '@/types/search'
import { isCalendarDay } from '@/utils/dates'
import { resolveExactOrigin } from './work-detail'

const FULL_LENGTH = 'YYYY-MM-DD'.length
const YEAR_LENGTH = 'YYYY'.length

/** The value when it is a real date as "YYYY", "YYYY-MM" or "YYYY-MM-DD", else empty. */
function movieDate(value: unknown): string {
  if (typeof value !== 'string' && typeof value !== 'number') return ''
  const text = String(value).trim()
  if (!/^[1-9]\d{3}(-\d{2}(-\d{2})?)?$/.test(text)) return ''
  const [year, month = 1, day = 1] = text.split('-').map(Number)
  return isCalendarDay(year, month, day) ? text : ''
}

/** The trimmed text of a value; empty where a value was missing when the text was made. */
function movieDateText(value: unknown): string {
  const text = String(value ?? '').trim()
  return ['NaN', 'null', 'undefined'].includes(text) ? '' : text
}

/** Film or series, as far as the work tells. */
export function mediaTypeOf(item: Work, origin: string): MediaType | undefined {
  const imported = origin === 'letterboxd' ? item.extra?.letterboxd?.mediaType : undefined
  return imported || item.mediaType || item.tickets?.mediaType
}

const ORIGINS_WITH_DATES = ['douban', 'tmdb', 'bangumi', 'hongguo', 'letterboxd']

/** Ties a film's detail to its record; empty for works whose catalogue gives no reliable date. */
export function movieDateKey(item: Work): string {
  const origin = resolveExactOrigin(item)
  if (!item.did || !ORIGINS_WITH_DATES.includes(origin)) return ''
  const tmdbId = (origin === 'letterboxd' && item.extra?.letterboxd?.tmdbId) || null
  if (origin === 'letterboxd' && !tmdbId) return ''
  return JSON.stringify([origin, String(item.did), mediaTypeOf(item, origin) ?? '', tmdbId])
}

/** The date of premiere or release that the detail gives for this very work. */
export function movieDateSource(item: Work, detail: CatalogueDetail | null | undefined): string {
  const key = movieDateKey(item)
  if (!key || key !== detail?.movieDateKey || item.extra?.pubdateEdited) return ''
  const { isTvSeries, premiereDate, releaseDate } = detail
  const kind = mediaTypeOf(item, resolveExactOrigin(item))
  if (kind && typeof isTvSeries === 'boolean' && (kind === 'tv') !== isTvSeries) return ''
  const series = kind ? kind === 'tv' : (isTvSeries ?? (!!premiereDate && !releaseDate))
  const date: unknown = series ? premiereDate : releaseDate || premiereDate
  return Array.isArray(date) ? date.join(' / ') : movieDateText(date)
}

const NOTE_AT_END = /[(（][^()（）\d]*[)）]$/
const CHINESE_DATE = /^(\d{4})年(\d{1,2})月(\d{1,2})日$/

/** The date in the text when it tells more than the year that is known already. */
export function movieDateChoice(year: unknown, text: unknown): string {
  const known = movieDateText(year)
  if (known && !movieDate(known)) return ''
  const date = movieDate(
    movieDateText(text)
      .replace(NOTE_AT_END, '')
      .trim()
      .replace(
        CHINESE_DATE,
        (_, y: string, m: string, d: string) => `${y}-${m.padStart(2, '0')}-${d.padStart(2, '0')}`,
      ),
  )
  return date.length > known.length && date.startsWith(known) ? date : ''
}

/** The text's date when it has year, month and day. */
export function fullMovieDate(text: unknown): string {
  const date = movieDateChoice('', text)
  return date.length === FULL_LENGTH ? date : ''
}

/** Whether a text names a region with its date, or several dates. */
export const regionalMovieDate = (text: unknown): text is string =>
  typeof text === 'string' && (/[(（]/.test(text) || /\d{4}.*\d{4}-/.test(text))

/** A film hit's year and, beside it, the date as far as its catalogue knows it. */
export function movieSearchDate(value: unknown): { pubdate: string; sourceDate: string } {
  const sourceDate = movieDate(value)
  return { pubdate: sourceDate.slice(0, YEAR_LENGTH), sourceDate }
}

/** The date columns of a film that is being added. */
export function movieDateForAdd(
  hit: Work,
  detail: CatalogueDetail | null | undefined,
): { pubdate: string; regionalDates?: string } {
  const source = movieDateSource(hit, detail)
  const found = ['tmdb', 'bangumi'].includes(hit.origin ?? '') ? fullMovieDate(hit.sourceDate) : ''
  const pubdate = fullMovieDate(source) || found || movieDateText(hit.pubdate)
  return regionalMovieDate(source) ? { pubdate, regionalDates: source } : { pubdate }
}

/** `extra` can hold a date that an earlier search found. */
function hintedDate(hint: unknown, key: string): unknown {
  const { key: hintKey, source } = (hint ?? {}) as { key?: unknown; source?: unknown }
  return hintKey === key ? source : ''
}

/** The full date that a film's record shows, and the text of its dates by region. */
export function resolvedMovieDate(
  record: Work,
  detail?: CatalogueDetail | null,
): { date: string; regional?: string } {
  const { pubdate, extra = {} } = record
  const key = movieDateKey(record)
  const source = movieDateSource(record, detail)
  const regional = [pubdate, extra.regionalDates, source].find(regionalMovieDate)
  const own = fullMovieDate(pubdate)
  if (own || extra.pubdateEdited || !key) return { date: own, regional }
  const others = [source, hintedDate(extra.movieDateHint, key), extra.regionalDates]
  return { date: others.map(fullMovieDate).find(Boolean) ?? '', regional }
}
