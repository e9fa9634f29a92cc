/*
 * Checks how a work becomes a record and how the settings of that record are read and changed
 * later. Newly built items go through addWork into a test database, and the stored result is
 * compared through `works` or readSettings; the last two tests look only at what newItemOf
 * returns. The database is built anew before each test with one list in it, so no test depends on
 * another.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { addWork } from '@/db/add-work'
import type { Database } from '@/db/database'
import { databaseWith, ME } from '@/db/test-database'
import { Writer } from '@/db/writer'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import type { DriveLink, LabelRef, UserItemTickets } from '@/types/record'
import { movieDateKey } from '@/works/film-dates'
import { readSettings, saveSettings } from './item-settings'
import { type ItemSettings, newItemOf, type WorkToAdd } from './new-item'

const FINISHED = new Date('2024-05-09T08:00:00.000Z')
/**
 * The plainest settings; tests spread it and replace only what they are about.
 */
const TODO: ItemSettings = {
  thumb: -1,
  channels: [],
  source: null,
  dates: { stime: null, etime: null },
}

/**
 * The values are chosen to show what gets changed: six actors of which five are kept, two
 * directors that are joined, and a year in `pubdate` beside a full `sourceDate`.
 */
const FILM: WorkToAdd = {
  id: 35267208,
  type: 2,
  title: '流浪地球2',
  image: 'https://img.example/a.jpg',
  author: [],
  origin: 'tmdb',
  pubdate: '2023',
  sourceDate: '2023-01-22',
  mediaType: 'movie',
  detail: { actor: ['1', '2', '3', '4', '5', '6'], director: ['郭帆', '某人'] },
}

const FILE: DriveLink = {
  driveId: 'd',
  fileId: 'f',
  name: 'film.mkv',
  size: 7,
  md5: 'A0',
  idPath: '/root',
  filePath: '/资源盘',
}

/**
 * This list is in the database before each test, while the label below is not inserted and is
 * known only through the record that carries it.
 */
const list: LabelRef = { id: 'list', label: '', content: '春节' }
const label: LabelRef = { id: 'label', label: '', content: '科幻' }
const NOTHING = { labels: [], lists: [] }

let database: Database

beforeEach(async () => {
  store.set(userConfigAtom, { syncStatus: 0 })
  database = await databaseWith()
  // The list already holds an item, so that the tests can tell adding to it from overwriting it.
  await database.write((writer) =>
    writer.insert('user_labels', [
      { ...list, owner: ME, options: { type: 'ranking' }, items: [{ id: 'older' }] },
    ]),
  )
})

/**
 * Plain data instead of model objects, so that whole records can be compared.
 */
const works = async () => {
  const found = await database.get('user_items').query().fetch()
  return found.map((item) => item.toPureData())
}

test('a film becomes a record with its credits, dates, rating, labels and lists', async () => {
  // 'none' stands among the channels to show that it is left out: the record is expected to hold
  // "qq,own".
  const item = newItemOf(FILM, {
    thumb: 40,
    channels: ['qq', 'none', 'own'],
    source: FILE,
    dates: { stime: FINISHED, etime: FINISHED },
  })
  // The last argument says where the add came from; its two ids are expected as `itemRef` and
  // `feedRef`.
  const { id } = await addWork(
    database,
    item,
    { labels: [label], lists: [list] },
    { itemId: 'from', feedId: 'note' },
  )
  const iso = FINISHED.toISOString()
  const [record] = await works()
  expect(record).toMatchObject({
    id,
    did: '35267208',
    type: 2,
    thumb: 40,
    author: ['1', '2', '3', '4', '5'],
    publisher: '郭帆 / 某人',
    pubdate: '2023-01-22',
    channel: 'qq,own',
    tickets: { mediaType: 'movie', ...FILE },
    timeInfo: [{ stime: iso, etime: iso }],
    labelInfo: [label],
    itemRef: 'from',
    feedRef: 'note',
  })
  // toMatchObject would let further keys pass, so the empty `extra` is checked with toEqual.
  expect(record?.extra).toEqual({})
  const { items } = await database.get('user_labels').find('list')
  // The new id is added behind the one that was there.
  expect(items).toEqual([{ id: 'older' }, { id }])
})

