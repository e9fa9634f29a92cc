import { Refusal } from './refusal.js'

/** Between two pieces of long work: whoever has come meanwhile is answered first. */
export const letOthersIn = (): Promise<void> => new Promise((resolve) => setImmediate(resolve))

/** Of one user. Nobody sends so many at a time, and each takes up memory. */
const MOST_WAITING = 500

/** One task at a time. Users take turns: many tasks of one hold the others up by one only. */
export class UserTurns {
  private readonly waiting = new Map<string, Set<() => void>>()
  private isTaken = false

  async run<T>(uid: string, signal: AbortSignal | null, task: () => Promise<T>): Promise<T> {
    signal?.throwIfAborted()
    if (this.isTaken) await this.wait(uid, signal)
    this.isTaken = true
    try {
      return await task()
    } finally {
      this.passOn(uid)
    }
  }

  /**
   * Waits for the user's turn. What is then done at once is all of it: others are let in after that, and after
   * what `rest` waits for.
   */
  next(uid: string, signal: AbortSignal, rest?: () => Promise<void>): Promise<void> {
    return new Promise((begin, fail) => {
      this.run(uid, signal, () => {
        begin()
        return letOthersIn().then(rest)
      }).catch(fail)
    })
  }

  /** Whoever gives up leaves the queue. */
  private wait(uid: string, signal: AbortSignal | null): Promise<void> {
    const own = this.waiting.get(uid) ?? new Set()
    if (own.size >= MOST_WAITING) throw new Refusal(429, 'wait for the answers of before')
    this.waiting.set(uid, own)
    return new Promise((resolve, reject) => {
      own.add(resolve)
      const leave = () => {
        this.take(uid, resolve)
        reject(signal?.reason)
      }
      signal?.addEventListener('abort', leave, { once: true })
    })
  }

  private take(uid: string, turn: () => void): void {
    const own = this.waiting.get(uid)
    own?.delete(turn)
    if (own?.size === 0) this.waiting.delete(uid)
  }

  private passOn(last: string): void {
    const own = this.waiting.get(last)
    // To the end of the queue.
    this.waiting.delete(last)
    if (own) this.waiting.set(last, own)
    const [first] = this.waiting
    this.isTaken = first !== undefined
    if (!first) return
    const [uid, [turn]] = first
    this.take(uid, turn)
    turn()
  }
}
