/*
 * Runs the functions for notes and tickets against a database that each test builds for itself,
 * and mostly checks the result by reading it back through the models. Two things live outside that
 * database and are set before each test: the sync status in `store`, on which writing notes
 * depends, and `console.warn`, silenced because `tryWrite` logs the failures that the tests bring
 * about on purpose.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import { convertRecordToTicket } from './conversions'
import {
  addUserItemFeed,
  deleteUserItemFeed,
  getFeedEntriesInRange,
  getFeedsGroupByMonth,
  updateUserItemFeed,
} from './notes'
import { databaseWith, ME } from './test-database'
import { insertTicket, toPureTickets } from './tickets'
import { setUserRecord } from './user-record'

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Set each time, because a test that stops while the status is -1 would otherwise have the notes
  // of later tests refused.
  store.set(userConfigAtom, { syncStatus: 0 })
})

const label = { id: 'l', label: '', content: 'L' }
const payload = {
  item: 'item0',
  content: 'Hello',
  contentJSON: '<p>Hello</p>',
  feedTime: 1000,
  feedType: 1 as const,
  labelInfo: [label],
}

test('a note is written, changed without losing the rest, and deleted', async () => {
  const database = await databaseWith([{}])
  const id = (await addUserItemFeed(database, payload)) ?? ''
  // These columns are not among those that `updateUserItemFeed` writes, so they can show below
  // that a change leaves them alone.
  await database.write((writer) => writer.update('feeds', id, { likes_count: 3, is_liked: 1 }))
  const change = { id, item: 'other', content: 'Bye', contentJSON: '<p>Bye</p>', labelInfo: [] }
  // Answers the `item` it was given, though the note stays with `item0`: neither `item` nor
  // `feedTime` is written by a change, so 5 does not replace 1000 either.
  expect(await updateUserItemFeed(database, { ...change, feedType: 0, feedTime: 5 })).toBe('other')
  const note = await database.get('feeds').find(id)
  expect(note.toPureData()).toMatchObject({
    id,
    type: 100,
    item: 'item0',
    content: 'Bye',
    contentJSON: '<p>Bye</p>',
    feedType: 0,
    labelInfo: [],
    likes_count: 3,
    isLiked: true,
    isRecommend: false,
    commentsList: [],
    feedTime: new Date(1000),
  })
  expect((await note.getUserItem()).id).toBe('item0')
  // The two calls run one after the other. The second no longer finds the row, which is marked as
  // deleted, and `tryWrite` turns that failure into false.
  expect([await deleteUserItemFeed(database, id), await deleteUserItemFeed(database, id)]).toEqual([
    true,
    false,
  ])
  expect(await updateUserItemFeed(database, { ...payload, id })).toBeNull()
  await database.write((writer) => writer.markDeleted('user_items', ['item0']))
  expect(await note.getUserItem()).toEqual({})
})

test('a change of a note leaves what it does not name, and labels that came or went since', async () => {
  const database = await databaseWith([{}])
  const labels = ['a', 'b', 'c'].map((id) => ({ id, label: '', content: id }))
  const [a, b, c] = labels
  const id = (await addUserItemFeed(database, { ...payload, labelInfo: [a, b] })) ?? ''
  const read = async () => (await database.get('feeds').find(id)).toPureData()

  // Content without `contentJSON` skips the merging of texts and is written as it is; the columns
  // of members left out stay.
  await updateUserItemFeed(database, { id, content: 'Bye' })
  expect(await read()).toMatchObject({ content: 'Bye', feedType: 1, contentJSON: '<p>Hello</p>' })
  // The user saw [b] and chose [b, c], while [a, b] is stored. So c is new, and a, which the user
  // never saw, counts as added since and stays: a, b, c.
  await updateUserItemFeed(database, { id, labelInfo: [b, c] }, [b])
  expect((await read()).labelInfo).toEqual(labels)
})

test('a paragraph that another device has added while a note was open stays', async () => {
  const database = await databaseWith([{}])
  const id = (await addUserItemFeed(database, payload)) ?? ''
  const opened = (await database.get('feeds').find(id)).toPureData()
  // Without `textBefore` the text is simply replaced, which stands in for the change from the
  // other device. `opened` was read before it and still has the single paragraph.
  await updateUserItemFeed(database, {
    id,
    content: 'a\nHello',
    contentJSON: '<p>a</p><p>Hello</p>',
  })
  const written = { id, content: 'Hello\nb', contentJSON: '<p>Hello</p><p>b</p>' }
  // Compared with `opened`, the store has gained `a` in front and the user `b` at the end; the
  // merge keeps both around `Hello`.
  await updateUserItemFeed(database, written, opened.labelInfo, opened)
  expect((await database.get('feeds').find(id)).toPureData()).toMatchObject({
    content: 'a\nHello\nb',
    contentJSON: '<p>a</p><p>Hello</p><p>b</p>',
  })
})

test('a note of an import takes the defaults; the oldest form of content stays an object', async () => {
  const database = await databaseWith([{}])
  const contentJSON = { blocks: [], entityMap: {} }
  const id = await addUserItemFeed(database, { item: 'item0', content: '', contentJSON })
  const note = await database.get('feeds').find(id ?? '')
  expect(note.toPureData()).toMatchObject({ feedType: 0, labelInfo: [], contentJSON })
  // No `feedTime` was given, so the column holds 0 and the getter gives the epoch.
  expect(note.feedTime.getTime()).toBe(0)
})

test('notes are refused after a failed sync and without a user', async () => {
  const database = await databaseWith([{}])
  const id = (await addUserItemFeed(database, payload)) ?? ''
  store.set(userConfigAtom, { syncStatus: -1 })
  expect(await addUserItemFeed(database, payload)).toBeNull()
  expect(await updateUserItemFeed(database, { ...payload, id })).toBeNull()
  // Deleting asks `canWriteToDatabase` with `makesRoom`, but a failed sync stops it all the same.
  expect(await deleteUserItemFeed(database, id)).toBe(false)
  store.set(userConfigAtom, { syncStatus: 0 })
  await setUserRecord(database, { uid: '', nickname: '', avatar: '' })
  expect(await addUserItemFeed(database, payload)).toBeNull()
  // The status allows writing again, so these refusals come from `ownerOf`, which fails without a
  // uid. In a change its result is not used; the call is there for that failure.
  expect(await updateUserItemFeed(database, { ...payload, id })).toBeNull()
  expect(await database.get('feeds').query().count()).toBe(1)
})

test('notes count by their own time, else by their creation; by month only by their own', async () => {
  // Takes months from 1 and gives local midnight, in line with `getFeedsGroupByMonth`, which cuts
  // years and months by the device's clock. Month 13 runs over into 1 January 2025.
  const at = (month: number, day: number) => new Date(2024, month - 1, day).getTime()
  const database = await databaseWith()
  const note = (id: string, feed_time: number, created_at: number, owner = ME) => ({
    id,
    feed_time,
    created_at,
    owner,
    user_item_id: `of ${id}`,
  })
  await database.write((writer) =>
    writer.insert('feeds', [
      note('timed', at(3, 1), at(5, 5)),
      note('last', at(3, 31), at(5, 5)),
      note('created', 0, at(3, 10)),
      note('elsewhere', at(4, 1), at(3, 10)),
      note('foreign', at(3, 5), at(3, 5), 'you'),
      note('next year', at(13, 1), at(3, 1)),
    ]),
  )
  // Both ends count, so `timed` and `last` are in. `created` has a `feed_time` of 0 and falls back
  // to 10 March; `elsewhere` has its own time in April, so its creation in March does not matter.
  const march = await getFeedEntriesInRange(database, at(3, 1), at(3, 31))
  // The query sets no order, so the entries are sorted before they are compared.
  expect(march.sort((a, b) => a.time - b.time)).toEqual([
    { time: at(3, 1), userItemId: 'of timed' },
    { time: at(3, 10), userItemId: 'of created' },
    { time: at(3, 31), userItemId: 'of last' },
  ])
  // March has `timed` and `last`, but not `created`, which has no time of its own. `next year`
  // lies exactly on the end of the year, which is excluded.
  expect(await getFeedsGroupByMonth(database, 2024)).toEqual([
    { month: '03', sum: 2 },
    { month: '04', sum: 1 },
  ])
  // A failure must not look like a year without notes.
  await database.close()
  await expect(getFeedsGroupByMonth(database, 2024)).rejects.toThrow()
})

test('a ticket is kept with its record and shown as a stub', async () => {
  const database = await databaseWith([{ title: 'Film' }])
  const ticketTime = { date: '2024-05-03', cinema: 'C', bgType: 'cover' as const, movieType: '2D' }
  const ticket = { id: 't', type: 2 as const, info: { row: '5', seat: '12' }, ticketTime }
  await insertTicket(database, { ...ticket, userItem: 'item0', detail: {} })
  await insertTicket(database, { ...ticket, id: 'u', userItem: 'gone', detail: {} })
  const models = await database.get('tickets').query().fetch()
  const [first, second] = await toPureTickets(database, models)
  // The second ticket names a record that does not exist; it keeps its place in the list and gets
  // an empty `item`.
  expect([first?.item.title, second?.item]).toEqual(['Film', {}])
  expect(await models[0]?.toPureData()).toEqual(first)
  expect(first && convertRecordToTicket(first)).toMatchObject({
    cinema: 'C',
    seat: { row: '5', seat: '12' },
    time: '2024-05-03',
    bgType: 'cover',
    movieType: { type: '2D' },
    scanImage: '',
  })

  await models[0]?.updateInfo(() => ({ detail: { scanImage: 'x' }, info: {} }))
  const changed = await database.get('tickets').find('t')
  expect([changed.detail, changed.info]).toEqual([{ scanImage: 'x' }, {}])
  await models[0]?.delete()
  // `updateInfo` looks the row up again inside its write, so an old model of a deleted ticket
  // fails there. Tickets don't go through `tryWrite`, and the error reaches the caller.
  await expect(models[0]?.updateInfo(() => ({ detail: {} }))).rejects.toThrow('no row')
  await database.close()
  await expect(models[1]?.delete()).rejects.toThrow('closed')
})
