import { beforeEach, expect, it, vi } from 'vitest'
import type { Database } from '@/db/database'
import { addItems, databaseWith, ME, sendAll, unsent } from '@/db/test-database'
import { importSettingAtom } from '@/state/import-settings'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { runDueImports } from '../automatic'
import { runAutoWereadSync, startWereadReset, startWereadSync } from './engine'
import { weread } from './state'

interface Book {
  id: string
  author?: string
  /** When it was last open, in seconds. */
  read: number
  progress: number
  highlights: string[]
  /** The places of the highlights that they are about; none for the whole book. */
  thoughts: { text: string; on?: number }[]
}

/** What WeRead holds, and what it was asked. */
const site = vi.hoisted(() => ({
  books: [] as Book[],
  lists: {} as Record<string, string[]>,
  asked: [] as string[],
  refuse: undefined as ((name: string, bookId: string) => unknown) | undefined,
}))

const answerTo = (name: string, bookId: string, page: number): object => {
  const bookOf = ({ id, read, author }: Book) => ({
    bookId: id,
    author,
    title: `Book ${id}`,
    category: '小说',
    cover: `https://cdn.weread.qq.com/${id}/s_1.jpg`,
    readUpdateTime: read,
  })
  if (name === '/shelf/sync') {
    const album = { albumInfo: { albumId: 5, name: 'Album', trackCount: 9 } }
    const archive = Object.entries(site.lists).map(([name, bookIds]) => ({ name, bookIds }))
    return { books: site.books.map(bookOf), albums: [album], archive }
  }
  if (name === '/user/notebooks') {
    const noted = site.books.map((book) => ({
      bookId: book.id,
      sort: book.highlights.length + book.thoughts.length,
      reviewCount: book.thoughts.length,
      noteCount: book.highlights.length,
    }))
    // It says for ever that there is more.
    return { books: noted, hasMore: true }
  }
  const book = site.books.find(({ id }) => id === bookId)
  if (!book) throw new Error(`no book ${bookId}`)
  if (name === '/book/info') return { ...bookOf(book), publishTime: '2020-05-01 00:00:00' }
  if (name === '/book/getprogress') {
    return { book: { progress: book.progress, updateTime: book.read } }
  }
  if (name === '/book/bookmarklist') {
    return {
      updated: book.highlights.map((markText, i) => ({
        bookmarkId: `${bookId}-${i}`,
        range: String(i),
        markText,
        createTime: 1_600_000_000,
      })),
    }
  }
  const reviews = book.thoughts.map(({ text, on }, i) => ({
    review: {
      reviewId: `${bookId}-${i}`,
      content: text,
      createTime: 1_600_000_000,
      ...(on === undefined ? { star: 80 } : { range: String(on) }),
    },
  }))
  return { reviews: reviews.slice(page, page + 2), hasMore: true, synckey: page + 2 }
}

vi.mock('@/platform/http', async (original) => ({
  ...(await original<object>()),
  httpRequest: async (_: string, { body, headers }: { body: string; headers: object }) => {
    const { api_name: name, bookId, bookid = bookId, synckey } = JSON.parse(body)
    site.asked.push([name, bookid].filter(Boolean).join(' '))
    const other = site.refuse?.(name, bookid)
    if (other) return { status: 200, json: async () => other }
    expect(headers).toMatchObject({ Authorization: 'Bearer key' })
    return { status: 200, json: async () => answerTo(name, bookid, synckey) }
  },
}))

let database: Database
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  database = await databaseWith()
  await store.set(userInfoAtom, { uid: ME })
  await store.set(importSettingAtom, {
    wereadApiKey: ' key ',
    wereadLastSyncAt: '',
    wereadSkipHighlights: false,
  })
  store.set(userConfigAtom, { syncedUid: ME, syncStatus: 0 })
  site.refuse = undefined
  site.asked = []
  site.books = [
    {
      id: '1',
      read: 1_700_000_000,
      progress: 40,
      highlights: ['<one>', 'two'],
      thoughts: [{ text: 'a thought', on: 0 }, { text: 'good' }, { text: 'b', on: 9 }],
    },
    { id: '2', read: 1_700_000_000, progress: 0, highlights: [], thoughts: [] },
  ]
  site.lists = { ' Later ': ['2', '77', '1'], '': ['1'] }
})

