import type { Database } from '@/db/database'

/** What must stay fast. Times are medians over several runs; all of them get what it is measured with. */
export interface Measurement<With = Database> {
  name: string
  /** The milliseconds that one run takes. */
  run: (given: With) => Promise<number>
  /**
   * The bare cost of the same rows, measured in turn with it, so that a busy machine slows both.
   * Then `most` is how many times as much it may take; without, it is in milliseconds.
   */
  bare?: (given: With) => Promise<number>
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

/** The longest time for which nothing else could have been done during the work, such as to draw. */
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
  // The work may end with it.
  longest = Math.max(longest, performance.now() - last)
  on = false
  port1.close()
  return longest
}

const median = (numbers: number[]): number =>
  numbers.sort((a, b) => a - b)[Math.floor(numbers.length / 2)] ?? 0

export async function measure<With>(
  given: With,
  { name, run, bare, most, runs = 9 }: Measurement<With>,
): Promise<Figure> {
  const times: number[] = []
  const bareTimes: number[] = []
  for (let i = 0; i < runs; i += 1) {
    if (bare) bareTimes.push(await bare(given))
    times.push(await run(given))
  }
  return { name, ms: median(times), bareMs: bare && median(bareTimes), most }
}
