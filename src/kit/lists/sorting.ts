import { clamp } from '@/utils/numbers'

/** A row takes the next place once it has been dragged this share of a row towards it. */
const DOWN_SHARE = 0.6
const UP_SHARE = 0.4

/** Where a row lands that was dragged by so many rows, downwards positive. */
export function dropIndex(from: number, rows: number, count: number): number {
  'worklet'
  const places =
    rows > 0 ? Math.max(0, Math.ceil(rows - DOWN_SHARE)) : Math.min(0, Math.floor(rows + UP_SHARE))
  return clamp(from + places, 0, count - 1)
}

/** By how many rows another row makes way while one is dragged from a place to another. */
export function makeWay(row: number, from: number, to: number): number {
  if (row > from && row <= to) return -1
  return row < from && row >= to ? 1 : 0
}

export function moveRow<T>(list: readonly T[], from: number, to: number): T[] {
  const moved = [...list]
  moved.splice(to, 0, ...moved.splice(from, 1))
  return moved
}

const EDGE = 72
const FASTEST = 14

/** How far a list scrolls in one frame while a finger holds a row near its edge, in points. */
export function edgeScroll(finger: number, height: number): number {
  const edge = Math.min(EDGE, height / 4)
  const depth = Math.max(edge - finger, finger - (height - edge))
  if (depth <= 0) return 0
  const speed = Math.min(1, depth / edge) * FASTEST
  return finger < height / 2 ? -speed : speed
}

/** The nearest scroll offset at which a row is seen as a whole. */
export function revealRow(row: number, rowHeight: number, offset: number, height: number): number {
  const top = row * rowHeight
  return Math.min(top, Math.max(offset, top + rowHeight - height))
}
