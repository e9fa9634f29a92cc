/** Work that begins in the order in which it was asked for: one piece at a time, or a few. */
export class Turns {
  /** The end of each piece that runs or waits. */
  private readonly ends = new Set<Promise<void>>()
  private readonly waiting: (() => void)[] = []

  constructor(private readonly atOnce = 1) {}

  take<T>(work: () => Promise<T>): Promise<T> {
    const turn = new Promise<void>((begin) => {
      if (this.ends.size < this.atOnce) begin()
      else this.waiting.push(begin)
    })
    const result = turn.then(work)
    const passOn = () => {
      this.ends.delete(end)
      this.waiting.shift()?.()
    }
    const end = result.then(passOn, passOn)
    this.ends.add(end)
    return result
  }

  /** Once nothing is left, also of what was asked for meanwhile. */
  async end(): Promise<void> {
    do await Promise.all(this.ends)
    while (this.ends.size > 0)
  }
}
