import type { HttpRequest } from './http-request'

/** An answer of any status. Its body is read once, in one of the three forms. */
export interface HttpAnswer {
  status: number
  /** Where the answer came from, after redirects. */
  address: string
  /** `set-cookie` among them; several are joined by commas. */
  headers: Headers
  text(): Promise<string>
  json<T = unknown>(): Promise<T>
  bytes(): Promise<Uint8Array<ArrayBuffer>>
}

/** What the platform has received, with what a relay tells about it. */
export interface Received {
  response: Response
  address?: string
  headers?: Headers
}

/** The platforms name these errors differently, or wait on in silence. */
const failure = (name: 'AbortError' | 'TimeoutError', message: string): Error =>
  Object.assign(new Error(message), { name })

export const isTimeout = (error: unknown): boolean =>
  error instanceof Error && error.name === 'TimeoutError'

/** What limits one request, from its start until its body has been read. */
class Limits {
  private readonly stopper = new AbortController()
  private readonly timers: ReturnType<typeof setTimeout>[] = []
  private fail: (error: Error) => void = () => {}
  private readonly failed = new Promise<never>((_resolve, reject) => {
    this.fail = reject
  })

  constructor(private readonly outer?: AbortSignal) {
    // Nobody may be waiting when a limit passes.
    this.failed.catch(() => {})
    if (outer?.aborted) this.abort()
    outer?.addEventListener('abort', this.abort)
  }

  get signal(): AbortSignal {
    return this.stopper.signal
  }

  private stop(error: Error): void {
    // Whoever waits hears this reason, not what the platform makes of the abort.
    this.fail(error)
    this.stopper.abort()
    this.end()
  }

  private readonly abort = () => this.stop(failure('AbortError', 'the request was given up'))

  /** Answers how to lift the limit. */
  within(time: number | undefined): () => void {
    if (time === undefined || this.signal.aborted) return () => {}
    const late = () => this.stop(failure('TimeoutError', 'the site did not answer in time'))
    const timer = setTimeout(late, time)
    this.timers.push(timer)
    return () => clearTimeout(timer)
  }

  hold<T>(work: Promise<T>): Promise<T> {
    return Promise.race([this.failed, work])
  }

  readonly end = (): void => {
    this.timers.forEach(clearTimeout)
    this.outer?.removeEventListener('abort', this.abort)
  }
}

async function readInPieces(
  { body, headers }: Response,
  onProgress: NonNullable<HttpRequest['onProgress']>,
): Promise<Uint8Array<ArrayBuffer>> {
  // The length of a compressed answer says nothing about what comes out of it.
  const length = headers.has('content-encoding') ? 0 : Number(headers.get('content-length'))
  const pieces: Uint8Array[] = []
  let received = 0
  const reader = body?.getReader()
  for (let next = await reader?.read(); next?.value; next = await reader?.read()) {
    pieces.push(next.value)
    received += next.value.length
    onProgress(received, length || undefined)
  }
  const whole = new Uint8Array(received)
  let position = 0
  for (const piece of pieces) {
    whole.set(piece, position)
    position += piece.length
  }
  return whole
}

/** Sends a request and answers once the headers are there; the limits hold for the body too. */
export async function receive(
  { signal, timeout, headersTimeout, onProgress }: HttpRequest,
  send: (signal: AbortSignal) => Promise<Received>,
): Promise<HttpAnswer> {
  const limits = new Limits(signal)
  limits.within(timeout)
  const begun = limits.within(headersTimeout)
  try {
    const { response, address, headers } = await limits.hold(send(limits.signal))
    begun()
    const read = <T>(body: Promise<T>) => limits.hold(body).finally(limits.end)
    const text = () => read(response.text())
    return {
      status: response.status,
      address: address ?? response.url,
      headers: headers ?? response.headers,
      text,
      json: async () => JSON.parse(await text()),
      bytes: () =>
        read(
          onProgress
            ? readInPieces(response, onProgress)
            : response.arrayBuffer().then((buffer) => new Uint8Array(buffer)),
        ),
    }
  } catch (error) {
    limits.end()
    throw error
  }
}