test('a work that has a record is not added again', async () => {
  const first = await addWork(database, newItemOf(FILM, TODO), NOTHING)
  // Another origin does not make it another work: the id of the first record comes back and
  // nothing is added.
  const again = await addWork(database, newItemOf({ ...FILM, origin: 'x' }, TODO), NOTHING)
  expect(again).toEqual({ id: first.id, existed: true })
  expect(await works()).toHaveLength(1)

  // The same id as a series is a work of its own, and so is a book with that id below. Film,
  // series and book make the three records at the end.
  const series = newItemOf({ ...FILM, mediaType: 'tv' }, TODO)
  expect(await addWork(database, series, NOTHING)).toMatchObject({ existed: false })
  expect(await addWork(database, series, NOTHING)).toMatchObject({ existed: true })
  const book = newItemOf({ id: FILM.id, type: 1, title: '数学', origin: 'wx-read' }, TODO)
  expect(await addWork(database, book, NOTHING)).toMatchObject({ existed: false })
  expect(await works()).toHaveLength(3)
})

test('an add of which a part fails leaves nothing', async () => {
  // Spying on the prototype reaches the writer that addWork gets from the database. Only the first
  // update is rejected.
  const failing = vi.spyOn(Writer.prototype, 'update').mockRejectedValueOnce(new Error('full'))
  const add = () => addWork(database, newItemOf(FILM, TODO), { labels: [label], lists: [list] })
  await expect(add()).rejects.toThrow('full')
  failing.mockRestore()
  // Neither a record nor a changed list may remain, so the add has to succeed or fail as a whole.
  expect(await works()).toEqual([])
  expect((await database.get('user_labels').find('list')).items).toEqual([{ id: 'older' }])
  // The same add now goes through, which shows that the failed one left nothing that would count
  // as an existing record.
  await add()
  expect(await works()).toHaveLength(1)
})

test('the settings of a record are read and changed', async () => {
  const other: LabelRef = { id: 'other', label: '', content: '科幻片' }
  // 'own' gets a channel row and can be read back by name. 'gone' has no row, so it is stored with
  // the record but absent from the settings that are read.
  await database.write((writer) =>
    writer.insert('user_labels', [
      { ...other, owner: ME, options: { type: 'ranking' } },
      { id: 'own', owner: ME, content: '我的硬盘', options: { type: 'channel' } },
    ]),
  )
  const item = newItemOf(FILM, { ...TODO, thumb: 30, channels: ['own', 'gone', 'qq'] })
  const { id } = await addWork(database, item, { labels: [label], lists: [list] })
  const stored = await readSettings(database, id)
  expect(stored).toEqual({
    thumb: 30,
    source: null,
    labels: [label],
    lists: [list],
    channels: [
      { value: 'qq', label: '腾讯视频' },
      { value: 'own', label: '我的硬盘' },
    ],
  })
  const changed = { thumb: 50, source: FILE, labels: [], lists: [other], channels: [] }
  // `stored` is the state as the form opened it; the differences between it and `changed` are what
  // is to be written.
  await saveSettings(database, id, changed, stored)
  expect(await readSettings(database, id)).toEqual(changed)
  // Moving the record to the other list also takes its id out of this one, and the older item
  // stays.
  expect((await database.get('user_labels').find('list')).items).toEqual([{ id: 'older' }])
  // `mediaType` is no part of the settings and must survive the save. A newly chosen file starts
  // with no play position.
  expect((await works())[0]?.tickets).toEqual({ mediaType: 'movie', ...FILE, play: null })
})

