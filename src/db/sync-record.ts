import { statisticAtom, widgetDataAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import type { Database } from './database'
import { refreshUserData } from './statistics'
import { nmSync, type SyncResult } from './sync'

async function refresh(database: Database, uid: string): Promise<void> {
  const data = await refreshUserData(database, uid)
  // The user may have left meanwhile, and the numbers with them.
  if (!data || store.get(userInfoAtom).uid !== uid) return
  await Promise.all([
    store.set(statisticAtom, data.statisticData),
    store.set(widgetDataAtom, data.widgetData),
  ])
}

let refreshing: Promise<void> = Promise.resolve()

/**
 * Computes the statistics anew and hands them to everything that shows them. A refresh that is
 * under way may have read before the last change, so the next one follows it.
 */
export function refreshStatistics(database: Database, uid: string): Promise<void> {
  const next = refreshing.then(() => refresh(database, uid))
  refreshing = next.catch(() => {})
  return next
}

/** A sync with what belongs after it: when it moved anything, the statistics follow. */
export async function syncRecord(database: Database, uid: string): Promise<SyncResult> {
  const result = await nmSync(database, uid)
  if (result.success && result.hasChanges) {
    await refreshStatistics(database, uid).catch((error: unknown) => {
      console.error('[statistics]:', error)
    })
  }
  return result
}
