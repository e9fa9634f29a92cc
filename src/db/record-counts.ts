import { COMMON } from '@/constants/common'
import type { StatisticData } from '@/state/statistics'
import type { ItemStatus, ItemType } from '@/types/item'
import { STAGES, stageOf } from '@/utils/rounds'
import type { Database } from './database'

/** The works of one type, status and stage, with the dates of one of them. */
interface Group {
  type: ItemType
  status: ItemStatus
  stime: number
  etime: number
  count: number
}

const NONE: StatisticData = Object.fromEntries(
  COMMON.TABS.flatMap((key) =>
    [...STAGES, 'giveup', 'archive'].map((state) => [`${key}_${state}`, 0]),
  ),
)

/** The owner's works by type and state, and the notes; quick enough to follow every change. */
export async function countRecord(database: Database, owner: string): Promise<StatisticData> {
  const groups = await database.raw<Group>(
    'SELECT type, status, stime, etime, COUNT(*) AS count FROM user_items ' +
      "WHERE owner = ? AND _status != 'deleted' GROUP BY type, status, stime != 0, etime != 0",
    [owner],
  )
  const feeds = database.get('feeds').query((query) => query.where('owner', '=', owner))
  const counts: StatisticData = { ...NONE, feed: await feeds.count() }
  for (const { type, status, count, ...dates } of groups) {
    const key = COMMON.TABS[type - 1]
    if (!key) continue
    const laidAside = status === COMMON.GIVEUP ? 'giveup' : 'archive'
    const state = status === COMMON.NORMAL ? stageOf(dates) : laidAside
    counts[`${key}_${state}`] = (counts[`${key}_${state}`] ?? 0) + count
  }
  return counts
}