test('settings write only what was changed in the form that shows them', async () => {
  const [mine, theirs]: LabelRef[] = ['mine', 'theirs'].map((id) => ({
    id,
    label: '',
    content: id,
  }))
  const { id } = await addWork(
    database,
    newItemOf(FILM, { ...TODO, thumb: 30, channels: ['own', 'gone', 'qq'] }),
    { labels: [label], lists: [list] },
  )
  const opened = await readSettings(database, id)
  const item = await database.get('user_items').find(id)
  // Changes the record after the settings were read, as if it were edited elsewhere while the form
  // is open.
  await item.updateEditInfo({ thumb: 10, channel: 'own,gone,qq,bili', labelInfo: [label, theirs] })

  // Only the labels differ from `opened`. The rating therefore stays at 10 and not 30, `label`
  // gives way to `mine`, and the label added meanwhile is kept.
  await saveSettings(database, id, { ...opened, labels: [mine] }, opened)
  expect((await works())[0]).toMatchObject({
    thumb: 10,
    channel: 'own,gone,qq,bili',
    labelInfo: [mine, theirs],
  })
  // No row names 'own' or 'gone' in this test, so the form showed only 'qq'. Emptying the channels
  // removes just that one: "own,gone,qq,bili" becomes "own,gone,bili".
  await saveSettings(database, id, { ...opened, thumb: 50, channels: [] }, opened)
  expect((await works())[0]).toMatchObject({
    thumb: 50,
    channel: 'own,gone,bili',
    labelInfo: [mine, theirs],
  })
})

// The play position is kept as long as both `driveId` and `fileId` stay the same, so another
// folder does not matter. A different file or drive sets it to null, and choosing no file removes
// the file and the position.
test.each<[string, DriveLink | null, UserItemTickets]>([
  ['nothing else', FILE, { ...FILE, play: { driveId: 'd', fileId: 'f', cursor: '90' } }],
  ['no file', null, {}],
  ['another file', { ...FILE, fileId: 'g' }, { ...FILE, fileId: 'g', play: null }],
  ['the file on another drive', { ...FILE, driveId: 'e' }, { ...FILE, driveId: 'e', play: null }],
  [
    'the same file in another folder',
    { ...FILE, idPath: '/root/a' },
    { ...FILE, idPath: '/root/a', play: { driveId: 'd', fileId: 'f', cursor: '90' } },
  ],
])('a film that was played meanwhile, and then %s', async (_name, source, tickets) => {
  const { id } = await addWork(database, newItemOf(FILM, { ...TODO, source: FILE }), NOTHING)
  const opened = await readSettings(database, id)
  const item = await database.get('user_items').find(id)
  const play = { driveId: 'd', fileId: 'f', cursor: '90' }
  // Written after `opened` was read, so the save can keep the position only by looking at the
  // record as it is now.
  await item.update({ tickets: { ...item.tickets, play } })

  await saveSettings(database, id, { ...opened, thumb: 50, source }, opened)
  expect((await works())[0]?.tickets).toEqual({ mediaType: 'movie', ...tickets })
})

test('two adds at once make one record', async () => {
  const add = () => addWork(database, newItemOf(FILM, TODO), NOTHING)
  // allSettled, because the test leaves open how the second add ends; what counts is that one
  // record exists.
  await Promise.allSettled([add(), add()])
  expect(await works()).toHaveLength(1)
})

// Spaces and the unit are ignored and fractions cut off, so "320.7" gives 320. Zero and a text
// without a number give undefined.
test.each<[WorkToAdd['pages'], number | undefined]>([
  [' 320 页 ', 320],
  ['320.7', 320],
  [191, 191],
  ['0', undefined],
  ['若干页', undefined],
])('a detail of %s pages gives %s', (pages, page) => {
  const book: WorkToAdd = { id: 1, type: 1, detail: { pages } }
  expect(newItemOf(book, TODO).page).toBe(page)
  // A page count on the work itself wins over the one in its detail, whether or not the detail
  // yields a number.
  expect(newItemOf({ ...book, page: 7 }, TODO).page).toBe(7)
})

test('a film takes the release date that its own detail tells', () => {
  const film: WorkToAdd = { ...FILM, did: '1', origin: 'douban' }
  const regional = '2023-01-22(中国大陆)'
  // The key is made from this very film, after its `did` and origin were set, and so marks the
  // detail as belonging to it.
  const detail = { movieDateKey: movieDateKey(film), releaseDate: regional }
  // The plain date goes into `pubdate` without its region, while the full text is kept in
  // `regionalDates`.
  expect(newItemOf({ ...film, detail }, TODO)).toMatchObject({
    pubdate: '2023-01-22',
    regionalDates: regional,
  })
})
