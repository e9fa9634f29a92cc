/*
 * Runs applyDoubanEntries() against a test database and checks what it creates, completes and
 * leaves alone. interest() builds a mark and maps it to an entry; bring() applies entries within
 * one write and returns the counts as a string. The tests then read the rows back or bring the
 * same marks again, often with sendAll() in between, so that unsent() shows only what came after
 * it.
 */
import { beforeEach, expect, it } from 'vitest'
import type { Database } from '@/db/database'
import { storeAnswer } from '@/db/sync/store-answer'
import { addItems, databaseWith, ME, sendAll, unsent } from '@/db/test-database'
import type { NewRow } from '@/db/writer'
import { KnownWorks } from '../known-works'
import { ImportRows } from '../rows'
import { applyDoubanEntries, doubanFeedId, doubanItemId } from './apply'
import { mapInterestToEntry } from './entries'

/**
 * The order of these keys is the order of the numbers that bring() returns: "2 0 0 1" means two
 * works added, none updated, none skipped and one note added.
 */
const counters = () => ({ added: 0, updated: 0, skipped: 0, feedsAdded: 0 })

/**
 * Fields in "more" replace the defaults whole: a subject given there loses the default title,
 * author and pages.
 */
const interest = (id: string, more: object = {}) =>
  mapInterestToEntry(
    {
      status: 'done',
      create_time: '2024-05-01 20:15:00',
      comment: ' 好看\r\n\n <b> & "c" ',
      rating: { value: 4, max: 5 },
      subject: {
        id,
        title: `Book ${id}`,
        author: ['A'],
        press: ['P', 'Q'],
        pubdate: ['2020-1'],
        pages: ['320页', '1'],
        pic: { large: 'https://img.example/s/s12345.jpg' },
      },
      ...more,
    },
    'book',
  )

let database: Database
beforeEach(async () => {
  database = await databaseWith()
})

/**
 * A test can pass its own KnownWorks to keep what it knows over several calls; otherwise each call
 * starts with a new one.
 */
async function bring(
  entries: (ReturnType<typeof interest> | null)[],
  { restores = false, skipComments = false, known = new KnownWorks(database, 'douban') } = {},
) {
  const counts = counters()
  const list = entries.filter((entry) => entry !== null)
  await database.write(async (writer) => {
    const rows = new ImportRows(writer, ME, restores)
    // The counts are filled in place, which is why the same object is read after the write.
    await applyDoubanEntries(rows, known, list, counts, { skipComments })
    await rows.flush()
  })
  return Object.values(counts).join(' ')
}

it('makes works and notes once; the same marks again leave nothing to send', async () => {
  expect(await bring([interest('1'), interest('2', { status: 'mark', comment: ' \n ' })])).toBe(
    '2 0 0 1',
  )
  const item = await database.get('user_items').find(doubanItemId('1', ME))
  // The mark's 20:15 is read as UTC+8 and stored as 12:15 UTC. Of two publishers the first counts,
  // of the picture's address only the file name stays, and 4 of 5 stars become 40.
  expect(item.toPureData()).toMatchObject({
    did: '1',
    origin: 'douban',
    title: 'Book 1',
    author: ['A'],
    publisher: 'P',
    image: 's12345.jpg',
    thumb: 40,
    stime: '2024-05-01T12:15:00.000Z',
    timeInfo: [{ stime: '2024-05-01T12:15:00.000Z', etime: '2024-05-01T12:15:00.000Z' }],
  })
  const note = await database.get('feeds').find(doubanFeedId('1', ME))
  // The blank line goes and each other line becomes a paragraph, escaped in contentJSON but not in
  // content. Type 1 is the note that only its owner reads.
  expect([note.userItemId, note.content, note.contentJSON, note.feedType]).toEqual([
    item.id,
    '好看\n<b> & "c"',
    '<p>好看</p><p>&lt;b&gt; &amp; &quot;c&quot;</p>',
    1,
  ])
  await sendAll(database)
  // The second mark now has a comment, so a note is added although both works count as skipped.
  expect(await bring([interest('1'), interest('2', { status: 'mark' })])).toBe('0 0 2 1')
  await sendAll(database)
  expect(await bring([interest('1'), interest('2', { status: 'mark' })])).toBe('0 0 2 0')
  expect(await unsent(database)).toEqual([])
})

