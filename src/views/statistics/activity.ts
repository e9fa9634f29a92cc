import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import { type FeedEntry, getFeedEntriesInRange } from '@/db/notes'
import type { ItemType } from '@/types/item'
import { daysInMonth } from '@/utils/days'
import { getKeyByMode } from '@/utils/item-types'
import { batches } from '@/utils/lists'
import { happensIn } from '@/views/calendar/year-data'
import { momentsOf } from '@/views/calendar/year-events'
import { COUNTED_COLUMNS, type CountedWork, countedWork } from './counted-work'
import { getMonthRange } from './months'

/** An entry for each day of a month. */
export interface MonthlyActivity {
  /** How many things happened. */
  counts: number[]
  /** With which item types, a bit for each. */
  typeMasks: number[]
}

const itemTypeToBitMask = (type: ItemType): number =>
  getKeyByMode(type) === 'all' ? 0 : 1 << (type - 1)

const emptyMonth = (year: number, month: number): MonthlyActivity => {
  const days = daysInMonth(year, month)
  return { counts: Array(days).fill(0), typeMasks: Array(days).fill(0) }
}

export const countActiveDays = (counts: readonly number[]): number => counts.filter(Boolean).length

/** What a month is counted from: all works, and the notes of this month. */
export interface MonthToCount {
  items: readonly CountedWork[]
  feedTimes: readonly FeedEntry[]
  year: number
  month: number
}

/** What happened with the works, and the month's notes, those about given-up works too. */
export function computeMonthlyActivity({
  items,
  feedTimes,
  year,
  month,
}: MonthToCount): MonthlyActivity {
  const { counts, typeMasks } = emptyMonth(year, month)
  const add = (time: number, mask: number) => {
    const day = new Date(time).getDate() - 1
    counts[day] = (counts[day] ?? 0) + 1
    typeMasks[day] = (typeMasks[day] ?? 0) | mask
  }
  const { start, end } = getMonthRange(year, month)
  for (const item of items) {
    if (item.status !== COMMON.NORMAL) continue
    for (const { ts } of momentsOf(item, start, end)) add(ts, itemTypeToBitMask(item.type))
  }
  const noted = new Set(feedTimes.map(({ userItemId }) => userItemId))
  const masks = new Map<string, number>()
  for (const { id, type } of items) if (noted.has(id)) masks.set(id, itemTypeToBitMask(type))
  for (const { time, userItemId } of feedTimes) add(time, masks.get(userItemId) ?? 0)
  return { counts, typeMasks }
}

/** A month for those who have not read the whole record; an empty one while nobody is signed in. */
export async function loadMonthlyHeatmapData(
  database: Database,
  uid: string,
  year: number,
  month: number,
): Promise<MonthlyActivity> {
  if (!uid) return emptyMonth(year, month)
  const { start, end } = getMonthRange(year, month)
  const works = database.get('user_items')
  const [feedTimes, rows] = await Promise.all([
    getFeedEntriesInRange(database, start, end),
    works
      .queryColumns(COUNTED_COLUMNS, (query) => happensIn(year)(query.where('owner', '=', uid)))
      .fetch(),
  ])
  // A note may be about a work with which nothing happened in the year.
  const unknown = new Set(feedTimes.map(({ userItemId }) => userItemId))
  for (const { id } of rows) unknown.delete(id)
  const noted = await Promise.all(
    [...batches([...unknown])].map((ids) =>
      works.queryColumns(COUNTED_COLUMNS, (query) => query.where('id', 'in', ids)).fetch(),
    ),
  )
  const items = [...rows, ...noted.flat()].map(countedWork)
  return computeMonthlyActivity({ items, feedTimes, year, month })
}
