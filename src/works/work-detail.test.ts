/*
 * Checks how a catalogue's detail is cleaned, when it is worth keeping, and which catalogue a work
 * is assigned to. The last question also decides whether a work counts as typed in by hand.
 */
import { expect, test } from 'vitest'
import type { CatalogueDetail, Work } from '@/types/search'
import {
  hasMeaningfulDetail,
  isSelfCreatedItem,
  readDetail,
  resolveExactOrigin,
} from './work-detail'

// Parts are padded, so "2020年3月" becomes "2020-3" and then "2020-03". A list counts only with a
// single entry.
test.each([
  ['2020年3月5日', '2020-03-05'],
  ['2020年3月', '2020-03'],
  ['2020-03-05(中国大陆)', '2020-03-05'],
  ['2020/3/5 12:30', '2020-03-05'],
  [['1999'], '1999'],
  [['1999', '2000'], ''],
  ['2020-02-30', ''],
  ['2020-03-05/2020-04-01', ''],
  ['0099', ''],
])('a detail dated %s gives "%s"', (releaseDate, date) => {
  expect(readDetail({ releaseDate }, false).columns.pubdate).toBe(date)
})

const COVER = 'https://img2.doubanio.com/view/p1.jpg'

// A podcast's cover that repeats its hit's adds nothing, while the same repeat for Douban counts.
// Authors are not read for a movie, but without a work both the book and the film reading are
// tried.
test.each<[boolean, CatalogueDetail, Work | undefined]>([
  [false, { desc: '正在接入中...', pages: 0, genre: [], isTvSeries: true }, undefined],
  [false, { pic: COVER }, { type: 3, origin: 'applepodcast', image: COVER }],
  [true, { pic: COVER }, { type: 2, origin: 'douban', image: COVER }],
  [false, { authors: ['余华'] }, { type: 2, origin: 'douban' }],
  [true, { authors: ['余华'] }, undefined],
  [true, { pages: '320页' }, { type: 1, origin: 'douban' }],
])('is it worth keeping (%s): %j for %j', (worth, detail, item) => {
  expect(hasMeaningfulDetail(detail, item)).toBe(worth)
})

test('an old record without an origin is known as one of Douban by its id and its cover', () => {
  const book: Work = { type: 1, did: '1234567', image: 's1234.jpg' }
  expect(resolveExactOrigin(book)).toBe('douban')
  expect(resolveExactOrigin({ ...book, image: COVER })).toBe('douban')
  expect(resolveExactOrigin({ ...book, origin: ' tmdb ' })).toBe(' tmdb ')
  const others: Work[] = [
    { ...book, did: '01234567' },
    { ...book, type: 3 },
    { ...book, image: 'https://example.com/doubanio.com/p1.jpg' },
  ]
  // These fail on the leading zero, on the type, and on a host that has the expected name only in
  // its path.
  expect(others.map(resolveExactOrigin)).toEqual(['', '', ''])
})

test('works typed in by hand are told from those of a catalogue', () => {
  // The empty origin falls through to the id and cover check, which finds Douban, so the book is
  // not self-created.
  const olderBook: Work = { type: 1, did: '1234567', image: 's1234.jpg', origin: '' }
  const works: Work[] = [{ origin: 'me' }, { origin: 'local' }, { origin: 'tmdb' }, olderBook, {}]
  expect(works.map((work) => isSelfCreatedItem(work, 'me'))).toEqual([
    true,
    true,
    false,
    false,
    true,
  ])
})