it('completes a work that is there without touching what the user has set', async () => {
  await addItems(database, [
    {
      did: '1',
      origin: 'douban',
      title: 'Mine',
      thumb: 20,
      extra: { pubdateEdited: true },
      time_info: [{ stime: '2024-01-01T00:00:00.000Z', etime: '' }, { stime: 'x' }],
      stime: Date.parse('2024-01-01'),
    },
  ])
  // Only gaps are filled: the publisher comes in, while the title, the rating and the date marked
  // as edited stay. The open round from January ends with the mark in May, and no third round
  // appears.
  expect(await bring([interest('1')])).toBe('0 1 0 1')
  const item = await database.get('user_items').find('item0')
  expect(item.toPureData()).toMatchObject({
    title: 'Mine',
    thumb: 20,
    pubdate: '',
    publisher: 'P',
    stime: '2024-01-01T00:00:00.000Z',
    etime: '2024-05-01T12:15:00.000Z',
  })
  expect(item.timeInfo).toHaveLength(2)
})

it('leaves out what the user has deleted, until everything is asked for', async () => {
  await bring([interest('1'), interest('2')])
  const remove = (table: 'feeds' | 'user_items', id: string) =>
    database.write((writer) => writer.markDeleted(table, [id]))
  await remove('feeds', doubanFeedId('1', ME))
  await remove('feeds', doubanFeedId('2', ME))
  await remove('user_items', doubanItemId('2', ME))
  const again = [interest('1'), interest('2')]
  // The first work has lost only its note, the second its note and itself; neither comes back,
  // also after the deletions have been sent.
  expect(await bring(again)).toBe('0 0 2 0')
  await sendAll(database)
  expect(await bring(again)).toBe('0 0 2 0')
  // Restoring without comments brings back the second work alone. The next call finds both works
  // there and adds just their two notes.
  expect(await bring(again, { restores: true, skipComments: true })).toBe('1 0 1 0')
  expect(await bring(again, { restores: true })).toBe('0 0 2 2')
})

it('knows the oldest records, which name no service, also once they are deleted', async () => {
  const old = { did: '12345', origin: '', type: 1 as const, title: 'Mine', image: 's1.jpg' }
  await addItems(database, [{ ...old, id: 'old' }])
  // The empty origin does not hide the record: the same did is enough to update it rather than add
  // a second one.
  expect(await bring([interest('12345')])).toBe('0 1 0 1')
  await database.write((writer) => writer.markDeleted('user_items', ['old']))
  expect(await bring([interest('12345')])).toBe('0 0 1 0')
})

it('knows a work that a sync has brought just now', async () => {
  const known = new KnownWorks(database, 'douban')
  await bring([interest('1')], { known })
  const book = { type: 1 as const, origin: 'goodreads', author: ['A'] }
  // Added after "known" was first used, and under another service's ids, so only a fresh look at
  // title and author can find them.
  for (const n of [2, 3]) {
    await addItems(database, [{ ...book, id: `${n}`, did: `g${n}`, title: `Book ${n}` }])
  }
  expect(await bring([interest('2'), interest('3')], { known })).toBe('0 2 0 2')
})

it('leaves out a work that is too large, with its note, and writes the others', async () => {
  const large = interest('1', { subject: { id: '1', title: 'x'.repeat(9_000_000) } })
  // The large work counts as skipped. Its note has to stay out as well, or the last number would
  // be 2.
  expect(await bring([large, interest('2')])).toBe('1 0 1 1')
})

it('keeps the dates of an older record, which has no rounds', async () => {
  const read = Date.parse('2015-03-01T00:00:00.000Z')
  await addItems(database, [
    { id: 'old', did: '1', origin: 'douban', stime: read, etime: read, time_info: [] },
  ])
  await bring([interest('1')])
  // With no rounds to go by, the record's own end of 2015 must win over the mark of 2024.
  expect((await database.get('user_items').find('old')).toPureData().etime).toMatch(/^2015-03-01/)
})

