import type { Dayjs } from 'dayjs'
import type { DateKey } from '@/types/chase'
import { dayjs } from './dayjs'

export type DateInput = string | number | Date | Dayjs | null | undefined

/** The calendar of the engines ends there. */
const LAST_MS = 8.64e15

/** Milliseconds as a text; a year and a day can be written without signs, too. */
const MILLIS = /^(?!\d{4}(\d{4})?$)-?\d+$/

/** An ISO text with a month, day, hour, minute or second that does not exist. */
const OFF_CALENDAR =
  /^\d{4}-(00|1[3-9]|[2-9]\d|\d\d-(00|3[2-9]|[4-9]\d))|^.{10}T(2[5-9]|[3-9]|\d\d:[6-9]|.{6}[6-9])/

/** Phones would count on from the last month or day: for them 2024-99-99 lies in 2032. */
export const isOffCalendar = (date: unknown): boolean =>
  typeof date === 'string' && OFF_CALENDAR.test(date)

/** The moment in milliseconds; 0 for none. A day or a time without a zone is that of the device. */
export function toMillis(date: DateInput): number {
  if (!date) return 0
  if (typeof date === 'number') return Math.abs(date) <= LAST_MS ? Math.trunc(date) : 0
  if (typeof date !== 'string') return Number(date) || 0
  if (isOffCalendar(date)) return 0
  // Nearly all texts are in UTC, which the engine reads fastest.
  if (date.endsWith('Z')) return Date.parse(date) || 0
  const text = date.trim()
  return MILLIS.test(text) ? toMillis(Number(text)) : dayjs(text).valueOf() || 0
}

const pad = (n: number, length: number): string => String(n).padStart(length, '0')

/** The local day, "YYYY-MM-DD". */
export function formatDateKey(time: Date | number): DateKey {
  const date = new Date(time)
  return [pad(date.getFullYear(), 4), pad(date.getMonth() + 1, 2), pad(date.getDate(), 2)].join('-')
}

const KEY = /^\d{4}-\d{2}-\d{2}$/

export const isDateKey = (key: unknown): key is DateKey => typeof key === 'string' && KEY.test(key)

/** Midnight of the day. */
export function dayOfKey(key: DateKey): Date {
  const [year = 0, month = 1, day = 1] = key.split('-').map(Number)
  return new Date(year, month - 1, day)
}

/** Midnight so many days later; days are counted by the calendar, whatever the clocks do. */
export const addDays = (day: Date, days: number): Date =>
  new Date(day.getFullYear(), day.getMonth(), day.getDate() + days)

export const shiftDateKey = (key: DateKey, days: number): DateKey =>
  formatDateKey(addDays(dayOfKey(key), days))

export const weekdayOf = (key: DateKey): number => dayOfKey(key).getDay()

const DAY_MS = 86_400_000

/** Numbers the local days: the difference of two says how many lie between them. */
export function dayNumber(time: Date | number): number {
  const date = new Date(time)
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY_MS
}

/** How many days lie between two, the first one not counted. */
export const daysBetween = (from: DateKey, to: DateKey): number =>
  dayNumber(dayOfKey(to)) - dayNumber(dayOfKey(from))

/** Months count from 1: day 0 of the next one is the last of this one. */
export const daysInMonth = (year: number, month: number): number =>
  new Date(year, month, 0).getDate()

export const daysInYear = (year: number): number =>
  dayNumber(new Date(year + 1, 0, 1)) - dayNumber(new Date(year, 0, 1))

/** The day's place in its year, from 0. */
export const dayOfYear = (date: Date): number =>
  dayNumber(date) - dayNumber(new Date(date.getFullYear(), 0, 1))

/** The first and the last millisecond of the year. */
export const rangeOfYear = (year: number): [start: number, end: number] => [
  new Date(year, 0, 1).getTime(),
  new Date(year + 1, 0, 1).getTime() - 1,
]
