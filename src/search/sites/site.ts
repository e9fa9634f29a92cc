import type { CheerioAPI } from 'cheerio/slim'
import { DESKTOP_USER_AGENT } from '@/constants/sites'
import { logFailure, type RequestOptions } from '@/services/exchange'

export const SITE_PATIENCE_MS = 10000

/** For sites that expect a browser. */
export const AS_BROWSER = {
  timeout: SITE_PATIENCE_MS,
  headers: { 'User-Agent': DESKTOP_USER_AGENT },
} satisfies RequestOptions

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
  const { load } = await import('cheerio/slim')
  return load(page)
}

export async function readXml(document: string): Promise<CheerioAPI> {
  const { load } = await import('cheerio/slim')
  return load(document, { xml: true })
}

/** The members of a JSON object; anything else is no entry of the site and fails the reading. */
export function fieldsOf(value: unknown): Record<string, unknown> {
  if (typeof value !== 'object' || value === null) throw new TypeError('not an object')
  return { ...value }
}

/** A JSON list; anything else counts as an empty one. */
export const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

/** A text or a number as text; anything else is empty. */
export const textOf = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : ''
