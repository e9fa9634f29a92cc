/*
 * Fetches one page of the daily ranking and turns each loosely typed row into a typed entry.
 */
import type { DailyRecord } from '@/types/community'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { countOf } from './members'
import { askList } from './pages'

const readDailyRecord = (row: Fields): DailyRecord => ({
  owner: textOf(row.owner),
  nickname: textOf(row.nickname),
  avatar: textOf(row.avatar),
  updatedAt: textOf(row.updatedAt),
  record: countOf(row.record),
})

/** Who keeps a record on the most days; nobody, and `failed`, on any failure. */
export async function getDailyRecord(
  page: number,
  size = 10,
): Promise<{ items: DailyRecord[]; page: number; size: number; failed?: boolean }> {
  const items = await askList('record/daily', { page, size }, readDailyRecord)
  // A null list becomes an empty one marked `failed`; an empty array is truthy, so a page without
  // rows stays unmarked.
  return { items: items ?? [], page, size, ...(!items && { failed: true }) }
}
