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
import { duration, longestTask, type Measurement } from './measure'
import { onStage } from './stage'
import { decadeWithNotes } from './timeline'

/** The last whole week, which is as full as any. */
const week = () => getCalendarWeekRange(-1)

async function entriesOfWeek(database: Database): Promise<number> {
  await decadeWithNotes(database)
  const { start, end } = week()
  return duration(() => fetchCalendarWeekShareItems(database, OWNER, start, end))
}

async function bareWeek(database: Database): Promise<number> {
  await decadeWithNotes(database)
  const months = Object.values(week()).map((day) => day.toISOString().slice(0, 7))
  const isThere = [...new Set(months)].map((month) => `instr(time_info, '"${month}') > 0`)
  return bareRead(database, isThere.join(' OR '))
}

const MONTH_ENTRIES = 300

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
  const isShown = () => document.body.textContent.includes(item.titleText)
  const card = <CalendarMonthEditorialSection item={item} />
  return onStage(database, card, isShown, (openingMs) => openingMs)
}

/** Ten years with 10,000 works and 50,000 steps. */
export const CALENDAR_POSTER_MEASUREMENTS: Measurement[] = [
  { name: 'Posters: entries of a week', run: entriesOfWeek, bare: bareWeek, most: 1.5 },
  { name: 'Posters: beginning of a long month', run: drawMonth, most: 100, runs: 5 },
  {
    name: 'Posters: longest task of a long month',
    run: (database) => longestTask(() => drawMonth(database)),
    most: 200,
    runs: 5,
  },
]
