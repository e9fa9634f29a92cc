import type { Database } from '@/db/database'

/** What must stay fast. Times are medians over several runs. */
export interface Measurement {
  name: string
  /** The milliseconds that one run takes. */
  run: (database: Database) => Promise<number>
  /**
   * The bare cost of the same rows, measured in turn with it, so that a busy machine slows both.
   * Then `most` is how many times as much it may take; without, it is in milliseconds.
   */
  bare?: (database: Database) => Promise<number>
  most: number
  runs?: number
}

export interface Figure {
  name: string
  ms: number
  bareMs?: number
  most: number
}

export async function duration(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now()
  await work()
  return performance.now() - start
}

/** The longest time for which the page could not have drawn or answered a tap during the work. */
export async function longestTask(work: () => Promise<unknown>): Promise<number> {
  const { port1, port2 } = new MessageChannel()
  let longest = 0
  let last = performance.now()
  let on = true
  port1.onmessage = () => {
    const now = performance.now()
    longest = Math.max(longest, now - last)
    last = now
    if (on) port2.postMessage(null)
  }
  port2.postMessage(null)
  await work()
  on = false
  return longest
}

const median = (numbers: number[]): number =>
  numbers.sort((a, b) => a - b)[Math.floor(numbers.length / 2)] ?? 0

export async function measure(
  database: Database,
  { name, run, bare, most, runs = 9 }: Measurement,
): Promise<Figure> {
  const times: number[] = []
  const bareTimes: number[] = []
  for (let i = 0; i < runs; i += 1) {
    if (bare) bareTimes.push(await bare(database))
    times.push(await run(database))
  }
  return { name, ms: median(times), bareMs: bare && median(bareTimes), most }
}
