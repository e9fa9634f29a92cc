/*
 * Imports the same review twice into a test database, the second time without its quote, and
 * checks the stored books and notes. It covers the reuse of the book, the escaping of the text and
 * the form of a note with and without a quote.
 */
import { beforeEach, expect, test } from 'vitest'
import { databaseWith } from '@/db/test-database'
import { store } from '@/state/store'
import { userConfigAtom } from '@/state/user-config'
import type { WxReadReviewInfo } from '@/types/recognition'
import { importReview } from './import-review'

beforeEach(() => store.set(userConfigAtom, { syncStatus: 0 }))

/**
 * The angle brackets, the line break and the quotation marks are there for the escaping to work
 * on.
 */
const REVIEW: WxReadReviewInfo = {
  item: {
    did: '1007305',
    type: 1,
    title: '围城',
    subtitle: '',
    publisher: '',
    author: ['钱锺书'],
    translator: '',
    pubdate: '1991',
    image: 's1.jpg',
    pic: 'https://img.example/s1.jpg',
    stime: '2026-05-03T11:05:00.000Z',
  },
  feed: { nickname: '小满', content: '1 < 2\n<b>', quote: '"城"', stime: 1000 },
}

test('a review becomes a note on its book, which is added once', async () => {
  const database = await databaseWith()
  await importReview(database, REVIEW)
  await importReview(database, { ...REVIEW, feed: { ...REVIEW.feed, quote: '' } })

  const books = await database.get('user_items').query().fetch()
  // One title after two imports: the second found the book that the first had added.
  expect(books.map((book) => book.toPureData().title)).toEqual(['围城'])
  const notes = await database.get('feeds').query().fetch()
  // `toMatchObject` also compares the length of the list, so exactly two notes must exist. The
  // `stime` of 1000 comes back as a date 1000 milliseconds after the epoch.
  expect(notes.map((note) => note.toPureData())).toMatchObject([
    {
      item: books[0]?.id,
      content: '1 < 2\n<b>\n"城"',
      contentJSON: '<p>1 &lt; 2<br>&lt;b&gt;</p><blockquote>&quot;城&quot;</blockquote>',
      feedTime: new Date(1000),
    },
    { item: books[0]?.id, contentJSON: '<p>1 &lt; 2<br>&lt;b&gt;</p>' },
  ])
})