const items = () => database.get('user_items').query().fetch()

const bookOne = () => {
  const [book] = site.books
  if (!book) throw new Error('no books')
  return book
}

const notes = async (): Promise<string[]> =>
  (await database.get('feeds').query().fetch())
    .map(({ content }) => String(content).replaceAll('\n', '|'))
    .sort()

/** As a sync leaves the rows behind. */
it('finds a book that Douban has brought, and knows that it was read again since', async () => {
  const id = `${'0'.repeat(12)}5${'0'.repeat(11)}`
  const first = '2015-03-01T04:00:00.000Z'
  await addItems(database, [
    {
      ...{ id, type: 1, did: '9', origin: 'douban', title: 'Book 1', author: ['余华'] },
      time_info: [{ stime: first, etime: first }],
    },
  ])
  site.books = site.books.slice(0, 1).map((book) => ({ ...book, author: '余华 著', progress: 100 }))
  expect(await startWereadSync(database)).toMatchObject({ added: 1, updated: 1 })
  const item = await database.get('user_items').find(id)
  expect(item.timeInfo.map(({ etime }) => etime?.slice(0, 7))).toEqual(['2023-11', '2015-03'])
  expect([item.origin, item.extra.wereadId]).toEqual(['douban', '1'])

  await sendAll(database)
  expect(await startWereadSync(database)).toMatchObject({ added: 0, updated: 0 })
  expect(await unsent(database)).toEqual([])
})

const ALL = ['a thought|<one>', 'b', 'good', 'two']

it('brings books, albums, notes and lists, and then asks no more about what has not changed', async () => {
  expect(await startWereadSync(database)).toEqual({
    ...{ total: 3, added: 3, updated: 0, skipped: 0, failed: 0 },
    ...{ feedsAdded: 4, rankingsUpdated: 1 },
  })
  expect(await notes()).toEqual(ALL)
  const works = await items()
  const one = works.find(({ did }) => did === '1')
  expect(one?.plainFields()).toMatchObject({
    ...{ title: 'Book 1', thumb: 40, pubdate: '2020-05-01' },
    image: 'https://cdn.weread.qq.com/1/t9_1.jpg',
    timeInfo: [{ total: 100, unit: '%', etime: null, stepInfo: [{ step: 40 }] }],
  })
  const [list] = await database.get('user_labels').query().fetch()
  const ids = ['2', '1'].map((did) => ({ id: works.find((item) => item.did === did)?.id }))
  expect([list?.content, list?.items]).toEqual(['Later', ids])

  await sendAll(database)
  site.asked = []
  expect(await startWereadSync(database)).toMatchObject({ skipped: 3, rankingsUpdated: 0 })
  expect(site.asked).toEqual(['/shelf/sync', '/user/notebooks', '/user/notebooks'])
  expect(await unsent(database)).toEqual([])
})

it('brings only what is new, and puts a passage into the thought that was written on it later', async () => {
  await startWereadSync(database)
  Object.assign(bookOne(), { read: 1_700_090_000, progress: 100 })
  bookOne().thoughts.push({ text: 'later', on: 1 })
  site.asked = []
  expect(await startWereadSync(database)).toMatchObject({ updated: 1, skipped: 2, feedsAdded: 1 })
  expect(site.asked.filter((question) => question.endsWith(' 2'))).toEqual([])
  expect(await notes()).toEqual(['a thought|<one>', 'b', 'good', 'later|two'])
  const works = await items()
  expect(works.find(({ did }) => did === '1')?.timeInfo).toMatchObject([
    { etime: '2023-11-15T23:13:20.000Z', stepInfo: [{ step: 40 }, { step: 100 }] },
  ])
})

