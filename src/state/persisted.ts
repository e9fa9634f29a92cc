import { atom, type WritableAtom } from 'jotai'
import { kvStore } from '@/platform/kv-store'
import { secureStore } from '@/platform/secure-store'
import { Turns } from '@/utils/turns'
import { store } from './store'

export interface PersistedOptions<T extends object> {
  /** Reads what an older version or another hand may have stored; defaults are not mixed in. */
  read?: (stored: object) => T
  /** Members whose values go to the secure store, under these names, and never among the others. */
  secrets?: Partial<Record<keyof T & string, string>>
  /** What a write makes of the present value; by default it merges. */
  change?: (value: T, patch: Partial<T>) => T
  /** Told of every write that changed the value. */
  onWrite?: () => void
}

type PersistedAtom<T extends object> = WritableAtom<T, [Partial<T>], Promise<void>> & {
  /** Reads the stored value once; writes made before it are applied on top. */
  load(): Promise<void>
  /** What is stored at this moment; another tab of the browser may have written it. */
  stored(): Promise<T>
  /** Removes what is stored, which works without any room; the value stays until the app ends. */
  forget(): Promise<void>
}

/**
 * A cell for a stored object; a write names the members that change. Readers see it at once; its promise
 * ends when the value is stored and rejects when it could not be. Somebody must `load` it.
 */
export function persistedAtom<T extends object>(
  key: string,
  defaults: T,
  { read = (stored) => stored as T, secrets = {}, change, onWrite }: PersistedOptions<T> = {},
): PersistedAtom<T> {
  const apply = change ?? ((value: T, patch: Partial<T>): T => ({ ...value, ...patch }))
  const value = atom<T>(defaults)
  const early: Partial<T>[] = []
  let loading: Promise<void> | undefined
  let loaded = false
  const turns = new Turns()
  let firstSave: Promise<void> | undefined
  const storedSecrets = new Map<string, string>()
  /** They may still be there: only a write that is about them replaces or removes them. */
  const unreadSecrets = new Set<string>()

  const secretNames = Object.entries(secrets) as [keyof T & string, string][]

  function write(value: T, patch: Partial<T>): T {
    for (const [member, name] of secretNames) {
      if (!unreadSecrets.has(name)) continue
      const probe = Symbol(name)
      if (apply({ ...value, [member]: probe }, patch)[member] !== probe) unreadSecrets.delete(name)
    }
    return apply(value, patch)
  }

  async function save(next: T): Promise<void> {
    const plain: Partial<T> = { ...next }
    for (const [member, name] of secretNames) {
      const secret = String(next[member] ?? '')
      delete plain[member]
      if (unreadSecrets.has(name) || storedSecrets.get(name) === secret) continue
      await secureStore.set(name, secret)
      storedSecrets.set(name, secret)
    }
    await kvStore.set(key, JSON.stringify(plain))
  }

  /** Writes are stored in their order, so that the last one stays. */
  function inOrder(work: () => Promise<void>): Promise<void> {
    const result = turns.take(work)
    result.catch((error: unknown) => {
      console.warn(`[${key} save]:`, error instanceof Error ? error.message : error)
    })
    return result
  }
  const queueSave = () => inOrder(() => save(store.get(value)))

  async function readStored() {
    const text = await kvStore.get(key)
    let stored = defaults
    let movedSecret = false
    if (text !== null) {
      try {
        const parsed: unknown = JSON.parse(text)
        if (typeof parsed !== 'object' || parsed === null || Array.isArray(parsed)) {
          throw new Error('not an object')
        }
        stored = read(parsed)
      } catch {
        // Somebody may still want to look at it.
        await kvStore.set(`${key}.damaged`, text)
      }
    }
    const withSecrets: T = { ...stored }
    const found = new Map<string, string>()
    const unread: string[] = []
    for (const [member, name] of secretNames) {
      const inClear = stored[member]
      const secret = await secureStore.get(name).catch((error: unknown) => {
        // A lost key of the device makes its secrets unreadable; the user enters them again.
        console.warn(`[${key} secret]:`, error instanceof Error ? error.message : error)
        if (!inClear) unread.push(name)
        return null
      })
      if (secret !== null) found.set(name, secret)
      // Older versions kept it among the others: it moves over with the next save.
      if (inClear) movedSecret = true
      withSecrets[member] = (secret || inClear || defaults[member]) as T[typeof member]
    }
    return { stored: withSecrets, movedSecret, found, unread }
  }

  async function load(): Promise<void> {
    const { stored, movedSecret, found, unread } = await readStored()
    for (const [name, secret] of found) storedSecrets.set(name, secret)
    for (const name of unread) unreadSecrets.add(name)
    const next = early.reduce<T>(write, stored)
    loaded = true
    store.set(value, next)
    // What was read counts even when it cannot be stored again; early writers wait for this.
    if (early.length > 0 || movedSecret) firstSave = queueSave()
  }

  const cell = atom(
    (get) => get(value),
    async (get, set, patch: Partial<T>) => {
      const next = write(get(value), patch)
      const changed = next !== get(value)
      if (changed) {
        set(value, next)
        onWrite?.()
      }
      if (!loaded) {
        // What equals the defaults may still differ from what is stored.
        early.push(patch)
        await cellWithLoad.load()
        await firstSave
      } else if (changed) {
        await queueSave()
      }
    },
  )
  const cellWithLoad: PersistedAtom<T> = Object.assign(cell, {
    load: () => {
      // A failed read must not count as an empty store, or the next write would overwrite it.
      loading ??= load().catch((error: unknown) => {
        loading = undefined
        throw error
      })
      return loading
    },
    stored: async () => (await readStored()).stored,
    forget: () => inOrder(() => kvStore.remove(key)),
  })
  return cellWithLoad
}
