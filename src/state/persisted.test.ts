/*
 * Checks a persisted object cell against the plain store and the secure store: merging, writes
 * that come before the load, damaged text, secrets and failing stores. A test builds a cell with
 * `start`, writes or loads, then compares what the cell shows with what is stored. A further cell
 * over the same key has read nothing yet, so it shows what survives a restart.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { kvStore } from '@/platform/kv-store'
import { secureStore } from '@/platform/secure-store'
import { type PersistedOptions, persistedAtom } from './persisted'
import { store } from './store'

interface Thing {
  name?: string
  size?: number
  token?: string
}

const KEY = 'thing'
const SECRET = 'thing_token'
const DEFAULTS: Thing = { name: 'nobody', size: 0 }

/** A cell as a new start of the app has it. */
const start = (options?: PersistedOptions<Thing>) => persistedAtom<Thing>(KEY, DEFAULTS, options)

/**
 * Gives null when the key holds nothing.
 */
const stored = async () => JSON.parse((await kvStore.get(KEY)) ?? 'null')

// Cells share their keys, so whatever one test stored must go before the next.
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  for (const key of [KEY, `${KEY}.damaged`]) await kvStore.remove(key)
  await secureStore.set(SECRET, '')
})

it('merges a write into the value, shows it at once and stores the whole', async () => {
  const cell = start()
  await cell.load()
  // Not awaited on purpose: the value changes before the first wait inside the write, so readers
  // see it while it is still being stored.
  const writing = store.set(cell, { size: 3 })
  expect(store.get(cell)).toEqual({ name: 'nobody', size: 3 })
  await writing
  const next = start()
  await next.load()
  expect(store.get(next)).toEqual({ name: 'nobody', size: 3 })
})

it('mixes no defaults into what was stored', async () => {
  await kvStore.set(KEY, '{"size":1}')
  const cell = start()
  await cell.load()
  expect(store.get(cell)).toEqual({ size: 1 })
})

describe('before the load', () => {
  it('lays writes over what is stored', async () => {
    await kvStore.set(KEY, '{"name":"Li","size":1}')
    const cell = start()
    const writing = store.set(cell, { size: 2 })
    store.set(cell, { size: 3 })
    // Until the load ends, the patches lie over the defaults. Then they are applied again in order
    // to the stored object: size 1 becomes 2, then 3, and the name turns from "nobody" to "Li".
    expect(store.get(cell)).toEqual({ name: 'nobody', size: 3 })
    await writing
    expect(store.get(cell)).toEqual({ name: 'Li', size: 3 })
    expect(await stored()).toEqual({ name: 'Li', size: 3 })
  })

  it('keeps a write that equals the defaults', async () => {
    await kvStore.set(KEY, '{"name":"Li","size":1}')
    // Returns the same object when the size is equal, which the cell takes as no change. Size 0
    // equals the default but not the stored 1, so the patch must be remembered until the load;
    // there it replaces the whole object and the name goes.
    const change = (value: Thing, next: Thing) => (value.size === next.size ? value : next)
    const cell = start({ change })
    await store.set(cell, { size: 0 })
    expect(store.get(cell)).toEqual({ size: 0 })
    expect(await stored()).toEqual({ size: 0 })
  })
})

// Broken JSON, an array and null all fail to give a plain object. The text is copied to the
// ".damaged" key before a later write replaces it.
it.each([['{"name":'], ['[1]'], ['null']])('starts anew from the damaged text %s', async (text) => {
  await kvStore.set(KEY, text)
  const cell = start()
  await cell.load()
  expect(store.get(cell)).toEqual(DEFAULTS)
  expect(await kvStore.get(`${KEY}.damaged`)).toBe(text)
  await store.set(cell, { size: 1 })
  expect(await stored()).toEqual({ name: 'nobody', size: 1 })
})

