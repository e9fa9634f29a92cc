/*
 * Checks how many covers layOutWall puts in a row, how wide they become and what it leaves out, in
 * a window of 390 points. The works are plain numbers equal to their index, so the rows show
 * directly which work stands where.
 */
import { expect, test, vi } from 'vitest'
import { layOutWall } from './wall-layout'

vi.mock('@/platform/device', () => ({ device: { os: 'ios', isPad: false, windowWidth: 390 } }))

const works = (count: number) => Array.from({ length: count }, (_, i) => i)

test.each([
  { count: 0, itemNum: 5, columns: 0, width: 0 },
  { count: 1, itemNum: 5, columns: 1, width: 370 },
  { count: 2, itemNum: 5, columns: 1, width: 370 },
  { count: 6, itemNum: 5, columns: 2, width: 181 },
  { count: 7, itemNum: 5, columns: 3, width: 118 },
  { count: 19, itemNum: 5, columns: 4, width: 86.5 },
  { count: 20, itemNum: 5, columns: 5, width: 67.6 },
  { count: 20, itemNum: 3, columns: 3, width: 118 },
  { count: 30, itemNum: 10, columns: 6, width: 55 },
])('$count covers, $itemNum to a row at most', ({ count, itemNum, columns, width }) => {
  const wall = layOutWall(works(count), itemNum, 'normal')
  expect(wall.rows[0]?.length ?? 0).toBe(columns)
  expect(wall.width).toBeCloseTo(width)
  expect(wall.left).toBe(0)
})

test('long rows of the horizontal wall lend their last work to the next one', () => {
  expect(layOutWall(works(7), 3, 'horizontal').rows).toEqual([
    [0, 1, 2],
    [3, 4, 5, 6],
    [6, null, null],
  ])
})

// At 5 columns a cover is about 98 high, so with the gap 196 rows fit under the greatest height,
// which is 980 works; at 3 columns 114 rows hold 342.
test.each([
  { itemNum: 5, shown: 980 },
  { itemNum: 3, shown: 342 },
])('a wall ends where no picture is made any more', ({ itemNum, shown }) => {
  const { rows, left } = layOutWall(works(10_000), itemNum, 'normal')
  expect(rows.flat()).toHaveLength(shown)
  expect(left).toBe(10_000 - shown)
})
