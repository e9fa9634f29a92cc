import { beforeAll, expect, it } from 'vitest'
import { WEREAD_GATEWAY } from '@/constants/sites'
import { type Outside, startOutside } from '../server.js'
import { WEREAD_KEY } from '../sites/weread-gateway.js'

let outside: Outside

beforeAll(async () => {
  outside = await startOutside()
  return () => outside.stop()
})

interface Book {
  bookId: string
  cover: string
  sort: number
  readUpdateTime: number
  noteCount: number
}

interface Reply {
  errcode: number
  errmsg?: string
  books: Book[]
  albums: { albumInfo: { cover: string } }[]
  archive: { name: string; bookIds: string[] }[]
  reviews: { review: { reviewId: string; abstract?: string; range?: string; star: number } }[]
  updated: { markText: string; range: string }[]
  book: { progress: number }
  hasMore: boolean
  synckey: number
}

async function ask(api_name: string, params: object = {}, key = WEREAD_KEY): Promise<Reply> {
  const answer = await fetch(`${outside.address}/api/agent/gateway`, {
    method: 'POST',
    headers: { 'X-Outside-Host': new URL(WEREAD_GATEWAY).host, Authorization: `Bearer ${key}` },
    body: JSON.stringify({ api_name, ...params, skill_version: '1.0.4' }),
  })
  return answer.json()
}

async function notebooks(): Promise<{ books: Book[]; pages: number }> {
  const books: Book[] = []
  for (let pages = 1; ; pages++) {
    const reply = await ask('/user/notebooks', { count: 50, lastSort: books.at(-1)?.sort })
    books.push(...reply.books)
    if (!reply.hasMore) return { books, pages }
  }
}

it('turns a wrong key away in its own way', async () => {
  expect(await ask('/shelf/sync', {}, 'wrong')).toEqual({
    errcode: -2013,
    errmsg: expect.any(String),
  })
})

it('has a shelf with albums and lists, and notes of several pages, some in books that have left it', async () => {
  const shelf = await ask('/shelf/sync')
  const { books, pages } = await notebooks()
  expect(pages).toBe(2)
  const noted = new Set(books.map(({ bookId }) => bookId))
  expect(noted.size).toBe(books.length)
  const shelved = new Set(shelf.books.map(({ bookId }) => bookId))
  expect([...noted].filter((id) => !shelved.has(id)).length).toBeGreaterThan(1)
  expect([...shelved].filter((id) => !noted.has(id)).length).toBeGreaterThan(1)
  expect(shelf.archive.filter(({ bookIds }) => bookIds.length > 2)).toHaveLength(3)

  const covers = [...shelf.books, ...shelf.albums.map(({ albumInfo }) => albumInfo)]
  for (const { cover } of covers) {
    const { host, pathname } = new URL(cover)
    const answer = await fetch(outside.address + pathname, { headers: { 'X-Outside-Host': host } })
    expect(`${cover} ${answer.headers.get('content-type')}`).toBe(`${cover} image/svg+xml`)
  }
})

it('has thoughts on highlights, and those on one book come in pages', async () => {
  const { books } = await notebooks()
  let about = 0
  let rated = 0
  for (const { bookId, noteCount } of books) {
    const { updated } = await ask('/book/bookmarklist', { bookId })
    expect(updated).toHaveLength(noteCount)
    const ids: string[] = []
    for (let synckey = 0, hasMore = true; hasMore; ) {
      const reply = await ask('/review/list/mine', { bookid: bookId, synckey, count: 50 })
      for (const { review } of reply.reviews) {
        ids.push(review.reviewId)
        if (review.star > 0) rated += 1
        const highlight = updated.find(({ range }) => range === review.range)
        expect(highlight?.markText).toBe(review.abstract)
        if (highlight) about += 1
      }
      ;({ synckey, hasMore } = reply)
    }
    expect(new Set(ids).size).toBe(ids.length)
    if (bookId === '3300105') expect(ids.length).toBeGreaterThan(50)
  }
  expect(Math.min(about, rated)).toBeGreaterThan(10)
})

it('changes a few books in a day and leaves the others as they were', async () => {
  const state = async () => {
    const [shelf, notes] = [await ask('/shelf/sync'), await notebooks()]
    return [...shelf.books, ...notes.books].map((book) => JSON.stringify(book))
  }
  const progress = async () => (await ask('/book/getprogress', { bookId: '3300105' })).book.progress
  const [before, read] = [await state(), await progress()]
  await fetch(`${outside.address}/day`, { method: 'POST' })
  const known = new Set(before)
  const changed = (await state()).filter((book) => !known.has(book))
  expect(changed.length).toBeGreaterThan(1)
  expect(changed.length).toBeLessThan(8)
  expect(await progress()).toBeGreaterThan(read)
})
