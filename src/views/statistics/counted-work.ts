import { type RoundTimes, readRoundTimes } from '@/db/entries'
import type { Row } from '@/db/schema'
import type { ItemStatus, ItemType } from '@/types/item'
import type { Dated } from '@/views/calendar/year-events'

/**
 * What the figures read of a work. Its times are milliseconds, 0 for none: a record is read once and
 * then counted for one month after the other.
 */
export interface CountedWork extends Dated {
  id: string
  type: ItemType
  status: ItemStatus
  createdAt: number
  stime: number
  etime: number
  /** The current round first. */
  timeInfo: readonly RoundTimes[]
}

export const COUNTED_COLUMNS = [
  'type',
  'status',
  'created_at',
  'stime',
  'etime',
  'time_info',
] as const satisfies readonly (keyof Row<'user_items'>)[]

export const countedWork = (
  row: Pick<Row<'user_items'>, 'id' | (typeof COUNTED_COLUMNS)[number]>,
): CountedWork => ({
  id: row.id,
  type: row.type,
  status: row.status,
  createdAt: row.created_at,
  stime: row.stime,
  etime: row.etime,
  timeInfo: readRoundTimes(row.time_info),
})
