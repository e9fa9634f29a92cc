import { expect, test, vi } from 'vitest'
import type { SyncAnswer } from '@/types/sync'
import { databaseWith, ME } from '../test-database'
import { SyncRun, setSyncTransport } from './run'

test('an answer that is too large for its time comes at the next try; then patience is short again', async () => {
  const database = await databaseWith()
  vi.useFakeTimers()
  const data: SyncAnswer = { time: 1, more: false, rows: {}, deleted: {} }
  setSyncTransport({
    sync: (_, signal) =>
      new Promise((resolve, reject) => {
        setTimeout(() => resolve({ code: 200, data }), 90_000)
        signal.addEventListener('abort', () => reject(new Error('given up')))
      }),
    push: async () => null,
  })
  const pull = async () => {
    const answer = new SyncRun(database, ME).pull({ since: 0 }).catch(String)
    await vi.advanceTimersByTimeAsync(100_000)
    return answer
  }
  expect([await pull(), await pull(), await pull()]).toEqual([
    'Error: given up',
    data,
    'Error: given up',
  ])
  vi.useRealTimers()
})
