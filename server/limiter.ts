/** Lets a key through a number of times in a span of time. */
export class Limiter {
  private readonly times = new Map<string, number[]>()

  constructor(
    private readonly now: () => number,
    private readonly most: number,
    private readonly span: number,
  ) {}

  private recent(key: string): number[] {
    return (this.times.get(key) ?? []).filter((time) => time > this.now() - this.span)
  }

  isFull(key: string): boolean {
    return this.recent(key).length >= this.most
  }

  count(key: string): void {
    if (this.times.size > 10_000) this.forget()
    this.times.set(key, [...this.recent(key), this.now()])
  }

  clear(key: string): void {
    this.times.delete(key)
  }

  private forget(): void {
    for (const key of this.times.keys()) {
      if (this.recent(key).length === 0) this.times.delete(key)
    }
  }
}
