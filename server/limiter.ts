/** Lets a key through a number of times in a span of time. */
export class Limiter {
  private readonly times = new Map<string, number[]>()
  private cleared = 0

  constructor(
    private readonly now: () => number,
    private readonly most: number,
    private readonly span: number,
  ) {}

  private recent(key: string): number[] {
    return (this.times.get(key) ?? []).filter((time) => time > this.now() - this.span)
  }

  /** How often the key has come lately. */
  countOf(key: string): number {
    return this.recent(key).length
  }

  isFull(key: string): boolean {
    return this.countOf(key) >= this.most
  }

  count(key: string): void {
    this.forget()
    this.times.set(key, [...this.recent(key), this.now()])
  }

  /** Takes the last time back. */
  uncount(key: string): void {
    this.times.set(key, this.recent(key).slice(0, -1))
  }

  clear(key: string): void {
    this.times.delete(key)
  }

  clearEnding(end: string): void {
    for (const key of this.times.keys()) if (key.endsWith(end)) this.times.delete(key)
  }

  /** Once in a span: a flood of new keys must not have all of them looked through for each. */
  private forget(): void {
    if (this.cleared > this.now() - this.span) return
    this.cleared = this.now()
    for (const key of this.times.keys()) {
      if (this.recent(key).length === 0) this.times.delete(key)
    }
  }
}
