import { Refusal } from './refusal.js'

const GIGABYTE = 1024 ** 3

/** Limits what one account can store, in whatever features. */
export class Space {
  private readonly measures: ((uid: string) => number)[] = []

  constructor(private readonly gigabytes: number) {}

  /** Features tell here how many bytes they keep of a user. */
  add(measure: (uid: string) => number): void {
    this.measures.push(measure)
  }

  /** Refuses what would be too much. Whoever makes room may always do so. */
  claim(uid: string, bytes: number): void {
    if (bytes <= 0) return
    const used = this.measures.reduce((sum, measure) => sum + measure(uid), 0)
    if (used + bytes > this.gigabytes * GIGABYTE) {
      throw new Refusal(413, `an account can store at most ${this.gigabytes} GB`)
    }
  }
}
