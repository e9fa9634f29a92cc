/*
 * Checks that rows which devices import on their own come out as one after syncing, and that a
 * deletion and a later return of the same row reach the other devices. The tests run devices
 * against a test server, and nothing passes between devices until each has called sync, so the
 * order of those calls is part of every case. Some tests write a single row under a fixed id;
 * others run a whole import of two films. Two tests wrap the sending function to change rows in
 * the middle of a push.
 */
import { expect, test, vi } from 'vitest'
import { deletedAmong, insertImported } from '@/db/imported-rows'
import { applyDoubanEntries } from '@/importers/douban/apply'
import { mapInterestToEntry } from '@/importers/douban/entries'
import { KnownWorks } from '@/importers/known-works'
import { ImportRows } from '@/importers/rows'
import { nameId, uuid } from '@/utils/id'
import { type Account, startSyncServer, TestDevice } from './test-devices.js'

/**
 * The id depends on nothing but the account, so two devices of one account write the same row
 * without having met, as two imports of one work would.
 */
const idIn = (account: Account): string =>
  nameId('3f0c1b1e-7b9a-4d4e-9c52-2f8f6f6a1c11', `${account.uid}:dune`)

const bring = (device: TestDevice, title: string): Promise<void> =>
  device.database.write((writer) =>
    insertImported(writer, 'user_items', device.account.uid, [
      { id: idIn(device.account), owner: device.account.uid, title },
    ]),
  )
const remove = (device: TestDevice): Promise<void> =>
  device.database.write((writer) => writer.markDeleted('user_items', [idIn(device.account)]))
/**
 * Asks about a fresh uuid as well, which nobody deleted: an answer that merely gave back its
 * question would fail the tests.
 */
const remembered = (device: TestDevice): Promise<string[]> =>
  device.database.write((writer) =>
    deletedAmong(writer, device.account.uid, [idIn(device.account), uuid()]),
  )
const titles = async (device: TestDevice): Promise<string[]> =>
  (await device.rows('user_items')).map(({ title }) => title)

test.each(['before the server knows', 'while it is being told', 'although its answer got lost'])(
  'a deleted import that comes back %s stays, on every device',
  async (moment) => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    const { send, enter } = await startSyncServer()
    const account = await enter('lin@example.com')
    // Runs after the server has answered a push and before the phone gets that answer. Tests put
    // their change here to hit exactly that gap.
    let onPush = async (): Promise<void> => {}
    const phone = await new TestDevice(async (path, body, token) => {
      const answer = await send(path, body, token)
      if (path === 'push') await onPush()
      return answer as never
    }, account).start()
    const other = await new TestDevice(send, account).start()
    await bring(phone, 'Dune')
    await phone.sync()
    await other.sync()

    await remove(phone)
    expect(await remembered(phone)).toEqual([idIn(account)])
    if (moment !== 'before the server knows') {
      onPush = async () => {
        // Disarms itself first, or the next push would bring the row once more and, in the last
        // case, fail again.
        onPush = async () => {}
        await bring(phone, 'Dune again')
        // The server has taken the deletion by now, but the phone sees a failed push and cannot
        // know that.
        if (moment === 'although its answer got lost') throw new Error('offline')
      }
      await phone.sync()
    } else await bring(phone, 'Dune again')
    await phone.sync()
    await phone.sync()
    await other.sync()
    // The new title shows that the second import won, and not that the deletion was merely undone.
    expect([await titles(phone), await titles(other)]).toEqual([['Dune again'], ['Dune again']])
    expect([await phone.hasUnsentRows(), await remembered(phone), await remembered(other)]).toEqual(
      [false, [], []],
    )
  },
)

test('a new phone learns what was deleted, until that is there again', async () => {
  const { send, enter } = await startSyncServer()
  const account = await enter('lin@example.com')
  const old = await new TestDevice(send, account).start()
  await bring(old, 'Dune')
  await old.sync()
  await remove(old)
  await old.sync()
  const phone = await new TestDevice(send, account).start()
  await phone.sync()
  // This phone never held the row, yet it has to know of the deletion, so that an import on it can
  // tell a deleted work from a new one.
  expect([await titles(phone), await remembered(phone)]).toEqual([[], [idIn(account)]])
  await bring(phone, 'Dune')
  await phone.sync()
  await old.sync()
  expect([await titles(old), await remembered(old)]).toEqual([['Dune'], []])
})

/**
 * With `restores` false, an import leaves alone what was deleted; by default it brings it back.
 */
