import { type Fill, groupShapes, type Shape } from './fills'
import type { HeatmapCell, HeatmapGrid } from './heatmap'
import { getHeatmapCellFill, type HeatmapColors } from './heatmap-colors'
import { roundedBox } from './rounded-box'

/** All in points. */
export interface HeatmapLayout {
  tileWidth: number
  tileHeight: number
  tileRadius: number
  columnGap: number
  rowGap: number
  /** The lines around today and around empty days to come. */
  todayLine: number
  futureLine: number
}

const COLUMNS = 7
const GAPS = COLUMNS - 1

const downToHalf = (length: number): number => Math.floor(length * 2) / 2

/** A wider card has the month in its middle. */
export const WIDEST_MONTH = 440

/** Low, wide tiles that fill the width of a card. */
export function getCardLayout(width: number, weeks: number): HeatmapLayout {
  const columnGap = 6
  const room = Math.min(WIDEST_MONTH, Math.max(220, width)) - GAPS * columnGap
  return {
    tileWidth: downToHalf(room / COLUMNS),
    columnGap,
    ...(weeks > 5
      ? { tileHeight: 16, rowGap: 4, tileRadius: 5 }
      : { tileHeight: 18, rowGap: 5, tileRadius: 6 }),
    todayLine: 1.5,
    futureLine: 1,
  }
}

/** The square of the home screen, whose every measure follows from its side. */
interface HeatmapSquareLayout extends HeatmapLayout {
  padding: number
  headerHeight: number
  headerGap: number
  weekdayHeight: number
  weekdayGap: number
  titleSize: number
  daysSize: number
  weekdaySize: number
}

export function getSquareLayout(side: number, weeks: number): HeatmapSquareLayout {
  const share = (part: number, least: number) => Math.max(least, Math.round(side * part))
  const padding = share(0.068, 9)
  const headerHeight = share(0.115, 16)
  const headerGap = share(0.028, 4)
  const weekdayHeight = share(0.068, 10)
  const weekdayGap = share(0.024, 3)
  const columnGap = Math.max(3, Math.round(side * 0.044) / 2)
  const rowGap = Math.max(2.5, Math.round(side * (weeks > 5 ? 0.04 : 0.048)) / 2)
  const width = side - 2 * padding - GAPS * columnGap
  const above = headerHeight + headerGap + weekdayHeight + weekdayGap
  const height = side - 2 * padding - above - (weeks - 1) * rowGap
  const tile = Math.max(8, Math.min(downToHalf(width / COLUMNS), downToHalf(height / weeks)))
  return {
    tileWidth: tile,
    tileHeight: tile,
    tileRadius: Math.max(2.5, Math.round(tile * 2.8) / 10),
    columnGap,
    rowGap,
    todayLine: 1.4,
    futureLine: 0.9,
    padding,
    headerHeight,
    headerGap,
    weekdayHeight,
    weekdayGap,
    titleSize: share(0.088, 12),
    daysSize: share(0.068, 10),
    weekdaySize: share(0.056, 8),
  }
}

interface HeatmapDrawing {
  width: number
  height: number
  fills: Fill[]
  /** Where gradients end, in widths and heights of a tile. */
  gradientEnd: { x: number; y: number }
  /** The outlines of empty days to come; empty for none. */
  future: string
  today: string
}

/** A month as SVG paths. */
export function drawHeatmap(
  { weeks }: HeatmapGrid,
  layout: HeatmapLayout,
  colors: HeatmapColors,
): HeatmapDrawing {
  const { tileWidth, tileHeight, tileRadius, columnGap, rowGap, todayLine, futureLine } = layout
  const tiles: Shape[] = []
  let future = ''
  let today = ''
  const draw = (cell: HeatmapCell, column: number, row: number) => {
    /** A line lies within its tile. */
    const tile = (line = 0) =>
      roundedBox(
        column * (tileWidth + columnGap) + line / 2,
        row * (tileHeight + rowGap) + line / 2,
        tileWidth - line,
        tileHeight - line,
        Math.max(1.5, tileRadius - line / 2),
      )
    tiles.push({ colors: getHeatmapCellFill(cell, colors), path: tile() })
    if (cell.isToday) today = tile(todayLine)
    else if (cell.isFuture && cell.level === 0) future += tile(futureLine)
  }
  weeks.forEach((week, row) => {
    week.forEach((cell, column) => {
      if (cell) draw(cell, column, row)
    })
  })
  // Stretched to a wide tile, a gradient from corner to corner would become level stripes.
  const [across, down] = [tileWidth ** 2, tileHeight ** 2]
  const upright = (across + down) / (across ** 2 + down ** 2)
  return {
    gradientEnd: { x: across * upright, y: down * upright },
    // A browser cuts off what lies beyond the last whole point.
    width: Math.ceil(COLUMNS * tileWidth + GAPS * columnGap),
    height: Math.ceil(weeks.length * (tileHeight + rowGap) - rowGap),
    fills: groupShapes(tiles),
    future,
    today,
  }
}
