/*
 * Checks how the tracking of a series is begun, changed and stopped in a test database, how a
 * missing total is filled in, and when a return to the app renews the chase cache. The fake clock
 * set up by the hooks further down holds for every test here, also for those above them.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { chaseCacheAtom } from '@/state/chase-cache'
import { store } from '@/state/store'
import { fillItemTotal, openItemChase, touchChaseIfCrossed, updateItemChase } from './chase'
import type { Database } from './database'
import { databaseWith } from './test-database'

const read = async (database: Database, id = 'item0') => {
  const item = await database.get('user_items').find(id)
  return item.toPureData()
}

const STARTED = '2026-05-01T10:00:00.000Z'

it('begins to track, counts the episodes and keeps when the work was begun', async () => {
  // The row has a start date but no rounds, so the round that tracking writes must take its
  // `stime` from that column.
  const database = await databaseWith([{ type: 2, stime: Date.parse(STARTED) }])
  await openItemChase(database, 'item0', { rules: { '2026-05-01': 2 } }, 12, '集')
  const begun = await read(database)
  expect(begun.extra.episodes).toBe(12)
  expect(begun.timeInfo).toMatchObject([
    { stime: STARTED, total: 12, unit: '集', infinity: false, chase: { rules: {} } },
  ])
  // Opening again finds the series tracked and returns before any write, so neither the total of
  // 20 nor the empty rules replace what is there.
  await openItemChase(database, 'item0', {}, 20, '集')
  expect(await read(database)).toEqual(begun)

  // Stopping takes only `chase` out of the round; its start and total stay.
  await updateItemChase(database, 'item0', () => null)
  const [round] = (await read(database)).timeInfo
  expect(round).toMatchObject({ stime: STARTED, total: 12 })
  expect(round).not.toHaveProperty('chase')
  // The callback gets null for a series that is not tracked and hands it back, so nothing is
  // begun.
  await updateItemChase(database, 'item0', (chase) => chase && { ...chase, time: '18:00' })
  expect((await read(database)).timeInfo[0]).toEqual(round)
  await expect(updateItemChase(database, 'none', () => ({}))).rejects.toThrow()
})

it('fills in a total only where there is none', async () => {
  const database = await databaseWith([{ type: 2 }, { type: 2, extra: { episodes: 8 } }])
  // A total of 0 is turned away before any write. Then item0 takes 24, while item1 keeps its own
  // 8.
  for (const id of ['item0', 'item1']) {
    await fillItemTotal(database, id, 0)
    await fillItemTotal(database, id, 24)
  }
  expect((await read(database)).extra.episodes).toBe(24)
  expect((await read(database, 'item1')).extra.episodes).toBe(8)
})

// Only `Date` is faked; timers that awaited work may need still run.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }))
afterEach(() => void vi.useRealTimers())

// From 17:00 to 20:05 a release at 18:00 is crossed and one at 21:00 is not. Without a release
// time it takes midnight: 24:00 becomes 0:00 of the next day.
it.each([
  ['17:00', '20:05', '18:00', true],
  ['17:00', '20:05', '21:00', false],
  ['17:00', '23:59', undefined, false],
  ['23:59', '24:00', undefined, true],
])('from %s to %s with the release time %s', async (left, back, time, renewed) => {
  const at = (text: string) => {
    const [hour, minute] = text.split(':').map(Number)
    return new Date(2026, 4, 15, hour, minute)
  }
  const database = await databaseWith([{ type: 2, time_info: [{ chase: { time } }] }])
  vi.setSystemTime(at(left))
  // Set while the clock stands at `left`, since the check compares the last recomputation with the
  // present time.
  const entries = { a: {} }
  store.set(chaseCacheAtom, entries)
  vi.setSystemTime(at(back))
  await touchChaseIfCrossed(database)
  // Renewal shows as a new object in the atom, so identity is compared, not content.
  expect(store.get(chaseCacheAtom) !== entries).toBe(renewed)
})
