import { atom } from 'jotai'
import { kvStore } from '@/platform/kv-store'
import type { ChaseCacheEntry } from '@/types/chase'
import { Turns } from '@/utils/turns'
import { store } from './store'

type ChaseCache = Readonly<Record<string, ChaseCacheEntry>>

const KEY = 'chaseCache'

/** What the catalogues told of the airing of each series, by its cache key; whoever is signed in. */
export const chaseCacheAtom = atom<ChaseCache>({})

let recomputedAt = new Date()
store.sub(chaseCacheAtom, () => {
  recomputedAt = new Date()
})

/** When the views of tracked series last counted what is out. */
export const getChaseRecomputedAt = (): Date => recomputedAt

async function readStored(): Promise<void> {
  let stored: ChaseCache = {}
  try {
    const value: unknown = JSON.parse((await kvStore.get(KEY)) ?? '{}')
    if (typeof value === 'object' && !Array.isArray(value)) stored = { ...value }
  } catch (error) {
    console.warn(`[${KEY}]:`, error instanceof Error ? error.message : error)
  }
  store.set(chaseCacheAtom, { ...stored, ...store.get(chaseCacheAtom) })
}

let loading: Promise<void> | undefined

/** Reads the stored entries, once. */
export function loadChaseCache(): Promise<void> {
  loading ??= readStored()
  return loading
}

const turns = new Turns()
let nextSave: Promise<void> | undefined

async function writeAll(): Promise<void> {
  nextSave = undefined
  try {
    await kvStore.set(KEY, JSON.stringify(store.get(chaseCacheAtom)))
  } catch (error) {
    // They can be fetched again.
    console.warn(`[${KEY}]:`, error instanceof Error ? error.message : error)
  }
}

/** One write at a time; entries that come meanwhile go along with the next one. */
function saveAll(): Promise<void> {
  nextSave ??= turns.take(writeAll)
  return nextSave
}

export async function saveChaseCacheEntry(key: string, entry: ChaseCacheEntry): Promise<void> {
  await loadChaseCache()
  store.set(chaseCacheAtom, { ...store.get(chaseCacheAtom), [key]: entry })
  await saveAll()
}

/** Makes every view that reads the cell count anew what is out by now. */
export function touchChaseCache(): void {
  const entries = store.get(chaseCacheAtom)
  if (Object.keys(entries).length > 0) store.set(chaseCacheAtom, { ...entries })
}
