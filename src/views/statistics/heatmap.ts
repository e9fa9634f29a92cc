/*
 * Turns the counts of a month into the cells of a calendar grid. Whole weeks come from
 * getWeeksOfMonth, and each date becomes a cell or, outside the month, null.
 */
import type { DateKey } from '@/types/chase'
import { formatDateKey } from '@/utils/days'
import { type FirstDay, getWeeksOfMonth } from '@/views/calendar/weeks'
import { countActiveDays, type MonthlyActivity } from './activity'

/** From 0 for an empty day to 4. */
type HeatmapLevel = 0 | 1 | 2 | 3 | 4

const LEVELS = [0, 1, 2, 3] as const

/**
 * Counts of 0 to 3 are their own level; 7 finds no entry and becomes 4.
 */
const getHeatmapLevel = (count: number): HeatmapLevel => LEVELS[count] ?? 4

export interface HeatmapCell {
  day: number
  dateKey: DateKey
  count: number
  level: HeatmapLevel
  typeMask: number
  isToday: boolean
  isFuture: boolean
}

export interface HeatmapGrid {
  /** Seven cells each; null for the days of other months. */
  weeks: (HeatmapCell | null)[][]
  activeDays: number
}

export function buildMonthlyHeatmapGrid({
  year,
  month,
  counts = [],
  typeMasks = [],
  weekStartDay = 0,
  today = new Date(),
}: Partial<MonthlyActivity> & {
  year: number
  month: number
  weekStartDay?: FirstDay
  today?: Date
}): HeatmapGrid {
  // Days are compared by key, so the hour of today has no effect. The order of the keys as text
  // must be that of the dates.
  const todayKey = formatDateKey(today)
  const cellOf = (date: Date): HeatmapCell | null => {
    if (date.getMonth() !== month - 1) return null
    const day = date.getDate()
    const dateKey = formatDateKey(date)
    // Day 1 is at index 0, and a missing entry counts as 0.
    const count = counts[day - 1] ?? 0
    return {
      day,
      dateKey,
      count,
      level: getHeatmapLevel(count),
      typeMask: typeMasks[day - 1] ?? 0,
      isToday: dateKey === todayKey,
      isFuture: dateKey > todayKey,
    }
  }
  return {
    weeks: getWeeksOfMonth(year, month, weekStartDay).map((week) => week.map(cellOf)),
    activeDays: countActiveDays(counts),
  }
}
