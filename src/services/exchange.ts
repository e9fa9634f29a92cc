import { httpFetch } from '@/platform/http'
import type { HttpRequest } from '@/platform/http-request'

export interface RequestOptions {
  headers?: Record<string, string>
  signal?: AbortSignal
  /** Milliseconds until the answer must begin. */
  timeout?: number
}

/** For requests that the user waits for in front of a form. */
export const AT_A_FORM: RequestOptions = { timeout: 15000 }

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

async function readRefusal(response: Response): Promise<Refusal> {
  const body: unknown = await response.json().catch(() => null)
  return typeof body === 'object' && body !== null ? body : {}
}

/** Resolves with an answer of status 200 whose body is still to be read; rejects otherwise. */
export async function exchange(
  address: string,
  { headers, signal, timeout }: RequestOptions,
  request: Pick<HttpRequest, 'method' | 'body'> = {},
): Promise<Response> {
  const stop = new AbortController()
  const abort = () => stop.abort()
  if (signal?.aborted) abort()
  signal?.addEventListener('abort', abort)
  const timer = timeout === undefined ? undefined : setTimeout(abort, timeout)
  try {
    const response = await httpFetch(address, { ...request, headers, signal: stop.signal })
    if (response.status === 200) return response
    throw new HttpError(response.status, await readRefusal(response))
  } finally {
    clearTimeout(timer)
  }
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
