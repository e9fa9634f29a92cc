/*
 * Tests the filling of a record from a catalogue's detail: whether origin, type and id allow it,
 * which fields the detail may add, and the write itself. The first two are tried on literals; the
 * last runs on a test database, whose record carries over from one step of the test to the next.
 */
import { expect, test } from 'vitest'
import { databaseWith, ME } from '@/db/test-database'
import type { CatalogueDetail, Work } from '@/types/search'
import { autoFillUserItemDetail, canAutoFillDetail, missingDetail } from './auto-fill'

const letterboxd = (tmdbId?: string): Work => ({
  type: 2,
  origin: 'letterboxd',
  did: 'dune',
  extra: { letterboxd: { tmdbId } },
})

// Among the false rows, '43a' is no whole number, wx-read isn't among the filling catalogues,
// douban doesn't fill type 3, and '000' and 'null' count as having no id.
test.each<[boolean, Work]>([
  [true, { type: 5, origin: 'bangumi', did: 12345 }],
  [true, letterboxd('438631')],
  [false, letterboxd('43a')],
  [false, letterboxd()],
  [false, { type: 1, origin: 'wx-read', did: 7 }],
  [false, { type: 3, origin: 'douban', did: 7 }],
  [false, { type: 2, origin: 'douban', did: '000' }],
  [false, { type: 2, origin: 'douban', did: 'null' }],
  [false, { type: 2, origin: ME, did: 7 }],
  // Somebody whose id reads like a catalogue.
  [false, { type: 2, origin: 'tmdb', owner: 'tmdb', did: 7 }],
])('can a catalogue fill it (%s): %j', (can, item) => {
  expect(canAutoFillDetail(item, ME)).toBe(can)
})

const DETAIL: CatalogueDetail = {
  desc: 'About sand',
  authors: ['Frank Herbert'],
  publisher: 'Chilton',
  pubDate: '1965年8月',
  pages: '412页',
  pic: 'https://img1.doubanio.com/s1.jpg',
  isbn: '9780441172719',
}

test('a detail fills what is empty and leaves what the user has', () => {
  const record: Work = {
    type: 1,
    origin: 'douban',
    author: ['Herbert'],
    desc: '正在接入中...',
    customImage: 'mine.jpg',
    extra: { pages: 320, genre: ['SF'], pubdateEdited: true },
  }
  // The placeholder desc counts as empty. The date, cover and page count stay out because of
  // pubdateEdited, customImage and the old pages of 320. The new extra replaces the old one whole,
  // so it must repeat what the record had.
  expect(missingDetail(record, DETAIL)).toEqual({
    patch: {
      desc: 'About sand',
      publisher: 'Chilton',
      extra: { pages: 320, genre: ['SF'], pubdateEdited: true, isbn: '9780441172719' },
    },
    updatedFields: ['desc', 'publisher', 'extra.isbn'],
    updatedCount: 3,
  })
  // For a film the actors become the author, and the directors, joined with a slash, the
  // publisher.
  const empty = missingDetail({ type: 2, extra: {} }, { actor: ['A'], director: ['B', 'C'] })
  expect(empty.patch).toEqual({ author: ['A'], publisher: 'B / C' })
})

test('an old record gets its fields and its origin in one write', async () => {
  const row = { id: 'a', did: '1234567', type: 1 as const, image: 's1234.jpg' }
  const database = await databaseWith([{ ...row, author: ['Herbert'], pubdate: '1965' }])
  const found = await database.get('user_items').find('a')
  const fill = (detail: CatalogueDetail) =>
    autoFillUserItemDetail(database, found.toPureData(), detail, ME)

  // The author is kept, so nothing counts as filled, yet the origin is written: updatedFields
  // doesn't name it.
  expect(await fill({ authors: ['F. Herbert'] })).toEqual({ updatedCount: 0, updatedFields: [] })
  const named = await database.get('user_items').find('a')
  expect(named).toMatchObject({ origin: 'douban', author: ['Herbert'] })

  expect((await fill(DETAIL)).updatedFields).toEqual([
    'desc',
    'publisher',
    'extra.page',
    'extra.isbn',
  ])
  const filled = await database.get('user_items').find('a')
  expect(filled).toMatchObject({ publisher: 'Chilton', extra: { page: 412 }, pubdate: '1965' })

  // Another did makes the stored record a different work from the one passed in, so the plan
  // throws before anything is filled.
  await database.write((writer) => writer.update('user_items', 'a', { did: '7654321' }))
  await expect(fill(DETAIL)).rejects.toThrow('Detail source changed')
})