it('clears the imported notes and brings them back at once, also when another device has cleared them', async () => {
  await startWereadSync(database)
  const [one] = await items()
  await database.write((writer) =>
    writer.insert('feeds', [{ id: 'own', owner: ME, user_item_id: one?.id, content: 'my own' }]),
  )
  expect(await startWereadReset(database)).toEqual({ books: 1, feedsDeleted: 4, failed: 0 })
  expect([await notes(), weread.get().stage]).toEqual([['my own'], 'idle'])
  expect(await startWereadSync(database)).toMatchObject({ added: 0, feedsAdded: 4 })
  expect(await notes()).toEqual(['a thought|<one>', 'b', 'good', 'my own', 'two'])

  await startWereadReset(database)
  const { rememberDeletedElsewhere } = await import('@/db/imported-rows')
  await database.write(async (writer) => {
    const rows = await writer.all<{ id: string }>(`SELECT id FROM feeds WHERE _status = 'deleted'`)
    await rememberDeletedElsewhere(
      writer,
      ME,
      rows.map(({ id }) => id),
    )
  })
  await runAutoWereadSync(database)
  expect(await notes()).toHaveLength(5)
})

it('leaves what the user has deleted to the sync that they start themselves', async () => {
  await startWereadSync(database)
  const works = await items()
  const feeds = await database.get('feeds').query().fetch()
  const two = works.find(({ did }) => did === '2')?.id ?? ''
  const good = feeds.find(({ content }) => content === 'good')?.id ?? ''
  await database.write(async (writer) => {
    await writer.markDeleted('user_items', [two])
    await writer.markDeleted('feeds', [good])
  })
  await sendAll(database)
  site.asked = []
  bookOne().read += 1
  await runAutoWereadSync(database)
  expect(site.asked.filter((question) => question.endsWith(' 2'))).toEqual([])
  expect([(await items()).length, await notes()]).toEqual([2, ['a thought|<one>', 'b', 'two']])
  expect(await startWereadSync(database)).toMatchObject({ added: 1, feedsAdded: 1 })
  expect(await startWereadSync(database)).toMatchObject({ skipped: 3 })
})

it('comes by itself, once an hour also when it fails', async () => {
  await store.set(importSettingAtom, { wereadAutoSync: true, wereadAutoAttemptAt: '' })
  site.refuse = () => ({ errcode: -1 })
  runDueImports(database)
  await vi.waitFor(() => expect(weread.get().stage).toBe('failed'))
  site.refuse = undefined
  runDueImports(database)
  expect(weread.get().running).toBe(false)
  await store.set(importSettingAtom, { wereadAutoAttemptAt: '2020-01-01T00:00:00.000Z' })
  runDueImports(database)
  await vi.waitFor(() => expect(weread.get().stage).toBe('complete'))
  await store.set(importSettingAtom, { wereadAutoSync: false })
  expect(await items()).toHaveLength(3)
})

it('keeps what it had when a book fails, and asks again the next time', async () => {
  site.refuse = (name) => name === '/book/bookmarklist' && { errcode: -1, errmsg: 'busy' }
  expect(await startWereadSync(database)).toMatchObject({ added: 2, failed: 1 })
  site.refuse = undefined
  expect(await startWereadSync(database)).toMatchObject({ added: 1, skipped: 2, failed: 0 })
  expect(await notes()).toEqual(ALL)
})

it('goes past books of which it gets no lists, however many they are', async () => {
  site.books = Array.from({ length: 20 }, (_, i) => ({ ...bookOne(), id: String(i) }))
  site.refuse = (name, bookId) => name === '/book/bookmarklist' && Number(bookId) < 15 && {}
  expect(await startWereadSync(database)).toMatchObject({ added: 6, failed: 15 })
  site.refuse = undefined
  expect(await startWereadSync(database)).toMatchObject({ added: 15, failed: 0 })
})

