import type { Dayjs } from 'dayjs'
import { dayjs } from './dayjs'
import { type DateInput, isOffCalendar } from './days'

const BARE_YEAR_LENGTH = 4

/** A missing date is read as now. What is no date, or lies before the year 0, has no text. */
function write(date: DateInput, text: (date: Dayjs) => string): string {
  const read = dayjs(isOffCalendar(date) ? Number.NaN : (date ?? undefined))
  return read.year() >= 0 ? text(read) : ''
}

/** The date in local time; a bare year stays one. */
export function DateFormatter(date?: DateInput, format = 'YYYY-MM-DD'): string {
  const isBareYear = typeof date === 'string' && date.length === BARE_YEAR_LENGTH
  return write(date, (read) => {
    if (isBareYear) return read.format('YYYY')
    // Short month names stand alone, where "Jan" reads better than "1月".
    return format === 'MMM' ? read.locale('en').format(format) : read.format(format)
  })
}

/** How long ago, such as "3 分钟前". */
export const CalendarFormatter = (date?: DateInput): string => write(date, (read) => read.fromNow())

/** The long form, such as "2024年5月1日". */
export const DateTimeFormatter = (date?: DateInput): string =>
  write(date, (read) => read.format('LL'))

/** Whether the calendar has this day; years have three or four digits. */
export function isCalendarDay(year: number, month: number, day: number): boolean {
  const date = new Date(Date.UTC(year, month - 1, day))
  // A day that does not exist is moved into the next month, a short year into the last century.
  return date.getUTCFullYear() === year && date.getUTCMonth() === month - 1
}

/** Play time as "MM:SS", from one hour on as "HH:MM:SS". */
export function convertToTimeFormat(seconds: number | string): string {
  // Rounded before it is split, so that 59.6 becomes 01:00 and not 00:60.
  const total = Math.round(Number(seconds)) || 0
  const hours = Math.floor(total / 3600)
  const parts = [Math.floor((total % 3600) / 60), total % 60]
  if (hours > 0) parts.unshift(hours)
  return parts.map((part) => String(part).padStart(2, '0')).join(':')
}
