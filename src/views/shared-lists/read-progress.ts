import { isoText } from '@/db/columns'
import type { Database } from '@/db/database'
import { readRounds } from '@/db/entries'
import type { SharedListProgress } from '@/types/shared-list'
import { batches } from '@/utils/lists'
import type { Progress, SharedListProgressMap } from './progress'

/** The states of the user's own records, by their ids. Those that are gone are missing. */
async function readOwn(
  database: Database,
  uid: string,
  ids: readonly string[],
): Promise<Map<string, Progress>> {
  const own = new Map<string, Progress>()
  for (const batch of batches(ids)) {
    const rows = await database
      .get('user_items')
      .queryColumns(['stime', 'etime', 'time_info'], (query) =>
        query.where('owner', '=', uid).where('id', 'in', batch),
      )
      .fetch()
    for (const { id, stime, etime, time_info } of rows) {
      own.set(id, { stime: isoText(stime), etime: isoText(etime), timeInfo: readRounds(time_info) })
    }
  }
  return own
}

/**
 * What the server tells of a list's members, but of the user what the record on this device says: it is
 * ahead of the server.
 */
export async function readProgress(
  database: Database,
  uid: string,
  progress: readonly SharedListProgress[],
): Promise<SharedListProgressMap> {
  const ids = progress.filter(({ userId }) => userId === uid).map(({ userItemId }) => userItemId)
  const own = await readOwn(database, uid, ids)
  const map: SharedListProgressMap = {}
  for (const row of progress) {
    const known = row.userId === uid ? own.get(row.userItemId) : row
    if (!known) continue
    map[row.listItemId] ??= {}
    map[row.listItemId][row.userId] = known
  }
  return map
}