it('ends when nobody answers any more, and then goes on where it was', async () => {
  site.books = Array.from({ length: 40 }, (_, i) => ({ ...bookOne(), id: String(i) }))
  site.refuse = (_, bookId) => {
    if (Number(bookId) >= 15) throw new TypeError('offline')
  }
  await expect(startWereadSync(database)).rejects.toThrow('WeRead request failed')
  const unanswered = site.asked.filter((question) => Number(question.split(' ')[1]) >= 15)
  expect(new Set(unanswered.map((question) => question.split(' ')[1])).size).toBeLessThan(13)
  expect((await items()).length).toBe(15)
  expect([weread.get().stage, store.get(importSettingAtom).wereadLastSyncAt]).toEqual([
    'failed',
    '',
  ])
  await expect(startWereadReset(database)).resolves.toMatchObject({ books: 15 })
  site.refuse = undefined
  expect(await startWereadSync(database)).toMatchObject({ added: 26, failed: 0 })
})

it('clears nothing when WeRead does not answer', async () => {
  await startWereadSync(database)
  site.refuse = () => ({ errcode: -2013 })
  await expect(startWereadReset(database)).rejects.toThrow()
  expect(await notes()).toEqual(ALL)
})

it('goes on with the book that the user has added, in their own count', async () => {
  const timeInfo = [{ stime: '2020-01-01T00:00:00.000Z', total: 300, unit: '页', stepInfo: [] }]
  await addItems(database, [
    { id: 'own', did: '1', origin: 'wx-read', title: 'Mine', thumb: 10, time_info: timeInfo },
  ])
  expect(await startWereadSync(database)).toMatchObject({ added: 2, updated: 1 })
  const own = await database.get('user_items').find('own')
  expect(own.plainFields()).toMatchObject({
    title: 'Mine',
    thumb: 10,
    timeInfo: [{ total: 300, unit: '页', stepInfo: [{ step: 120 }] }],
  })
})

it('leaves older dates without a round, and does not bring back what is deleted meanwhile', async () => {
  const [stime, etime] = [Date.UTC(2015, 1), Date.UTC(2015, 2)]
  await addItems(database, [
    { id: 'old', did: '1', origin: 'wx-read', stime, etime },
    { id: 'gone', did: '2', origin: 'wx-read' },
  ])
  site.refuse = (name) => {
    if (name !== '/book/info') return
    site.refuse = undefined
    void database.write((writer) => writer.markDeleted('user_items', ['gone']))
  }
  expect(await startWereadSync(database)).toMatchObject({ added: 1, updated: 1, skipped: 1 })
  const old = await database.get('user_items').find('old')
  expect([old.stime, old.etime].map(Number)).toEqual([stime, etime])
  await sendAll(database)
  await runAutoWereadSync(database)
  expect((await items()).map(({ did }) => did).sort()).toEqual(['1', 'album:5'])
  expect(await startWereadSync(database)).toMatchObject({ added: 1 })
})

it("keeps a list's new name and the works that the user has put into it", async () => {
  await startWereadSync(database)
  await addItems(database, [{ id: 'film', origin: 'douban' }])
  const [list] = await database.get('user_labels').query().fetch()
  const items = [{ id: 'film' }, ...(list?.items ?? [])]
  await database.write((writer) =>
    writer.update('user_labels', list?.id ?? '', { content: 'Mine', items }),
  )
  site.lists = { Later: ['1'] }
  expect(await startWereadSync(database)).toMatchObject({ rankingsUpdated: 1 })
  const lists = await database.get('user_labels').query().fetch()
  expect(lists.map(({ content, items }) => [content, items.length, items[1]?.id])).toEqual([
    ['Mine', 2, 'film'],
  ])
})

it.each([
  ['a wrong key', { errcode: -2013, errmsg: 'wrong' }, 'wrong'],
  ['an answer of another kind', [], 'WeRead has sent no shelf'],
])('fails with %s before anything is written', async (_, answer, message) => {
  site.refuse = () => answer
  await expect(startWereadSync(database)).rejects.toThrow(message)
  expect((await items()).length).toBe(0)
})
