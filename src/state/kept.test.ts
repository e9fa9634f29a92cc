/*
 * Exercises a cell that keeps one value as JSON in the key-value store, mainly the order of its
 * reading and writing. Each call of `start` builds a cell with its own loading state over the same
 * key, so a second one stands for the app's next start.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { kvStore } from '@/platform/kv-store'
import { keptAtom } from './kept'
import { store } from './store'

const start = () => keptAtom('kept', 'none', (stored) => String(stored))

beforeEach(() => kvStore.remove('kept'))

test('a value outlives the app, and an early write outlives the reading', async () => {
  const cell = start()
  await store.set(cell, 'first')
  expect(await kvStore.get('kept')).toBe('"first"')
  const next = start()
  await next.load()
  expect(store.get(next)).toBe('first')

  const early = start()
  // The read is under way but not awaited. The write marks the cell as written before the stored
  // text arrives, so the read drops "first" instead of showing it.
  const loading = early.load()
  await store.set(early, 'second')
  await loading
  expect(store.get(early)).toBe('second')
})

test('a store that does not answer is not taken for an empty one', async () => {
  await kvStore.set('kept', '"first"')
  const cell = start()
  vi.spyOn(kvStore, 'get').mockRejectedValueOnce(new Error('busy'))
  // A write waits for the read before it stores anything, so the failed read rejects it and the
  // old text stays. The next write reads again and gets through.
  await expect(store.set(cell, 'second')).rejects.toThrow('busy')
  expect(await kvStore.get('kept')).toBe('"first"')
  await store.set(cell, 'third')
  expect(await kvStore.get('kept')).toBe('"third"')
})

test('what cannot be read counts as nothing', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // The text does not parse, so the cell warns and stays at its initial value; the load itself
  // still resolves.
  await kvStore.set('kept', '{"broken')
  const cell = start()
  await cell.load()
  expect(store.get(cell)).toBe('none')
})

test('a failed read is made again', async () => {
  await kvStore.set('kept', '"first"')
  const cell = start()
  vi.spyOn(kvStore, 'get').mockRejectedValueOnce(new Error('the storage is gone'))
  await expect(cell.load()).rejects.toThrow('the storage is gone')
  await cell.load()
  expect(store.get(cell)).toBe('first')
})
