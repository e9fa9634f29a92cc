import { expect, test } from 'vitest'
import type { SyncAnswer } from '@/types/sync'
import { nmSync, setSyncTransport, syncInTurn } from './sync'
import { databaseWith, ME } from './test-database'

test('whoever waits for a sync does not end that of the next user', async () => {
  const database = await databaseWith()
  const data: SyncAnswer = { time: 1, more: false, rows: {}, deleted: {} }
  const asked: string[] = []
  setSyncTransport({
    sync: ({ owner }, signal) => {
      asked.push(owner)
      return asked.length > 1
        ? Promise.resolve({ code: 200, data })
        : new Promise((_, reject) => {
            signal.addEventListener('abort', () => reject(new Error('given up')))
          })
    },
    push: async () => null,
  })
  const syncs = [nmSync(database, ME), syncInTurn(database, ME)]
  await expect.poll(() => asked).toEqual([ME])
  syncs.push(nmSync(database, 'next'))
  const results = await Promise.all(syncs)
  expect(results.map(({ success }) => success)).toEqual([false, false, true])
  expect(asked).toEqual([ME, 'next'])
})
