import type { CheerioAPI } from 'cheerio/slim'
import { DESKTOP_USER_AGENT } from '@/constants/sites'
import { getRaw, getRawJSON } from '@/services/client'
import { logFailure, type RequestOptions } from '@/services/exchange'
import type { CatalogueDetail } from '@/types/search'
import { DateFormatter } from '@/utils/dates'
import { isTooDeep } from '@/utils/html-depth'
import { expectFields, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'

export const SITE_PATIENCE_MS = 10000

export const withHeaders = (headers: Record<string, string>): RequestOptions => ({
  timeout: SITE_PATIENCE_MS,
  headers,
})

/** For sites that look at no headers. */
export const PLAIN = withHeaders({})

/** For sites that expect a browser. */
export const AS_BROWSER = withHeaders({ 'User-Agent': DESKTOP_USER_AGENT })

/** What the scripts of a site's own pages send. */
export const SCRIPT_HEADERS: Record<string, string> = {
  Accept: 'application/json',
  'Content-Type': 'application/json',
  'User-Agent': DESKTOP_USER_AGENT,
}

/** The members of a site's JSON answer; any other answer fails the reading. */
export const ask = async (address: string, headers = SCRIPT_HEADERS): Promise<Fields> =>
  expectFields(await getRawJSON(address, withHeaders(headers)))

/** Runs one operation of a site. Whatever fails in it is logged and gives the neutral answer. */
export async function attempt<T>(
  operation: string,
  neutral: T,
  work: () => Promise<T>,
): Promise<T> {
  try {
    return await work()
  } catch (error) {
    logFailure(`${operation} ERROR`, error)
    return neutral
  }
}

/** The parser is loaded with the first page: the app starts without it. */
export async function readHtml(page: string): Promise<CheerioAPI> {
  if (isTooDeep(page)) throw new TypeError('no page for readers')
  const { load } = await import('@/utils/parsers')
  return load(page)
}

/** The page at an address; an empty one when it cannot be had. */
export const askPage = async (address: string, options: RequestOptions): Promise<CheerioAPI> =>
  readHtml((await getRaw(address, options)) ?? '')

export async function readXml(document: string): Promise<CheerioAPI> {
  const { load } = await import('@/utils/parsers')
  return load(document, { xml: true })
}

/** An id as the site gives it. */
export const idOf = (value: unknown): string | number =>
  typeof value === 'number' ? value : textOf(value)

/** The year here at a time in milliseconds or of a date; empty without one. */
export const yearOf = (time: unknown): string =>
  time ? DateFormatter(typeof time === 'number' ? time : textOf(time), 'YYYY') : ''

/** The detail of a book before anything is known. */
export const emptyBook = (): CatalogueDetail => ({
  desc: '',
  authors: [],
  publisher: '',
  translators: [],
  pages: 0,
  pubDate: '',
  isbn: '',
  image: '',
})
