/*
 * Runs a checkpoint on the test database as it is, then feeds `checkpoint` made-up result rows to
 * see which it accepts and how its error reads.
 */
import { expect, test, vi } from 'vitest'
import { checkpoint } from './checkpoint'
import { databaseWith } from './test-database'

test.each([
  [[{ busy: 0, log: 3, checkpointed: 3 }], null],
  [[], 'checkpoint failed: empty result'],
  [[{ busy: 1, log: 3, checkpointed: 3 }], 'checkpoint failed: busy=1, log=3, checkpointed=3'],
  [[{ busy: 0, log: 3, checkpointed: 2 }], 'checkpoint failed: busy=0, log=3, checkpointed=2'],
])('a checkpoint must bring in everything: %j', async (rows, failure) => {
  const database = await databaseWith()
  await checkpoint(database)
  vi.spyOn(database, 'raw').mockResolvedValue(rows)
  // Success becomes null and failure its message, so one assertion serves both outcomes.
  const done = checkpoint(database).then(
    () => null,
    (error: Error) => error.message,
  )
  expect(await done).toBe(failure)
})
