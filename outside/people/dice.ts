/** Numbers that look like chance and are the same at every start. */
export class Dice {
  private state = 2166136261

  constructor(seed: string) {
    for (const sign of seed)
      this.state = Math.imul(this.state ^ (sign.codePointAt(0) ?? 0), 16777619)
  }

  /** From 0 up to 1, without 1. */
  roll(): number {
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }

  /** A whole number from 0 up to the limit, without it. */
  below(limit: number): number {
    return Math.floor(this.roll() * limit)
  }

  /** Some of the entries, in another order. */
  some<T>(entries: readonly T[], count: number): T[] {
    return entries
      .map((entry) => ({ entry, rank: this.roll() }))
      .sort((a, b) => a.rank - b.rank)
      .slice(0, count)
      .map(({ entry }) => entry)
  }
}
