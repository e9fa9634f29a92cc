import { addDays } from '@/utils/days'
import { type FirstDay, getCalendarWeek } from '@/views/calendar/weeks'

/** From the first moment to the last; both belong to it. */
export interface PeriodRange {
  start: Date
  end: Date
}

export const CALENDAR_WEEK_PERIODS = ['previous', 'current', 'next'] as const

type CalendarPeriod = (typeof CALENDAR_WEEK_PERIODS)[number]

/** From midnight to the end of the last day. */
export const wholeDays = (first: Date, last: Date): PeriodRange => ({
  start: addDays(first, 0),
  end: new Date(addDays(last, 1).getTime() - 1),
})

/** The week of a day, or one so many weeks from it. */
export function getCalendarWeekRange(
  offset = 0,
  base: Date | number = new Date(),
  weekStartDay: FirstDay = 0,
): PeriodRange {
  const day = addDays(new Date(base), offset * 7)
  const { start, end } = getCalendarWeek(day, weekStartDay)
  return wholeDays(start, end)
}

/** The month of a day, or one so many months from it. */
export function getCalendarMonthRange(offset = 0, base: Date | number = new Date()): PeriodRange {
  const day = new Date(base)
  const month = day.getMonth() + offset
  return wholeDays(new Date(day.getFullYear(), month, 1), new Date(day.getFullYear(), month + 1, 0))
}

/** How many periods from the present one the user is after a press. */
export function getCalendarPeriodOffset(offset = 0, period: CalendarPeriod = 'current'): number {
  if (period === 'current') return 0
  return period === 'next' ? offset + 1 : offset - 1
}
