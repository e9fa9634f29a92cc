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
const failure = (name: 'AbortError' | 'TimeoutError' | 'NetworkError', message: string): Error =>
  Object.assign(new Error(message), { name })

export const isTimeout = (error: unknown): boolean =>
  error instanceof Error && error.name === 'TimeoutError'

/**
 * Phones set no limit of their own, and an answer that breaks off there may never end. Whoever hands
 * in a signal knows how long to wait.
 */
const PATIENCE_MS = 60_000

/** What limits one request, from its start until its body has been read. */
export class Limits {
  private readonly stopper = new AbortController()
  private readonly timers: ReturnType<typeof setTimeout>[] = []
  private readonly ends: (() => void)[] = []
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

  readonly late = () => this.stop(failure('TimeoutError', 'the site did not answer in time'))

  /** Answers how to lift the limit. */
  within(time: number | undefined): () => void {
    if (time === undefined || this.signal.aborted) return () => {}
    const timer = setTimeout(this.late, time)
    this.timers.push(timer)
    return () => clearTimeout(timer)
  }

  hold<T>(work: Promise<T>): Promise<T> {
    return Promise.race([this.failed, work])
  }

  /** Runs the work once the connection is free again. */
  onEnd(work: () => void): void {
    if (this.signal.aborted) work()
    else this.ends.push(work)
  }

  readonly end = (): void => {
    this.timers.forEach(clearTimeout)
    this.outer?.removeEventListener('abort', this.abort)
    for (const work of this.ends.splice(0)) work()
  }
}

/** How long the body must be; a compressed one says nothing about what comes out of it. */
const lengthOf = ({ headers }: Response): number =>
  headers.has('content-encoding') ? 0 : Number(headers.get('content-length'))

async function readInPieces(
  response: Response,
  onProgress: NonNullable<HttpRequest['onProgress']>,
): Promise<Uint8Array<ArrayBuffer>> {
  const pieces: Uint8Array[] = []
  let received = 0
  const reader = response.body?.getReader()
  for (let next = await reader?.read(); next?.value; next = await reader?.read()) {
    pieces.push(next.value)
    received += next.value.length
    onProgress(received, lengthOf(response) || undefined)
  }
  const whole = new Uint8Array(received)
  let position = 0
  for (const piece of pieces) {
    whole.set(piece, position)
    position += piece.length
  }
  return whole
}

async function readBytes(
  response: Response,
  onProgress?: HttpRequest['onProgress'],
): Promise<Uint8Array<ArrayBuffer>> {
  const bytes = onProgress
    ? await readInPieces(response, onProgress)
    : new Uint8Array(await response.arrayBuffer())
  // Android hands on the first half of an answer that broke off as if it were all of it.
  if (bytes.length < lengthOf(response)) throw failure('NetworkError', 'the answer broke off')
  return bytes
}

/** Phones decode bytes slowly, so only a text that can be measured takes this way. */
const readText = async (response: Response): Promise<string> =>
  lengthOf(response) > 0 ? new TextDecoder().decode(await readBytes(response)) : response.text()

/** Sends a request and answers once the headers are there; the limits hold for the body too. */
export async function receive(
  { signal, timeout, headersTimeout, onProgress }: HttpRequest,
  send: (limits: Limits) => Promise<Received>,
): Promise<HttpAnswer> {
  const limits = new Limits(signal)
  limits.within(timeout ?? (signal ? undefined : PATIENCE_MS))
  const begun = limits.within(headersTimeout)
  try {
    const { response, address, headers } = await limits.hold(send(limits))
    begun()
    const read = <T>(body: Promise<T>) => limits.hold(body).finally(limits.end)
    return {
      status: response.status,
      address: address ?? response.url,
      headers: headers ?? response.headers,
      text: () => read(readText(response)),
      // Half of it cannot be parsed.
      json: async () => JSON.parse(await read(response.text())),
      bytes: () => read(readBytes(response, onProgress)),
    }
  } catch (error) {
    limits.end()
    throw error
  }
}
