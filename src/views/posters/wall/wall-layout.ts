import { device } from '@/platform/device'
import { scale } from '@/theme/scale'

export type WallOrientation = 'normal' | 'horizontal' | 'vertical'

/** Of a cover, height to width. */
const RATIO = 55 / 38
/** What a wall of few covers fills. */
export const WALL_HEIGHT = scale(700)
export const ROW_GAP = scale(5)
/** No phone makes a picture of a higher wall. */
const MOST_HEIGHT = 20_000

export interface WallLayout<T> {
  /** Of a cover. */
  width: number
  height: number
  /** Null is an empty place. */
  rows: (T | null)[][]
  /** How many works find no room. */
  left: number
  orientation: WallOrientation
}

/** Lays works out in rows of at most `itemNum`; in the horizontal wall every other row has one more. */
export function layOutWall<T>(
  works: readonly T[],
  itemNum: number,
  orientation: WallOrientation,
): WallLayout<T> {
  if (works.length === 0) return { width: 0, height: 0, rows: [], left: 0, orientation }
  const window = device.windowWidth
  const fitting = Math.round(Math.sqrt((window * RATIO * works.length) / WALL_HEIGHT))
  const columns = Math.min(Math.max(fitting, 1), itemNum)
  const sides = (columns - 1) * scale(10) + scale(25)
  const width = (window - sides) / columns
  const height = width * RATIO

  const most = Math.floor(MOST_HEIGHT / (height + ROW_GAP))
  const count = Math.min(Math.ceil(works.length / columns), most)
  const rows = Array.from({ length: count }, (_, row) => {
    const size = columns + (orientation === 'horizontal' && row % 2 === 1 ? 1 : 0)
    return Array.from({ length: size }, (_, place) => works[row * columns + place] ?? null)
  })
  const left = Math.max(0, works.length - count * columns)
  return { width, height, rows, left, orientation }
}
