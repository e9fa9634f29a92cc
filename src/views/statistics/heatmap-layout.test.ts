/*
 * Checks that a drawn month stays inside the space its layout was made for, and that days are
 * gathered into the right paths.
 */
import { expect, test } from 'vitest'
import { buildMonthlyHeatmapGrid } from './heatmap'
import { resolveHeatmapColors } from './heatmap-colors'
import { drawHeatmap, getCardLayout, getSquareLayout } from './heatmap-layout'

const colors = resolveHeatmapColors(undefined)
/**
 * February, July and August 2026 take 4, 5 and 6 rows from Sunday.
 */
const gridOf = (month: number) =>
  buildMonthlyHeatmapGrid({ year: 2026, month, today: new Date(2026, 7, 10) })

test.each([
  [4, 2],
  [5, 7],
  [6, 8],
])('a month of %i weeks fits its square and its card', (weeks, month) => {
  const grid = gridOf(month)
  expect(grid.weeks).toHaveLength(weeks)
  // Each measure is rounded by itself, so the sum could overflow at one side and not at the next.
  // At 120 with six weeks, 33 above and 67 of tiles fit into 102.
  for (let side = 120; side <= 400; side++) {
    const square = getSquareLayout(side, weeks)
    const { width, height } = drawHeatmap(grid, square, colors)
    const above = square.headerHeight + square.headerGap + square.weekdayHeight + square.weekdayGap
    expect(width).toBeLessThanOrEqual(side - 2 * square.padding)
    expect(above + height).toBeLessThanOrEqual(side - 2 * square.padding)
    const card = drawHeatmap(grid, getCardLayout(side + 100, weeks), colors)
    expect(card.width).toBeLessThanOrEqual(side + 100)
  }
})

/**
 * A box has a single M, so the pieces minus one are the boxes; an empty path gives 0.
 */
const tilesIn = (path = '') => path.split('M').length - 1

test('days of one look are one path, and only empty days to come have an outline', () => {
  // The last one is the 20th, still to come.
  const typeMasks = [0b1, 0b1, 0b11, 0b11, ...Array(15).fill(0), 0b1]
  const counts = typeMasks.map(Math.sign)
  const today = new Date(2026, 7, 10)
  const grid = buildMonthlyHeatmapGrid({ year: 2026, month: 8, counts, typeMasks, today })
  const { fills, future, today: outline } = drawHeatmap(grid, getCardLayout(300, 6), colors)
  expect(fills.map(({ paths }) => paths.map(tilesIn))).toEqual([[3], [1, 1], [6], [20]])
  expect([tilesIn(future), tilesIn(outline)]).toEqual([20, 1])
})
