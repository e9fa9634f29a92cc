/*
 * Checks that two phones importing the same reading data end up with equal rows, without doubled
 * steps, notes or lists. The HTTP module is mocked, and its answers come from one shared object
 * that the test changes between rounds to let the reading go on. Each import looks for works with
 * news, reads them, writes the updates and then the list, in that order.
 */
import { expect, test, vi } from 'vitest'
import { KnownWorks } from '@/importers/known-works'
import { ImportRows } from '@/importers/rows'
import { applyWereadUpdates, syncRankings, worksWithNews } from '@/importers/weread/apply'
import { worksOf } from '@/importers/weread/works'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { startSyncServer, TestDevice } from './test-devices.js'

const reading = { progress: 40, updateTime: 1_700_000_000 }

// Vitest lifts this call above the imports, so `reading` may be used inside the request, which
// runs later, but not while the module is being made.
vi.mock('@/platform/http', async (original) => ({
  ...(await original<object>()),
  httpRequest: async (_: string, { body }: { body: string }) => {
    const answers: Record<string, object> = {
      '/book/getprogress': { book: { ...reading } },
      '/review/list/mine': { reviews: [{ review: { reviewId: 'r', content: 'well', star: 80 } }] },
    }
    // Requests under any other name get an empty object instead of failing.
    return { status: 200, json: async () => answers[JSON.parse(body).api_name] ?? {} }
  },
}))

async function bring(device: TestDevice): Promise<void> {
  const books = ['1', '2'].map((bookId) => ({
    ...{ bookId, title: `Book ${bookId}`, category: 'A' },
    readUpdateTime: reading.updateTime,
  }))
  // Just book 1 is listed with a review, though the mock would answer with one for either book;
  // the test expects a single feed.
  const works = worksOf({ books }, [{ bookId: '1', sort: 1, reviewCount: 1, noteCount: 0 }])
  const known = new KnownWorks(device.database, 'wx-read')
  // Gives each step a write and rows of its own, flushed before the write ends.
  const within = <T>(work: (rows: ImportRows) => Promise<T>): Promise<T> =>
    device.database.write(async (writer) => {
      const rows = new ImportRows(writer, device.account.uid, true)
      const answer = await work(rows)
      await rows.flush()
      return answer
    })
  const due = await within((rows) => worksWithNews(rows, known, works))
  // The reading happens between two writes, so none stays open while answers are awaited.
  const updates = await Promise.all(
    due.map(async (one) => ({ ...(await one.work.read()), ...one })),
  )
  const counts = { total: 0, added: 0, updated: 0, skipped: 0, failed: 0, feedsAdded: 0 }
  await within((rows) =>
    applyWereadUpdates(
      rows,
      known,
      updates,
      { ...counts, rankingsUpdated: 0 },
      { skipHighlights: false, createdAt: () => 1 },
    ),
  )
  await within((rows) => syncRankings(rows, known, [{ name: 'Later', bookIds: ['2', '1'] }]))
}

test('two phones that import the same books have each step, note and list once', async () => {
  await store.set(importSettingAtom, { wereadApiKey: 'key' })
  const { send, enter } = await startSyncServer()
  const account = await enter('lin@example.com')
  const one = await new TestDevice(send, account).start()
  const two = await new TestDevice(send, account).start()
  for (const progress of [40, 60]) {
    // The time moves along with the progress, to 1,700,000,040 and then 1,700,000,060, so the
    // second round counts as news.
    Object.assign(reading, { progress, updateTime: 1_700_000_000 + progress })
    await bring(one)
    await bring(two)
    for (const device of [one, two, one, two]) await device.sync()
  }
  for (const table of ['user_items', 'feeds', 'user_labels'] as const) {
    expect(await two.rows(table)).toEqual(await one.rows(table))
  }
  const [book] = await one.rows('user_items')
  const [round, ...others] = JSON.parse(book?.time_info ?? '')
  // Four imports, two at 40 and two at 60, leave one round of reading with two steps.
  expect([round.stepInfo.map(({ step }: { step: number }) => step), others]).toEqual([[40, 60], []])
  const lists = await one.rows('user_labels')
  expect(lists.map(({ items }) => JSON.parse(items).length)).toEqual([2])
  expect(await one.rows('feeds')).toHaveLength(1)

  await bring(one)
  expect(await one.hasUnsentRows()).toBe(false)
})
