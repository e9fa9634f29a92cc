import { COMMON } from '@/constants/common'
import type { StatisticData } from '@/state/statistics'
import type { ItemStatus, ItemType } from '@/types/item'
import type { Database } from './database'

interface Group {
  type: ItemType
  status: ItemStatus
  mode: 'todo' | 'doing' | 'done'
  count: number
}

const NONE: StatisticData = Object.fromEntries(
  COMMON.TABS.flatMap((key) =>
    ['todo', 'doing', 'done', 'giveup', 'archive'].map((state) => [`${key}_${state}`, 0]),
  ),
)

/** The owner's works by type and state, and the notes; quick enough to follow every change. */
export async function countRecord(database: Database, owner: string): Promise<StatisticData> {
  const groups = await database.raw<Group>(
    'SELECT type, status, ' +
      "CASE WHEN etime THEN 'done' WHEN stime THEN 'doing' ELSE 'todo' END AS mode, " +
      "COUNT(*) AS count FROM user_items WHERE owner = ? AND _status != 'deleted' GROUP BY 1, 2, 3",
    [owner],
  )
  const feeds = database.get('feeds').query((query) => query.where('owner', '=', owner))
  const counts: StatisticData = { ...NONE, feed: await feeds.count() }
  for (const { type, status, mode, count } of groups) {
    const key = COMMON.TABS[type - 1]
    if (!key) continue
    const state =
      status === COMMON.NORMAL ? mode : status === COMMON.GIVEUP ? 'giveup' : ('archive' as const)
    counts[`${key}_${state}`] = (counts[`${key}_${state}`] ?? 0) + count
  }
  return counts
}
