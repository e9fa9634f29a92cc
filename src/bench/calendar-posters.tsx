/*
 * Measures two parts of the calendar posters: fetching the entries of a week from the database,
 * and showing the editorial card of a very long month. Both first make sure of the ten-year
 * record, which is not timed. The month's card is filled by repeating real entries up to a fixed
 * number, so its length does not hang on how much the record holds for that month.
 */
import type { Database } from '@/db/database'
import { formatDateKey } from '@/utils/days'
import { CalendarMonthEditorialSection } from '@/views/posters/calendar/CalendarMonthEditorialSection'
import { getCalendarMonthRange, getCalendarWeekRange } from '@/views/posters/calendar/periods'
import {
  type CalendarShareItem,
  fetchCalendarWeekShareItems,
} from '@/views/posters/calendar/share-items'
import { bareRead } from './bare'
import { OWNER } from './fixture'
import { duration, type Measurement } from './measure'
import { onStage } from './stage'
import { decadeWithNotes } from './timeline'

/** Of the last whole week, which is as full as any. */
async function entriesOfWeek(database: Database): Promise<number> {
  await decadeWithNotes(database)
  const { start, end } = getCalendarWeekRange(-1)
  // Only the query is timed; the record and the range are ready by then.
  return duration(() => fetchCalendarWeekShareItems(database, OWNER, start, end))
}

const MONTH_ENTRIES = 300

/**
 * Goes round the fetched entries until there are 300: with 120 of them, entry 130 repeats number
 * 10. Each copy gets its own id, as the repeated ones would clash. The month must hold at least
 * one entry, or the copies have nothing but an id.
 */
async function longMonth(database: Database): Promise<CalendarShareItem> {
  await decadeWithNotes(database)
  const { start, end } = getCalendarMonthRange(-1)
  const records = await fetchCalendarWeekShareItems(database, OWNER, start, end)
  return {
    startDate: formatDateKey(start),
    endDate: formatDateKey(end),
    titleText: 'A long month',
    periodText: '',
    channelText: '',
    labelText: '',
    records: Array.from({ length: MONTH_ENTRIES }, (_, i) => ({
      ...records[i % records.length],
      id: String(i),
    })),
  }
}

async function drawMonth(database: Database): Promise<number> {
  const item = await longMonth(database)
  // The title is the sign that the card is drawn, so it must not occur elsewhere on the page.
  const isShown = () => document.body.textContent.includes(item.titleText)
  const card = <CalendarMonthEditorialSection item={item} />
  return onStage(database, card, isShown, (openingMs) => openingMs)
}

/** Ten years with 10,000 works and 50,000 steps. */
export const CALENDAR_POSTER_MEASUREMENTS: Measurement[] = [
  { name: 'Posters: entries of a week', run: entriesOfWeek, bare: bareRead, most: 0.4 },
  { name: 'Posters: beginning of a long month', run: drawMonth, most: 100, runs: 5 },
]
