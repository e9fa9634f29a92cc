import type { ChaseSource, DateKey, EpisodeDays } from '@/types/chase'
import type { ChaseRecord } from '@/types/record'
import { formatDateKey, isDateKey } from '@/utils/days'

export const MAX_RULE_DAYS = 730
export const RULE_MAX_PER_DAY = 10
export const DEFAULT_PER_DAY = 2
export const ALL_WEEKDAYS: readonly number[] = [0, 1, 2, 3, 4, 5, 6]

/** The whole part of a number above 0; 0 for anything else. */
export function positive(value: unknown): number {
  const number = Math.floor(Number(value))
  return number > 0 && Number.isFinite(number) ? number : 0
}

export const clampPerDay = (value: unknown): number =>
  Math.min(Math.max(positive(value), 1), RULE_MAX_PER_DAY)

export const validWeekdays = (weekdays: readonly number[] = []): number[] =>
  ALL_WEEKDAYS.filter((weekday) => weekdays.includes(weekday))

/** Days with a valid date and at least one episode, in their order. */
export const datedDays = (days: EpisodeDays = {}): [date: DateKey, count: number][] =>
  Object.entries(days)
    .filter(([date, count]) => isDateKey(date) && positive(count) > 0)
    .map(([date, count]): [DateKey, number] => [date, positive(count)])
    .sort(([a], [b]) => (a < b ? -1 : 1))

/** Minutes since midnight at which a day's episodes come out; null without a valid time. */
export function releaseMinute(time: string | undefined): number | null {
  const [, hour, minute] = /^(\d{1,2}):(\d{2})$/.exec(time ?? '') ?? []
  if (hour === undefined || Number(hour) > 23 || Number(minute) > 59) return null
  return Number(hour) * 60 + Number(minute)
}

const minuteOf = (date: Date): number => date.getHours() * 60 + date.getMinutes()

/** Without a release time the episodes of a day count from the next day on. */
export function isTodayReleased({ time }: ChaseRecord, now: Date): boolean {
  const minute = releaseMinute(time)
  return minute !== null && minuteOf(now) >= minute
}

/** Whether something has come out between two moments: a new day began, or a release time passed. */
export function crossedChaseBoundary(
  last: Date,
  now: Date,
  times: readonly (string | undefined)[],
): boolean {
  if (formatDateKey(last) !== formatDateKey(now)) return true
  return times.some((time) => {
    const minute = releaseMinute(time)
    return minute !== null && minuteOf(last) < minute && minute <= minuteOf(now)
  })
}

/** How many episodes there are at most; null when nobody knows. */
export const getChaseCap = (source: ChaseSource | undefined): number | null =>
  positive(source?.active ? source.total : source?.tmdbTotal) || null

/** 0 hides what a rule or the catalogue has for the day. */
export const setChaseDay = (chase: ChaseRecord, date: DateKey, count: number): ChaseRecord => ({
  ...chase,
  days: { ...chase.days, [date]: positive(count) },
})

export function restoreChaseDay(chase: ChaseRecord, date: DateKey): ChaseRecord {
  const { [date]: _edited, ...days } = chase.days ?? {}
  return { ...chase, days }
}
