/** Between two pieces of long work: whoever has come meanwhile is answered first. */
export const letOthersIn = (): Promise<void> => new Promise((resolve) => setImmediate(resolve))

/** One task at a time. Users take turns: many tasks of one hold the others up by one only. */
export class Turns {
  private readonly waiting = new Map<string, (() => void)[]>()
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

  /** Waits for the user's turn. What is then done at once is all of it: others are let in after that. */
  next(uid: string): Promise<void> {
    return new Promise((begin) => {
      void this.run(uid, null, () => {
        begin()
        return letOthersIn()
      })
    })
  }

  /** Whoever gives up leaves the queue. */
  private wait(uid: string, signal: AbortSignal | null): Promise<void> {
    return new Promise((resolve, reject) => {
      this.put(uid, [...(this.waiting.get(uid) ?? []), resolve])
      const leave = () => {
        this.put(
          uid,
          (this.waiting.get(uid) ?? []).filter((turn) => turn !== resolve),
        )
        reject(signal?.reason)
      }
      signal?.addEventListener('abort', leave, { once: true })
    })
  }

  private put(uid: string, turns: (() => void)[]): void {
    if (turns.length > 0) this.waiting.set(uid, turns)
    else this.waiting.delete(uid)
  }

  private passOn(last: string): void {
    const own = this.waiting.get(last)
    // To the end of the queue.
    this.waiting.delete(last)
    if (own) this.waiting.set(last, own)
    const [first] = this.waiting
    this.isTaken = first !== undefined
    if (!first) return
    const [uid, [turn, ...others]] = first
    this.put(uid, others)
    turn()
  }
}
