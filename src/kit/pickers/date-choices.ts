import { dayNumber, daysInMonth } from '@/utils/days'

/** The first and the last day that can be chosen. */
interface DateRange {
  first: Date
  last: Date
}

interface DateChoices {
  years: number[]
  /** 1 to 12 */
  months: number[]
  days: number[]
}

const FIRST_YEAR = 1900
const YEARS_AHEAD = 10

export const defaultRange = (now = new Date()): DateRange => ({
  first: new Date(FIRST_YEAR, 0, 1),
  last: new Date(now.getFullYear() + YEARS_AHEAD, 11, 31),
})

const numbers = (from: number, to: number): number[] =>
  Array.from({ length: Math.max(0, to - from + 1) }, (_, i) => from + i)

/** What the three wheels offer while a date is chosen. */
export function dateChoices(date: Date, { first, last }: DateRange): DateChoices {
  const year = date.getFullYear()
  const month = date.getMonth() + 1
  const inFirstYear = year === first.getFullYear()
  const inLastYear = year === last.getFullYear()
  const firstMonth = inFirstYear ? first.getMonth() + 1 : 1
  const lastMonth = inLastYear ? last.getMonth() + 1 : 12
  return {
    years: numbers(first.getFullYear(), last.getFullYear()),
    months: numbers(firstMonth, lastMonth),
    days: numbers(
      inFirstYear && month === firstMonth ? first.getDate() : 1,
      inLastYear && month === lastMonth ? last.getDate() : daysInMonth(year, month),
    ),
  }
}

/** The same time of day on another day; a day that its month does not have becomes the last one. */
function onDay(date: Date, year: number, month: number, day: number): Date {
  const moved = new Date(date)
  moved.setFullYear(year, month - 1, Math.min(day, daysInMonth(year, month)))
  return moved
}

/** The nearest day of the range, at the same time of day. */
export function withinRange(date: Date, { first, last }: DateRange): Date {
  const edge = dayNumber(date) < dayNumber(first) ? first : last
  const inside = dayNumber(date) >= dayNumber(first) && dayNumber(date) <= dayNumber(last)
  return inside ? date : onDay(date, edge.getFullYear(), edge.getMonth() + 1, edge.getDate())
}

export interface DateParts {
  year: number
  month: number
  day: number
}

/** A wheel has turned: the date with that part changed. */
export function changeDate(date: Date, change: Partial<DateParts>, range: DateRange): Date {
  const { year, month, day } = {
    year: date.getFullYear(),
    month: date.getMonth() + 1,
    day: date.getDate(),
    ...change,
  }
  return withinRange(onDay(date, year, month, day), range)
}
