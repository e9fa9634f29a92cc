import { statisticAtom, widgetDataAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { Turns } from '@/utils/turns'
import type { Database } from './database'
import { countRecord } from './record-counts'
import { computeStatistics } from './statistics'

async function refresh(database: Database, uid: string): Promise<void> {
  const data = await computeStatistics(database, uid)
  // The user may have left meanwhile, and the numbers with them.
  if (store.get(userInfoAtom).uid !== uid) return
  await Promise.all([
    store.set(statisticAtom, data.statisticData),
    store.set(widgetDataAtom, data.widgetData),
  ])
}

/** What is under way may have read before the last change, so the next one follows it. */
const turns = new Turns()

/** Computes the statistics anew and hands them to everything that shows them. */
export const refreshStatistics = (database: Database, uid: string): Promise<void> =>
  turns.take(() => refresh(database, uid))

async function recount(database: Database, uid: string): Promise<void> {
  const counts = await countRecord(database, uid)
  if (store.get(userInfoAtom).uid === uid) await store.set(statisticAtom, counts)
}

/** What is drawn by year and day may wait until the user pauses. */
const PAUSE_MS = 2000

/** From now on the counts follow every change of the record at once, the rest a little later. */
export function followStatistics(database: Database, uid: string): () => void {
  let counting = false
  let pause: ReturnType<typeof setTimeout> | undefined
  const report = (error: unknown) => {
    if (!database.closed) console.error('[statistics]:', error)
  }
  const follow = () => {
    clearTimeout(pause)
    pause = setTimeout(() => void refreshStatistics(database, uid).catch(report), PAUSE_MS)
    // One that has not begun yet will see this change, too.
    if (counting) return
    counting = true
    turns
      .take(() => {
        counting = false
        return recount(database, uid)
      })
      .catch(report)
  }
  const stop = database.onChange(['user_items', 'feeds'], follow)
  return () => {
    stop()
    clearTimeout(pause)
  }
}
