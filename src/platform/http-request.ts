export interface HttpRequest {
  method?: string
  headers?: Record<string, string>
  body?: string | Blob | Uint8Array<ArrayBuffer>
  signal?: AbortSignal
}

/** The app's server asks outside sites for the browser, and does it for signed-in users only. */
export interface Relay {
  address: string
  /** The access token of this moment; a renewed one when it is the one that was refused. */
  token(refused?: string): Promise<string>
}

const UNFIT = /[^\t\x20-\x7e]+/g
const HALF_CHARACTER = /[\ud800-\udfff]/gu

const encode = (text: string): string => encodeURIComponent(text.replace(HALF_CHARACTER, '\ufffd'))

/** Percent-encodes what a header cannot hold: Chinese text, line breaks. */
export const plainHeaders = (headers: Record<string, string> = {}): Record<string, string> =>
  Object.fromEntries(
    Object.entries(headers).map(([name, value]) => [name, value.replace(UNFIT, encode)]),
  )
