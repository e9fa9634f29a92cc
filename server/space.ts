import { Refusal } from './refusal.js'

const GIGABYTE = 1024 ** 3

/** Limits what one account can store, in whatever features. */
export class Space {
  private readonly measures: ((uid: string) => number)[] = []
  /** What is on its way, by user. */
  private readonly arriving = new Map<string, number>()

  constructor(private readonly gigabytes: number) {}

  /** Features tell here how many bytes they keep of a user. */
  add(measure: (uid: string) => number): void {
    this.measures.push(measure)
  }

  /** How many bytes still go in. */
  room(uid: string): number {
    const used = this.measures.reduce((sum, measure) => sum + measure(uid), 0)
    return this.gigabytes * GIGABYTE - used
  }

  /** Whether so much more still goes in. Whoever makes room may always do so. */
  fits(uid: string, bytes: number): boolean {
    return bytes <= 0 || bytes <= this.room(uid)
  }

  /** Refuses what would be too much. */
  claim(uid: string, bytes: number): void {
    if (this.fits(uid, bytes)) return
    throw new Refusal(413, `an account can store at most ${this.gigabytes} GB`)
  }

  /**
   * The same before so many bytes arrive, which lie here beside what they may replace: many at once
   * must not fill the disk. Answers what ends it.
   */
  receive(uid: string, bytes: number, growth: number): () => void {
    const others = this.arriving.get(uid) ?? 0
    this.claim(uid, growth + others)
    this.arriving.set(uid, others + bytes)
    return () => {
      const rest = (this.arriving.get(uid) ?? 0) - bytes
      if (rest > 0) this.arriving.set(uid, rest)
      else this.arriving.delete(uid)
    }
  }
}
