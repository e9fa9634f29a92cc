import { atom, type WritableAtom } from 'jotai'
import { kvStore } from '@/platform/kv-store'
import { store } from './store'

type KeptAtom<T> = WritableAtom<T, [T], Promise<void>> & {
  /** Reads the stored value once; a write made before it stays. */
  load(): Promise<void>
}

/**
 * A cell for one stored value of any form, which a write replaces; `persistedAtom` is for objects whose
 * members change one by one. It reads itself when a screen first shows it.
 */
export function keptAtom<T>(key: string, initial: T, read: (stored: unknown) => T): KeptAtom<T> {
  const value = atom(initial)
  let loading: Promise<void> | undefined
  let written = false

  async function readStored(): Promise<void> {
    const text = await kvStore.get(key)
    if (text === null || written) return
    try {
      store.set(value, read(JSON.parse(text)))
    } catch {
      console.warn(`[${key}]: the stored value cannot be read`)
    }
  }
  const load = () => {
    // The next screen that shows it reads again.
    loading ??= readStored().catch((error: unknown) => {
      loading = undefined
      throw error
    })
    return loading
  }
  value.onMount = () => {
    load().catch((error: unknown) => console.warn(`[${key}]:`, error))
  }

  const cell = atom(
    (get) => get(value),
    async (_get, set, next: T) => {
      written = true
      set(value, next)
      await load()
      await kvStore.set(key, JSON.stringify(next))
    },
  )
  return Object.assign(cell, { load })
}
