import { sql } from 'kysely'
import { isoText } from '@/db/columns'
import { type SimpleRow, simpleItem } from '@/db/models/user-items'
import type { TableQuery } from '@/db/sql-builder'
import type { Translate } from '@/i18n/i18n'
import { rangeOfYear } from '@/utils/days'
import { append } from '@/utils/lists'
import { isSameWork } from '@/utils/same-work'
import type { Marking, MonthMarks, YearMarks } from './calendar-types'
import { buildYearEvents, type CalendarEvent } from './year-events'

/** An event as the grids draw it. */
export type MarkedEvent = CalendarEvent & { color: string }

export interface YearData {
  /** The events of a day, newest first. */
  byDate: ReadonlyMap<string, readonly CalendarEvent[]>
  marks: YearMarks<MarkedEvent>
}

/** Rounds hold their times in UTC, where the year's first or last day may be its neighbour's. */
function timesOf(year: number): string[] {
  const days = rangeOfYear(year).map((time) => isoText(time).slice(0, 'YYYY-MM-DD'.length))
  const beginnings = [`${year}`, ...days.filter((day) => !day.startsWith(`${year}`))]
  return beginnings.map((beginning) => `"${beginning}`)
}

/** Some imports have written the times as numbers. */
const NUMBERED_TIME = '*time":[1-9]*'

type ItemQuery = TableQuery<'user_items'>

/** The works with a time between the two or with one that begins so, and perhaps a few others. */
const happens =
  ([start, end]: readonly [number, number], beginnings: readonly string[]) =>
  (query: ItemQuery): ItemQuery =>
    query.where((is) =>
      is.or([
        is.between('stime', start, end),
        is.between('etime', start, end),
        ...beginnings.map((time) => sql<boolean>`instr(time_info, ${time}) > 0`),
        sql<boolean>`time_info GLOB ${NUMBERED_TIME}`,
      ]),
    )

/** The works with something in the year, and perhaps a few others. */
export const happensIn = (year: number) => happens(rangeOfYear(year), timesOf(year))

/** The same for a month at most, which the months of its ends cover in UTC, too. */
export function happensBetween(start: Date, end: Date) {
  const range = [start.getTime(), end.getTime()] as const
  const months = range.map((time) => `"${isoText(time).slice(0, 'YYYY-MM'.length)}`)
  return happens(range, [...new Set(months)])
}

type ColorOf = (type: number) => string

/** What the days of a month show: each work once a day, by its newest event. */
export function buildMarkedDates(
  events: readonly CalendarEvent[],
  colorOf: ColorOf,
): MonthMarks<MarkedEvent> {
  const days: Record<string, Marking<MarkedEvent>> = {}
  for (const event of events) {
    const day = days[event.dateKey]
    if (day?.items.some((item) => item.id === event.id || isSameWork(item, event))) continue
    const color = colorOf(event.type)
    const marked = { ...event, color }
    if (!day) {
      const dots = [{ type: event.type, color }]
      days[event.dateKey] = { items: [marked], item: marked, itemCount: 1, dots }
    } else {
      day.items.push(marked)
      day.itemCount += 1
      if (!day.dots?.some(({ type }) => type === event.type)) {
        day.dots?.push({ type: event.type, color })
      }
    }
  }
  return days
}

export function buildYearData(
  rows: readonly SimpleRow[],
  year: number,
  t: Translate,
  colorOf: ColorOf,
): YearData {
  const items = rows.map(simpleItem)
  const byDate = new Map<string, CalendarEvent[]>()
  const byMonth = new Map<number, CalendarEvent[]>()
  for (const event of buildYearEvents(items, ...rangeOfYear(year), t)) {
    append(byDate, event.dateKey, event)
    append(byMonth, Number(event.dateKey.slice(5, 7)), event)
  }
  const marks = [...byMonth].map(([month, events]) => [month, buildMarkedDates(events, colorOf)])
  return { byDate, marks: Object.fromEntries(marks) }
}