describe('secrets', () => {
  const secrets = { token: SECRET }

  it('live in the secure store alone and come back with the value', async () => {
    const cell = start({ secrets })
    await store.set(cell, { token: 'abc' })
    expect(await kvStore.get(KEY)).not.toContain('abc')
    const next = start({ secrets })
    await next.load()
    expect(store.get(next).token).toBe('abc')
    await store.set(next, { token: '' })
    // Storing an empty secret leaves none to be read.
    expect(await secureStore.get(SECRET)).toBeNull()
  })

  it('move there from an old record', async () => {
    await kvStore.set(KEY, '{"size":1,"token":"old"}')
    const cell = start({ secrets })
    await cell.load()
    // The load has already queued a save to move the token. This write queues behind it, so both
    // stores are settled once it ends.
    await store.set(cell, { size: 2 })
    expect(store.get(cell)).toEqual({ size: 2, token: 'old' })
    expect(await stored()).toEqual({ size: 2 })
    expect(await secureStore.get(SECRET)).toBe('old')
  })

  it('stay when they cannot be read, until a write is about them', async () => {
    await store.set(start({ secrets }), { token: 'abc' })
    const refuse = vi.spyOn(secureStore, 'get').mockRejectedValue(new Error('locked'))
    const unread = start({ secrets })
    // A save skips a secret that could not be read; otherwise the missing token would be stored as
    // an empty one over "abc".
    await store.set(unread, { size: 2 })
    await store.set(unread, { size: 3 })
    refuse.mockRestore()
    const next = start({ secrets })
    await next.load()
    expect(store.get(next)).toEqual({ name: 'nobody', size: 3, token: 'abc' })

    // This cell still counts the token as unread. A patch that names it ends that, even though an
    // empty token looks the same as the missing one.
    await store.set(unread, { token: '' })
    expect(await secureStore.get(SECRET)).toBeNull()
  })

  it('stay in the old record while the secure store refuses them', async () => {
    await kvStore.set(KEY, '{"size":1,"token":"old"}')
    const refuse = vi.spyOn(secureStore, 'set').mockRejectedValue(new Error('locked'))
    const cell = start({ secrets })
    await cell.load()
    expect(store.get(cell)).toEqual({ size: 1, token: 'old' })
    // Secrets are stored before the plain object, so the refusal stops the save while the old
    // record still holds the token.
    await expect(store.set(cell, { size: 2 })).rejects.toThrow('locked')
    expect(await stored()).toEqual({ size: 1, token: 'old' })

    refuse.mockRestore()
    // A second load must not bring back what was read first.
    await cell.load()
    // The save takes the whole present value, so size 2 from the rejected write is stored along
    // with the name.
    await store.set(cell, { name: 'Li' })
    expect(await stored()).toEqual({ name: 'Li', size: 2 })
    expect(await secureStore.get(SECRET)).toBe('old')
  })
})

describe('a failing store', () => {
  it('lets the write fail, keeps the value and stores it with the next one', async () => {
    const cell = start()
    await cell.load()
    vi.spyOn(kvStore, 'set').mockRejectedValueOnce(new Error('full'))
    await expect(store.set(cell, { size: 1 })).rejects.toThrow('full')
    expect(store.get(cell).size).toBe(1)
    await store.set(cell, { name: 'Li' })
    expect(await stored()).toEqual({ name: 'Li', size: 1 })
  })

  it('is not taken for an empty one', async () => {
    await kvStore.set(KEY, '{"name":"Li","size":1}')
    const cell = start()
    vi.spyOn(kvStore, 'get').mockRejectedValueOnce(new Error('busy'))
    // The read fails before anything is saved, but the patch stays queued. The next load reads
    // again and lays size 2 over the stored object.
    await expect(store.set(cell, { size: 2 })).rejects.toThrow('busy')
    expect(await stored()).toEqual({ name: 'Li', size: 1 })
    await cell.load()
    expect(store.get(cell)).toEqual({ name: 'Li', size: 2 })
  })
})