const importMarks = (device: TestDevice, restores = true): Promise<void> =>
  device.database.write(async (writer, database) => {
    const rows = new ImportRows(writer, device.account.uid, restores)
    const entries = ['1', '2'].flatMap(
      (id) =>
        mapInterestToEntry(
          {
            status: 'done',
            create_time: '2024-05-01 20:15:00',
            comment: 'well',
            rating: { value: 4 },
            subject: { id, title: `Film ${id}`, year: '2001', actors: [{ name: 'A' }] },
          },
          'movie',
        ) ?? [],
    )
    const counters = { added: 0, updated: 0, skipped: 0, feedsAdded: 0 }
    const known = new KnownWorks(database, 'douban')
    await applyDoubanEntries(rows, known, entries, counters)
    await rows.flush()
  })

test('two phones and two accounts that import the same have it once each', async () => {
  const { send, enter } = await startSyncServer()
  const account = await enter('lin@example.com')
  const other = await enter('wang@example.com')
  const one = await new TestDevice(send, account).start()
  const two = await new TestDevice(send, account).start()
  // Both import before either has synced, so neither can copy from the other: equal rows must come
  // from equal input.
  await importMarks(one)
  await importMarks(two)
  // The first device syncs again at the end to fetch what the second has sent after it.
  for (const device of [one, two, one]) await device.sync()
  expect(await titles(two)).toHaveLength(2)
  for (const table of ['user_items', 'feeds'] as const) {
    expect(await two.rows(table)).toEqual(await one.rows(table))
  }
  // Admits a list of exactly one flat object: a second viewing, as in `[{…},{…}]`, would bring
  // another brace and fail.
  await two.rows('user_items').then(([film]) => expect(film?.time_info).toMatch(/^\[\{[^{]*\}\]$/))

  // Importing the same again changes nothing, so there is nothing to send.
  await importMarks(one)
  expect(await one.hasUnsentRows()).toBe(false)
  // The same films under another account are rows of its own: two titles are seen, neither none
  // nor four.
  await one.signIn(other)
  await importMarks(one)
  await one.sync()
  expect([(await titles(one)).length, await one.hasUnsentRows()]).toEqual([2, false])
})

test('a new phone learns what was deleted under the numbers of other services', async () => {
  const { send, enter } = await startSyncServer()
  const account = await enter('lin@example.com')
  const old = await new TestDevice(send, account).start()
  // Both stand for the films that importMarks brings: the first by its own number 1, the second by
  // the number 2 kept in `extra`. Their ids are random, so an import can match them by these
  // numbers alone.
  const works = [
    { did: '1', origin: 'douban' },
    { did: 'x', origin: 'letterboxd', extra: { doubanId: '2' } },
  ].map((work) => ({ ...work, id: uuid(), owner: account.uid }))
  await old.database.write((writer) => writer.insert('user_items', works))
  await old.sync()
  await old.database.write((writer) =>
    writer.markDeleted(
      'user_items',
      works.map(({ id }) => id),
    ),
  )
  await old.sync()
  const phone = await new TestDevice(send, account).start()
  await phone.sync()
  // Neither film may return, although this phone has never had either of them.
  await importMarks(phone, false)
  expect([await titles(phone), await old.hasUnsentRows()]).toEqual([[], false])
  await importMarks(phone)
  expect(await titles(phone)).toHaveLength(2)
})

test('a row that goes and comes back while its former state is being sent is sent again', async () => {
  const { send, enter } = await startSyncServer()
  const account = await enter('lin@example.com')
  let onPush = async (): Promise<void> => {}
  const phone = await new TestDevice(async (path, body, token) => {
    const answer = await send(path, body, token)
    if (path === 'push') await onPush()
    return answer as never
  }, account).start()
  const other = await new TestDevice(send, account).start()
  await bring(phone, 'Dune')
  // The server already holds 'Dune' when the row is deleted and made again. If the phone took the
  // answer as meant for the new row, 'Dune again' would never be sent.
  onPush = async () => {
    onPush = async () => {}
    await remove(phone)
    await bring(phone, 'Dune again')
  }
  await phone.sync()
  // The first sync carries the former state, this one the row that replaced it.
  await phone.sync()
  await other.sync()
  const rows = await phone.rows('user_items')
  expect(rows).toMatchObject([{ title: 'Dune again' }])
  // The day of its adding is the new one, too.
  expect(await other.rows('user_items')).toEqual(rows)
})
