import type { SimpleFeed } from '@/types/record'
import { DateFormatter } from '@/utils/dates'
import type { CalendarViewMode } from '@/views/calendar/view-modes'
import { type CalendarWeek, type FirstDay, getCalendarWeek } from '@/views/calendar/weeks'
import type { TimelineRow as GroupedRow } from './personal-timeline'
import type { TimelineItem } from './timeline-record'

type Grouped = GroupedRow<TimelineItem, SimpleFeed>
type Day = Grouped['date']

export interface PeriodHeaderRow {
  kind: 'period'
  key: string
  /** Its newest day with an entry. */
  date: Day
  week?: CalendarWeek
  periodPrimary: string
  periodSecondary: string
}

type DayRow = Extract<Grouped, { kind: 'day' }> & { dayLabelText: string }

export type EventRow = Extract<Grouped, { kind: 'event' }> & {
  /** The last one before another period. */
  isPeriodEnd?: boolean
}

export type TimelineRow = PeriodHeaderRow | DayRow | EventRow

/** How days and months are written in a language; made once for it. */
export function createDateTexts(locale: string) {
  // Phones write dates in the zone of the system, which need not be that of the record.
  const format = (options: Intl.DateTimeFormatOptions) => {
    const { format: write } = new Intl.DateTimeFormat(locale, { ...options, timeZone: 'UTC' })
    return (date: Day) => write(Date.UTC(date.year(), date.month(), date.date()))
  }
  const monthDay = format({ month: 'long', day: 'numeric' })
  const weekday = format({ weekday: 'short' })
  return {
    month: format({ month: locale.startsWith('zh') ? 'numeric' : 'long' }),
    year: format({ year: 'numeric' }),
    day: (date: Day) => `${monthDay(date)} ${weekday(date)}`,
  }
}

type DateTexts = ReturnType<typeof createDateTexts>

export interface Periods {
  mode: CalendarViewMode
  firstDay: FirstDay
}

const dotted = (day: Date): string => DateFormatter(day, 'YYYY.MM.DD')

function periodOf(date: Day, { mode, firstDay }: Periods, texts: DateTexts): PeriodHeaderRow {
  if (mode === 'month') {
    return {
      kind: 'period',
      key: `period:${DateFormatter(date, 'YYYY-MM')}`,
      date,
      periodPrimary: texts.month(date),
      periodSecondary: texts.year(date),
    }
  }
  const week = getCalendarWeek(date, firstDay)
  return {
    kind: 'period',
    key: `period:${DateFormatter(week.start)}`,
    date,
    week,
    periodPrimary: `W${week.week}`,
    periodSecondary: `${dotted(week.start)}-${dotted(week.end)}`,
  }
}

/** Puts the headers of the weeks or months between the days. */
export function* withPeriods(
  rows: Iterable<Grouped>,
  periods: Periods,
  texts: DateTexts,
): Generator<TimelineRow, void> {
  let period = ''
  // Held back until it is known what follows it.
  let event: EventRow | undefined
  for (const row of rows) {
    if (row.kind === 'event') {
      if (event) yield event
      event = row
      continue
    }
    const next = periodOf(row.date, periods, texts)
    const isNew = next.key !== period
    if (event) yield isNew ? { ...event, isPeriodEnd: true } : event
    event = undefined
    if (isNew) yield next
    period = next.key
    yield { ...row, dayLabelText: texts.day(row.date) }
  }
  if (event) yield event
}
