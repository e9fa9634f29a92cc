import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import type { SimpleFeed, SimpleUserItem, UserItem } from '@/types/record'
import type { ChaseEvent } from '@/utils/chase/tracking'
import { addDays, formatDateKey } from '@/utils/days'
import { compare } from '@/utils/lists'
import { passNumber } from '@/utils/rounds'
import { notePhotos } from '@/views/notes/note-photos'
import { type CalendarTypes, filterCalendarItems } from './calendar-types'
import type { YearData } from './year-data'
import type { CalendarEvent } from './year-events'

/** A day or a week, by its first and its last day. */
export interface Period {
  start: Date
  end: Date
}

/** A note with its work, on the day on which it was written. */
interface PeriodNote extends SimpleFeed {
  itemInfo: SimpleUserItem
  ts: number
  dateKey: string
  inlineImages: string[]
}

/** Episodes of a tracked series that come out on one day. */
export type Airing = ChaseEvent<UserItem>

export type PeriodRow = CalendarEvent | PeriodNote | Airing

export const isAiring = (row: PeriodRow): row is Airing => 'chaseDay' in row

export const isNote = (row: PeriodRow): row is PeriodNote => row.type === COMMON.FEED

export const periodName = ({ start, end }: Period): string =>
  start.getTime() === end.getTime()
    ? formatDateKey(start)
    : `${formatDateKey(start)} – ${formatDateKey(end)}`

/** The notes of a period; those whose work is gone are not among them. */
export async function readNotes(
  database: Database,
  owner: string,
  { start, end }: Period,
): Promise<PeriodNote[]> {
  const notes = await database
    .get('feeds')
    .query((query) =>
      query
        .where('owner', '=', owner)
        .where('created_at', '>=', start.getTime())
        .where('created_at', '<', addDays(end, 1).getTime()),
    )
    .fetch()
  const ids = new Set(notes.map(({ userItemId }) => userItemId))
  const works = await database.get('user_items').findAll([...ids])
  return notes.flatMap((note) => {
    const work = works.get(note.userItemId)
    if (!work) return []
    const ts = note.createdAt.getTime()
    return {
      ...note.toPureSimpleData(),
      itemInfo: work.toPureSimpleData(),
      ts,
      dateKey: formatDateKey(ts),
      inlineImages: notePhotos(note.contentJSON),
    }
  })
}

function daysOf({ start, end }: Period): Date[] {
  const days: Date[] = []
  for (let day = start; day <= end; day = addDays(day, 1)) days.push(day)
  return days
}

export const yearsOf = ({ start, end }: Period): number[] => [
  ...new Set([start.getFullYear(), end.getFullYear()]),
]

/** Everything of a period, newest first; undefined while one of its years is being read. */
export function rowsOfPeriod(
  period: Period,
  yearOf: (year: number) => YearData | undefined,
  notes: readonly PeriodNote[],
  types: CalendarTypes,
): PeriodRow[] | undefined {
  if (yearsOf(period).some((year) => !yearOf(year))) return undefined
  const events = daysOf(period).flatMap(
    (day) => yearOf(day.getFullYear())?.byDate.get(formatDateKey(day)) ?? [],
  )
  const rows: PeriodRow[] = [...events, ...notes]
  return filterCalendarItems(rows, types).sort((a, b) => compare(b.ts, a.ts))
}

/** Which time it was that the user read or watched the work. */
export function passOf(row: PeriodRow): number {
  if (isAiring(row)) return 1
  const work = isNote(row) ? row.itemInfo : row
  // The events of an earlier round carry its place, others the number of rounds.
  return work.shua < work.timeInfo.length ? passNumber(work) : work.shua
}
