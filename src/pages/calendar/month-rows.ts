import type { Fonts } from '@/theme/fonts'
import { scale } from '@/theme/scale'
import { clamp } from '@/utils/numbers'
import { type FirstDay, getWeeksOfMonth } from '@/views/calendar/weeks'

/** In layout units. */
const CELL_HEIGHT = { covers: 120.4, titles: 120 }
const WEEK_MARGIN = 5
const DATE_MARGIN = 10
const MONTH_MARGIN = 20
const TITLE_MARGIN = 10
const LAST_MARGIN = 10

interface MonthRow {
  /** 1 to 12. */
  month: number
  weeksCount: number
  weekHeight: number
  /** Where it begins in the list. */
  offset: number
  height: number
}

/** How many works of a day have their titles shown. */
export const MOST_TITLES = 4
export const TITLE_GAP = 2

export const titleHeight = ({ label }: Fonts): number => Math.ceil(1.4 * label.fontSize)
export const dateHeight = ({ title }: Fonts): number => Math.round(1.6 * title.fontSize)

/** Large letters need more than a cell usually has. */
const titlesEnd = (fonts: Fonts): number =>
  monthMargins.date + dateHeight(fonts) + DATE_GAP + MOST_TITLES * (titleHeight(fonts) + TITLE_GAP)

/** A cell with the room above and below it. */
export const weekHeight = (titleMode: boolean, fonts: Fonts): number =>
  titleMode
    ? Math.max(scale(CELL_HEIGHT.titles) + 2 * monthMargins.week, titlesEnd(fonts))
    : scale(CELL_HEIGHT.covers) + 2 * monthMargins.week

/** Between the date and what lies under it. */
export const DATE_GAP = scale(5)

export const monthMargins = {
  week: scale(WEEK_MARGIN),
  /** From the line over a cell to its date. */
  date: scale(WEEK_MARGIN) + scale(DATE_MARGIN),
  month: scale(MONTH_MARGIN),
  title: scale(TITLE_MARGIN),
  last: scale(LAST_MARGIN),
}

/** Which weeks of a month lie between two heights of its row; the last one is excluded. */
export function weeksBetween(
  { height, weeksCount, weekHeight }: MonthRow,
  top: number,
  bottom: number,
): [first: number, end: number] {
  const start = height - monthMargins.last - weeksCount * weekHeight
  return [
    clamp(Math.floor((top - start) / weekHeight), 0, weeksCount),
    clamp(Math.ceil((bottom - start) / weekHeight), 0, weeksCount),
  ]
}

interface MonthLooks {
  firstDay: FirstDay
  titleMode: boolean
  fonts: Fonts
}

/** The months of a year as they lie one under the other, with heights known before they are drawn. */
export function getMonthRows(year: number, { firstDay, titleMode, fonts }: MonthLooks): MonthRow[] {
  const { month, title, last } = monthMargins
  const rowHeight = weekHeight(titleMode, fonts)
  let offset = 0
  return Array.from({ length: 12 }, (_, index) => {
    const weeksCount = getWeeksOfMonth(year, index + 1, firstDay).length
    const height = month + 2 * title + fonts.h3.lineHeight + weeksCount * rowHeight + last
    const row = { month: index + 1, weeksCount, weekHeight: rowHeight, offset, height }
    offset += height
    return row
  })
}

/** Where the list is scrolled to for a day: to its month, and on until its week is in sight. */
export function offsetOfDay(
  rows: readonly MonthRow[],
  day: Date,
  firstDay: FirstDay,
  visibleHeight: number,
): number {
  const row = rows[day.getMonth()]
  if (!row) return 0
  const weeks = getWeeksOfMonth(day.getFullYear(), row.month, firstDay)
  const later = weeks.filter(([first]) => first > day).length
  const bottom = row.offset + row.height - monthMargins.last - later * row.weekHeight
  return Math.max(row.offset, bottom - visibleHeight)
}

/** The offset at which the same place of the same month is at the top after the heights changed. */
export function keepPlace(
  offset: number,
  before: readonly MonthRow[],
  after: readonly MonthRow[],
): number {
  const found = before.findIndex((row) => row.offset + row.height > offset)
  const index = found < 0 ? before.length - 1 : found
  const was = before[index]
  const is = after[index]
  if (!was || !is) return 0
  return is.offset + ((offset - was.offset) / was.height) * is.height
}
