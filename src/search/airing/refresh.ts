import { chaseCacheAtom, loadChaseCache, saveChaseCacheEntry } from '@/state/chase-cache'
import { store } from '@/state/store'
import type { ChaseCacheEntry } from '@/types/chase'
import { chaseCacheKey } from '@/utils/chase/tracking'
import { toMillis } from '@/utils/days'
import { type AiringItem, fetchChaseCache } from './fetch-airing'

export const CHASE_REFRESH_INTERVAL = 60 * 60_000

/** The catalogues shut out whoever asks for much at once. */
const MOST_AT_ONCE = 3

let running = 0
const waiting: (() => void)[] = []

/** The latest goes first: somebody is looking at it. */
async function inTurn<T>(work: () => Promise<T>): Promise<T> {
  if (running < MOST_AT_ONCE) running += 1
  else await new Promise<void>((begin) => waiting.push(begin))
  try {
    return await work()
  } finally {
    const next = waiting.pop()
    if (next) next()
    else running -= 1
  }
}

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
