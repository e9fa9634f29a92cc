import { chaseCacheAtom, loadChaseCache, saveChaseCacheEntry } from '@/state/chase-cache'
import { store } from '@/state/store'
import type { ChaseCacheEntry } from '@/types/chase'
import { chaseCacheKey } from '@/utils/chase/tracking'
import { toMillis } from '@/utils/days'
import { Turns } from '@/utils/turns'
import { type AiringItem, fetchChaseCache } from './fetch-airing'

export const CHASE_REFRESH_INTERVAL = 60 * 60_000

/** The catalogues shut out whoever asks for much at once. */
const turns = new Turns(3)
const waiting: (() => Promise<void>)[] = []

/** The latest goes first: somebody is looking at it. */
const inTurn = <T>(work: () => Promise<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    waiting.push(() => work().then(resolve, reject))
    void turns.take(async () => waiting.pop()?.())
  })

const inFlight = new Map<string, Promise<ChaseCacheEntry>>()

async function refresh(item: AiringItem, key: string): Promise<ChaseCacheEntry> {
  await loadChaseCache()
  const entry = await inTurn(() => fetchChaseCache(item, store.get(chaseCacheAtom)[key]))
  await saveChaseCacheEntry(key, entry)
  return entry
}

/** Asks the catalogues for the air dates of a series, once at a time for each. */
export function refreshChaseItem(item: AiringItem): Promise<ChaseCacheEntry> {
  const key = chaseCacheKey(item)
  const same = inFlight.get(key)
  if (same) return same
  const run = refresh(item, key).finally(() => inFlight.delete(key))
  inFlight.set(key, run)
  return run
}

/** The same, unless they were asked within the hour; then what is known. */
export async function prefetchChaseItem(item: AiringItem): Promise<ChaseCacheEntry> {
  await loadChaseCache()
  const entry = store.get(chaseCacheAtom)[chaseCacheKey(item)]
  const last = Math.max(toMillis(entry?.fetchedAt), toMillis(entry?.attemptAt))
  return entry && Date.now() - last < CHASE_REFRESH_INTERVAL ? entry : refreshChaseItem(item)
}
