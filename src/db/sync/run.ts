import type { Envelope } from '@/types/server'
import type { PushAnswer, PushRequest, SyncAnswer, SyncRequest } from '@/types/sync'
import type { Database } from '../database'
import type { Writer } from '../writer'
import { noteRenamed } from './renamed'

/** How requests reach the server. Null, like a rejection, means that there is no answer. */
interface SyncTransport {
  sync(request: SyncRequest, signal: AbortSignal): Promise<Envelope<SyncAnswer> | null>
  push(request: PushRequest, signal: AbortSignal): Promise<PushAnswer | null>
}

let transport: SyncTransport | undefined

export function setSyncTransport(next: SyncTransport): void {
  transport = next
}

/** A connection that has died without a word must not hold up the next sync for ever. */
const PATIENCE_MS = 60_000
/** A slow connection takes its time for a large row. */
const SLOWEST_BYTES_PER_MS = 10
/**
 * How large an answer becomes is not known before: each one that comes too late gets the next more time,
 * until a pull has come to its end. One that does not even begin, the transport gives up by itself.
 */
let pullPatience = PATIENCE_MS
const MOST_PULL_PATIENCE_MS = 16 * PATIENCE_MS

/** One sync of one owner's rows, from its start to its end. */
export class SyncRun {
  private readonly stopper = new AbortController()

  constructor(
    readonly database: Database,
    readonly owner: string,
  ) {}

  get stopped(): boolean {
    return this.stopper.signal.aborted
  }

  /** The next request fails, the present one too. */
  stop(): void {
    this.stopper.abort()
  }

  check(): void {
    if (this.stopped) throw new Error('the sync was stopped')
  }

  /** Nothing that a stopped run still gets may reach the rows: others may be in their place by now. */
  write<T>(work: (writer: Writer) => Promise<T>): Promise<T> {
    return this.database.writeExactly(async (writer) => {
      this.check()
      const answer = await work(writer)
      await noteRenamed(writer, this.owner)
      return answer
    })
  }

  private async ask<T>(
    send: (transport: SyncTransport, signal: AbortSignal) => Promise<T | null>,
    patience: number,
    onLate = () => {},
  ): Promise<T> {
    if (!transport) throw new Error('the sync has no connection')
    this.check()
    const request = new AbortController()
    const abort = () => request.abort()
    this.stopper.signal.addEventListener('abort', abort)
    const timer = setTimeout(() => {
      onLate()
      abort()
    }, patience)
    try {
      const answer = await send(transport, request.signal)
      if (!answer) throw new Error('the server did not answer')
      return answer
    } finally {
      clearTimeout(timer)
      this.stopper.signal.removeEventListener('abort', abort)
    }
  }

  async pull(request: Omit<SyncRequest, 'owner'>): Promise<SyncAnswer> {
    const { owner } = this
    const { code, data } = await this.ask(
      (way, signal) => way.sync({ ...request, owner }, signal),
      pullPatience,
      () => {
        pullPatience = Math.min(2 * pullPatience, MOST_PULL_PATIENCE_MS)
      },
    )
    if (code !== 200 || !data) throw new Error(`the server refused the pull: ${code}`)
    // The next part would be this one again, for ever.
    if (data.more && !(data.time > request.since)) throw new Error('the pull does not move on')
    if (!data.more) pullPatience = PATIENCE_MS
    return data
  }

  async push(request: Omit<PushRequest, 'owner'>, bytes: number): Promise<PushAnswer> {
    const { owner } = this
    const answer = await this.ask(
      (way, signal) => way.push({ ...request, owner }, signal),
      PATIENCE_MS + bytes / SLOWEST_BYTES_PER_MS,
    )
    // Anything else does not say whether the push was applied.
    if ([200, 409, 422].includes(answer.code)) return answer
    throw new Error(`the server refused the push: ${answer.code}`)
  }
}
