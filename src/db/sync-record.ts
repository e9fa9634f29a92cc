import type { Database } from './database'
import { refreshStatistics } from './statistic-cells'
import { nmSync, type SyncResult } from './sync'

/** A sync with what belongs after it: when it moved anything, the statistics follow. */
export async function syncRecord(
  database: Database,
  uid: string,
  sync = nmSync,
): Promise<SyncResult> {
  const result = await sync(database, uid)
  if (result.success && result.hasChanges) {
    await refreshStatistics(database, uid).catch((error: unknown) => {
      console.error('[statistics]:', error)
    })
  }
  return result
}
