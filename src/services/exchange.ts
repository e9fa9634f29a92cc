import { httpRequest } from '@/platform/http'
import type { HttpAnswer } from '@/platform/http-answer'
import type { HttpRequest } from '@/platform/http-request'

export type RequestOptions = Pick<HttpRequest, 'headers' | 'signal' | 'timeout' | 'headersTimeout'>

/** For requests that the user waits for in front of a form. */
export const AT_A_FORM: RequestOptions = { timeout: 15000 }

export interface ServerOptions extends RequestOptions {
  /** It makes or spends something: asked again for want of an answer, the server must not do it twice. */
  once?: boolean
}

export const ONCE_AT_A_FORM: ServerOptions = { ...AT_A_FORM, once: true }

/** What the app's server says when it refuses; any member may be missing. */
export interface Refusal {
  code?: number
  msg?: string
  message?: string
  error?: string
}

/** An answer with another status than 200. */
export class HttpError extends Error {
  constructor(
    readonly status: number,
    readonly body: Refusal,
  ) {
    super(`HTTP status ${status}`)
    this.name = 'HttpError'
  }
}

async function readRefusal(answer: HttpAnswer): Promise<Refusal> {
  const body: unknown = await answer.json().catch(() => null)
  return typeof body === 'object' && body !== null ? body : {}
}

let giveUp: AbortSignal | undefined

/**
 * The requests that the work begins with end with the signal, however deep in it they are made. A browser
 * has few connections to one host; what nobody waits for must not hold them.
 */
export function endingWith<T>(signal: AbortSignal, work: () => T): T {
  const before = giveUp
  giveUp = signal
  try {
    return work()
  } finally {
    giveUp = before
  }
}

/** Resolves with an answer of status 200 whose body is still to be read; rejects otherwise. */
export async function exchange(
  address: string,
  { headers, signal = giveUp, timeout, headersTimeout }: RequestOptions,
  request: Pick<HttpRequest, 'method' | 'body'> = {},
): Promise<HttpAnswer> {
  const answer = await httpRequest(address, {
    ...request,
    headers,
    signal,
    timeout,
    headersTimeout,
  })
  if (answer.status === 200) return answer
  throw new HttpError(answer.status, await readRefusal(answer))
}

/**
 * Logs a failure without what may hold a key or a password: the query, the name before the host, and
 * messages that repeat an address.
 */
export function logFailure(tag: string, error: unknown, address = ''): void {
  const reason = error instanceof HttpError ? error.status : error instanceof Error && error.name
  const place = address.replace(/[?#].*$/s, '').replace(/\/\/[^/]*@/, '//')
  console.warn(`[${tag}]:`, place, reason || 'failed')
}
