import type { IncomingHttpHeaders } from 'node:http'
import { type Fields, fieldsOf, readJson } from '@/utils/json'

export interface SiteRequest {
  method: string
  /** The name that the app asked for. */
  host: string
  path: string
  query: URLSearchParams
  headers: IncomingHttpHeaders
  body: string
  /** The same as it came, for pictures. */
  bytes: Buffer<ArrayBuffer>
  /** How many days have passed in the life of the member whose record the app can import. */
  day: number
}

export interface Answer {
  status?: number
  type: string
  body: string | Uint8Array
  headers?: Record<string, string | string[]>
  /** How long the site works for it when it is well. */
  seconds?: number
}

/** One outside site: a file in `sites/`. */
export interface Site {
  name: string
  /** Its addresses, as the app's settings have them. */
  bases: string[]
  /** Nothing for an address that the site does not have. */
  answer(request: SiteRequest): Answer | Promise<Answer> | undefined
}

export const json = (value: unknown, status = 200): Answer => ({
  status,
  type: 'application/json; charset=utf-8',
  body: JSON.stringify(value),
})

export const html = (body: string, status = 200): Answer => ({
  status,
  type: 'text/html; charset=utf-8',
  body: `<!DOCTYPE html>\n<html lang="zh-CN">\n${body}\n</html>`,
})

export const xml = (body: string): Answer => ({
  type: 'application/xml; charset=utf-8',
  body: `<?xml version="1.0" encoding="UTF-8"?>\n${body}`,
})

export const redirect = (location: string): Answer => ({
  status: 302,
  type: 'text/html',
  body: '',
  headers: { Location: location },
})

const SIGNS: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

export const escapeText = (text: string | number): string =>
  String(text).replace(/[&<>"]/g, (sign) => SIGNS[sign] ?? sign)

/** JSON inside a script element, which a tag in a text would end. */
export const scriptJson = (value: unknown): string => JSON.stringify(value).replace(/</g, '\\u003c')

/** Sites turn away what does not look like a browser. */
export const isBrowser = ({ headers }: SiteRequest): boolean =>
  /^Mozilla\/5\.0 \(/.test(headers['user-agent'] ?? '')

/** One page of a list; the first is 1. */
export const pageOf = <T>(list: readonly T[], page: number, size: number): T[] =>
  page > 0 ? list.slice((page - 1) * size, page * size) : []

/** The members of a JSON body; none of anything else. */
export const jsonBody = ({ body }: SiteRequest): Fields => fieldsOf(readJson(body))