it('does not finish what the user has begun anew after the mark', async () => {
  const [read, anew] = [{ stime: '2024-05-01T12:15:00.000Z' }, '2024-05-01T13:00:00.000Z']
  const done = { ...read, etime: read.stime }
  // The newest round stands first. The mark is from 12:15 on 1 May 2024; the open rounds began in
  // 2025, 45 minutes after the mark, and at no known time. None of them may be closed by it.
  await addItems(database, [
    { did: '1', origin: 'douban', time_info: [{ stime: '2025-01-01T00:00:00.000Z', etime: '' }] },
    { did: '2', origin: 'douban', time_info: [{ stime: anew, etime: null }, done] },
    { did: '3', origin: 'douban', time_info: [{ stime: '', etime: '' }, done] },
  ])
  await bring([interest('1'), interest('2'), interest('3')])
  const items = await database.get('user_items').query().fetch()
  expect(items.map(({ timeInfo }) => Boolean(timeInfo[0]?.etime))).toEqual([false, false, false])
})

const END = '2024-09-01T04:00:00.000Z'
/**
 * The second case differs from the first in this id alone, so the id decides whether a work counts
 * as imported.
 */
const IMPORTED = `${'0'.repeat(12)}5${'0'.repeat(11)}`

// The last column lists the months in which the rounds end, newest first. The mark of May lies
// before the end in September, so it adds an earlier round only to the imported work; in the third
// case it closes the round begun in April.
it.each<[string, Partial<NewRow<'user_items'>>, string]>([
  ['was added by hand keeps its date', {}, '2024-09'],
  ['another service has brought gets the reading before', { id: IMPORTED }, '2024-09 2024-05'],
  ['is not through yet is', { time_info: [{ stime: '2024-04-01T04:00:00.000Z' }] }, '2024-05'],
])('a work that %s', async (_, more, ends) => {
  const book = { id: 'mine', type: 1 as const, did: '9', origin: 'goodreads', title: 'Book 1' }
  const time_info = [{ stime: END, etime: END }]
  await addItems(database, [{ ...book, author: ['A'], thumb: 20, time_info, ...more }])
  expect(await bring([interest('1')])).toBe('0 1 0 1')
  const [item, ...others] = await database.get('user_items').query().fetch()
  // The work was found by title and author despite its other did and origin, so no second row may
  // appear.
  expect(others).toEqual([])
  expect(item).toMatchObject({ did: '9', origin: 'goodreads', thumb: 20 })
  // The doubanId is kept beside the work's own did, and the page count comes from the first entry,
  // "320页". Bringing the mark again then changes nothing.
  expect(item?.extra).toEqual({ doubanId: '1', page: 320 })
  expect(item?.timeInfo.map(({ etime }) => etime?.slice(0, 7)).join(' ')).toBe(ends)
  await sendAll(database)
  expect(await bring([interest('1')])).toBe('0 0 1 0')
  expect(await unsent(database)).toEqual([])
})

it('leaves out a work that the user had added by hand and deleted, here or elsewhere', async () => {
  await addItems(database, [
    { id: 'here', did: '1', origin: 'douban' },
    { id: 'there', did: '2', origin: 'douban' },
    { id: 'other', did: '3', origin: 'wx-read' },
  ])
  await database.write(async (writer) => {
    await writer.markDeleted('user_items', ['here', 'other'])
    const deleted = { user_items: ['there'] }
    // Stands for a deletion that reaches this device through a sync, whereas the other two are
    // deleted here.
    await storeAnswer(writer, ME, { rows: {}, deleted, time: 0, more: false }, { lost: false })
  })
  await sendAll(database)
  const again = [interest('1'), interest('2'), interest('3')]
  // Work 3 is added because the deleted record with that did belongs to another service. With
  // restores, works 1 and 2 return with their notes, and 3 is skipped as already there.
  expect(await bring(again)).toBe('1 0 2 1')
  expect(await bring(again, { restores: true })).toBe('2 0 1 2')
})
