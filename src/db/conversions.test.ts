/*
 * Checks the way of a work from import to row and back to a plain item. The first test covers the
 * cleaning of `extra`, the second a full round trip through the database, and the last one stored
 * values that do not fit their columns.
 */
import { expect, test } from 'vitest'
import { convertRecordToUserItem, convertUserItemToRecord } from './conversions'
import { normalizeUserItemExtra } from './item-extra'
import { databaseWith, ME } from './test-database'

// Numeric text becomes a number, and what is no number, such as '300页', is dropped. `pages` counts
// only where `page` is missing or empty. A nested `extra` is unfolded, with outer members winning:
// `isbn` stays 'out'. `deepLink` goes, except inside `weread`.
test.each([
  [
    { page: '320', duration: 45, episodes: ' 12 ' },
    { page: 320, duration: 45, episodes: 12 },
  ],
  [{ pages: 300 }, { page: 300 }],
  [{ page: '', pages: '300' }, { page: 300 }],
  [{ page: 1, pages: 2 }, { page: 1 }],
  [{ page: '300页', duration: null, episodes: '' }, {}],
  [{ deepLink: 'x', weread: { deepLink: 'y' } }, { weread: { deepLink: 'y' } }],
  [
    { extra: { isbn: 'in', page: 5, deepLink: 'z' }, isbn: 'out' },
    { isbn: 'out', page: 5 },
  ],
])('what is kept of a work beside the columns: %j', (given, expected) => {
  expect(normalizeUserItemExtra(given)).toEqual(expected)
})

test('an imported work becomes a row, and a row the plain item with its description', async () => {
  const database = await databaseWith()
  const row = convertUserItemToRecord({
    id: 'a',
    owner: ME,
    type: 1,
    origin: ME,
    thumb: 43.5,
    stime: '2024-05-01T00:00:00.000Z',
    etime: '',
    info: { title: '活着', author: ['余华'], weread: { noteCount: 3 }, episodes: '2' },
  })
  await database.write((writer) => writer.insert('user_items', [{ ...row, info: { desc: 'Old' } }]))
  const record = await database.get('user_items').find('a')
  const item = convertRecordToUserItem(record)
  // No `did` was given, so the id 'a' stands in for it. `origin` comes from the record itself,
  // whereas `toPureData` below shows 'local' for the same row.
  expect(item).toMatchObject({ origin: ME, did: 'a', status: 0, timeInfo: [], etime: '', shua: 0 })
  expect(item.createdAt).toBeInstanceOf(Date)
  // 'Old' comes from the row's `info`, which is laid over the columns and `extra` last.
  expect(item.info).toEqual({
    title: '活着',
    subtitle: '',
    author: ['余华'],
    publisher: '',
    translator: '',
    pubdate: '',
    thumb: 43.5,
    desc: 'Old',
    weread: { noteCount: 3 },
    episodes: 2,
  })
  expect(record.toPureData()).toMatchObject({ origin: 'local', stime: '2024-05-01T00:00:00.000Z' })
})

test('odd stored values read as nothing and never break a list', async () => {
  const database = await databaseWith([{ title: '' }])
  // Raw SQL stores these texts as they stand: a bare name for a list, a list for an object, broken
  // JSON. The `stime` lies beyond the 8.64e15 milliseconds a `Date` can hold, so it reads as
  // empty.
  await database.write((writer) =>
    writer.run(
      `UPDATE user_items SET author = '"余华"', extra = '[]', time_info = 'null', label_info = '{',
         tickets = '7', stime = 9000000000000000`,
      [],
    ),
  )
  const item = (await database.get('user_items').find('item0')).toPureData()
  expect(item).toMatchObject({
    title: '该记录已删除',
    author: ['余华'],
    extra: {},
    timeInfo: [],
    labelInfo: [],
    tickets: {},
    stime: '',
  })
})
