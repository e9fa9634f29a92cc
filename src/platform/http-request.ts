export interface HttpRequest {
  method?: string
  /** Any name, also those that a page may not set; what a header cannot hold is encoded. */
  headers?: Record<string, string>
  /** Search parameters and form data go as forms of their kind, the rest as it is. */
  body?: string | URLSearchParams | FormData | Blob | Uint8Array<ArrayBuffer>
  signal?: AbortSignal
  /** Milliseconds for the whole answer, the reading of its body included. */
  timeout?: number
  /** Milliseconds until the answer must begin. */
  headersTimeout?: number
  /** Told while the body is read, in bytes; the total only where the site names it. */
  onProgress?: (received: number, total?: number) => void
  /**
   * For services that draw pictures. They lie anywhere and take minutes, so browsers ask by a door of
   * the relay that serves nothing else.
   */
  isDrawing?: boolean
}

/** The app's server asks outside sites for the browser, and does it for signed-in users only. */
export interface Relay {
  address: string
  /** The access token of this moment; a renewed one when it is the one that was refused. */
  token(refused?: string): Promise<string>
}

/** Browsers reach outside sites for signed-in users only. */
export class SignInNeeded extends Error {
  override name = 'SignInNeeded'
}

const UNFIT = /[^\t\x20-\x7e]+/g
const HALF_CHARACTER = /[\ud800-\udfff]/gu

const encode = (text: string): string => encodeURIComponent(text.replace(HALF_CHARACTER, '\ufffd'))

/** The headers to send. What a header cannot hold is percent-encoded: Chinese text, line breaks. */
export function headersOf({ headers = {}, body }: HttpRequest): Record<string, string> {
  const entries = Object.entries(headers)
  // Phones do not name the type of a form by themselves.
  if (body instanceof URLSearchParams && !entries.some(([name]) => /^content-type$/i.test(name))) {
    entries.push(['Content-Type', 'application/x-www-form-urlencoded;charset=UTF-8'])
  }
  return Object.fromEntries(entries.map(([name, value]) => [name, value.replace(UNFIT, encode)]))
}
