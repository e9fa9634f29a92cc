import type { Dayjs } from 'dayjs'
import { addDays, dayNumber } from '@/utils/days'

/** 0 Sunday, 1 Monday. */
export type FirstDay = 0 | 1

/** It belongs to the year in which it begins, and counts from 1 there. */
export interface CalendarWeek {
  year: number
  week: number
  /** Midnight of the first day. */
  start: Date
  /** Midnight of the last. */
  end: Date
}

const WEEK_DAYS = 7

function getFirstCalendarWeekStart(year: number, firstDay: FirstDay = 0): Date {
  const newYear = new Date(year, 0, 1)
  return addDays(newYear, (WEEK_DAYS - newYear.getDay() + firstDay) % WEEK_DAYS)
}

export function getCalendarWeek(day: Date | Dayjs | number, firstDay: FirstDay): CalendarWeek {
  const date = new Date(day.valueOf())
  const start = addDays(date, -((WEEK_DAYS + date.getDay() - firstDay) % WEEK_DAYS))
  const year = start.getFullYear()
  const first = getFirstCalendarWeekStart(year, firstDay)
  const week = (dayNumber(start) - dayNumber(first)) / WEEK_DAYS + 1
  return { year, week, start, end: addDays(start, WEEK_DAYS - 1) }
}

/** The seven days that begin with this one. */
const daysOfWeek = (start: Date): Date[] =>
  Array.from({ length: WEEK_DAYS }, (_, i) => addDays(start, i))

/** The weeks that begin in the year, as the midnights of their days. */
export function getWeeksForYear(year: number, firstDay: FirstDay = 0): Date[][] {
  const weeks: Date[][] = []
  let start = getFirstCalendarWeekStart(year, firstDay)
  while (start.getFullYear() === year) {
    weeks.push(daysOfWeek(start))
    start = addDays(start, WEEK_DAYS)
  }
  return weeks
}

/** The whole weeks that a month lies in; the first and the last may hold days of its neighbours. */
export function getWeeksOfMonth(year: number, month: number, firstDay: FirstDay): Date[][] {
  const weeks: Date[][] = []
  let { start } = getCalendarWeek(new Date(year, month - 1, 1), firstDay)
  const next = new Date(year, month, 1)
  while (start < next) {
    weeks.push(daysOfWeek(start))
    start = addDays(start, WEEK_DAYS)
  }
  return weeks
}
