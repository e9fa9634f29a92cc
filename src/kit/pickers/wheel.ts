import { clamp } from '@/utils/numbers'

/** The height of one row of a wheel, in points. */
export const ROW_HEIGHT = 40

/** How long a wheel rolls on by its own weight, in seconds of its speed. */
const MOMENTUM = 0.35
const SHORTEST_MS = 200
const LONGEST_MS = 1800

interface Turn {
  index: number
  duration: number
}

/** Where a wheel comes to rest that is let go at an offset with a speed, in points a second. */
export function rollOut(offset: number, speed: number, last: number): Turn {
  'worklet'
  const index = clamp(Math.round((offset + speed * MOMENTUM) / ROW_HEIGHT), 0, last)
  const way = index * ROW_HEIGHT - offset
  // A cubic ease-out starts three times as fast as it goes on average: the finger's own speed.
  const natural = way * speed > 0 ? (3000 * way) / speed : 0
  return { index, duration: clamp(natural, SHORTEST_MS, LONGEST_MS) }
}

/** Beyond its first and last row a wheel follows the finger reluctantly. */
export function stretch(offset: number, last: number): number {
  'worklet'
  const end = last * ROW_HEIGHT
  if (offset < 0) return offset / 3
  return offset > end ? end + (offset - end) / 3 : offset
}
