import { COMMON } from '@/constants/common'
import type { MonthCount } from '@/db/notes'
import type { WidgetData } from '@/state/statistics'
import type { TypeKey } from '@/types/item'
import { compareTotals, type StatsDelta, type TypeCount } from './month-figures'
import { getMonthDays } from './months'

// The statistics are computed after each change, so a year needs no look at the works.

const sum = (values: readonly number[]): number => values.reduce((total, value) => total + value, 0)

const doneOf = (data: WidgetData, year: number): TypeCount[] =>
  COMMON.TABS.map((key) => ({ key, count: data[`${key}_done`]?.[year] ?? 0 }))

const totalDoneOf = (data: WidgetData, year: number): number =>
  sum(doneOf(data, year).map(({ count }) => count))

interface YearlyCategoryStats {
  totalDone: number
  /** The ratio is the type's share of the total, from 0 to 1. */
  categories: (TypeCount & { ratio: number })[]
}

export function getYearlyCategoryStats(data: WidgetData, year: number): YearlyCategoryStats {
  const totalDone = totalDoneOf(data, year)
  const categories = doneOf(data, year).map(({ key, count }) => ({
    key,
    count,
    ratio: totalDone && count / totalDone,
  }))
  return { totalDone, categories }
}

export const getYearlyDelta = (data: WidgetData, year: number): StatsDelta =>
  compareTotals(totalDoneOf(data, year), totalDoneOf(data, year - 1))

interface FootprintStats {
  /** Days on which something was finished. */
  activeDays: number
  /** The most of them in a row. */
  longestStreak: number
}

export function getFootprintStats({ score }: WidgetData, year: number): FootprintStats {
  let activeDays = 0
  let streak = 0
  let longestStreak = 0
  for (const code of score?.[year] ?? []) {
    streak = code > 0 ? streak + 1 : 0
    if (streak > 0) activeDays += 1
    longestStreak = Math.max(longestStreak, streak)
  }
  return { activeDays, longestStreak }
}

/** What was finished of a type in each month. */
function monthlyDone(data: WidgetData, year: number, key: TypeKey): number[] {
  const days = data[key]?.[year] ?? []
  let first = 0
  return getMonthDays(year).map((length) => {
    const done = sum(days.slice(first, first + length))
    first += length
    return done
  })
}

/** What was finished in a month, by type. */
export const getMonthDoneByType = (data: WidgetData, year: number, month: number): TypeCount[] =>
  COMMON.TABS.map((key) => ({ key, count: monthlyDone(data, year, key)[month - 1] ?? 0 }))

/** What was finished in each month. */
interface YearlyMonthlyRecords {
  byCategory: Record<TypeKey, number[]>
  total: number[]
  totalCount: number
}

export function getYearlyMonthlyRecords(data: WidgetData, year: number): YearlyMonthlyRecords {
  const months = (key: TypeKey) => monthlyDone(data, year, key)
  const byCategory = {
    book: months('book'),
    movie: months('movie'),
    sound: months('sound'),
    show: months('show'),
    entertainment: months('entertainment'),
  }
  const total = Array.from({ length: 12 }, (_, month) =>
    sum(COMMON.TABS.map((key) => byCategory[key][month] ?? 0)),
  )
  return { byCategory, total, totalCount: sum(total) }
}

/** How many notes each month has. */
export interface YearlyFeedCounts {
  monthly: number[]
  totalCount: number
}

export function normalizeYearlyFeeds(rows: readonly MonthCount[]): YearlyFeedCounts {
  const sums = new Map(rows.map(({ month, sum: notes }) => [Number(month), notes]))
  const monthly = Array.from({ length: 12 }, (_, i) => sums.get(i + 1) ?? 0)
  return { monthly, totalCount: sum(monthly) }
}

export interface MonthlyTrendSummary {
  total: number
  maxValue: number
  /** The first of the highest months; null for a year without any value. */
  peakMonth: number | null
  /** The month that the user has chosen, else the peak. */
  focusedMonth: number | null
  focusedValue: number
  isPeakMode: boolean
}

export function getMonthlyTrendSummary(
  values: readonly number[],
  chosenMonth: number | null = null,
): MonthlyTrendSummary {
  const maxValue = Math.max(0, ...values)
  const peakMonth = maxValue > 0 ? values.indexOf(maxValue) + 1 : null
  const focusedMonth = chosenMonth ?? peakMonth
  return {
    total: sum(values),
    maxValue,
    peakMonth,
    focusedMonth,
    focusedValue: (focusedMonth && values[focusedMonth - 1]) || 0,
    isPeakMode: chosenMonth === null,
  }
}
