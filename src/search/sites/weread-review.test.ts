/*
 * Checks which links count as WeRead pages, how a review's time without a year is read, and how a
 * review finds its book. For the last, serveSites answers both the review page and the book
 * suggestions, so the whole path from link to result runs without a network.
 */
import '../../../outside/settings.js'
import { afterEach, expect, it, vi } from 'vitest'
import { serveSites } from './site-fixture'
import { getWxReadReviewInfo, readReviewTime, wxReadPageOf } from './weread'

afterEach(() => vi.unstubAllGlobals())

// The host itself must match: a WeRead address inside a query, or its name before an @, still
// leads to other.example. The scheme must be http or https.
it.each([
  ['https://weread.qq.com/wrpage/book/review/1', 'review'],
  ['http://weread.qq.com/web/appreader/1?a=b', 'reader'],
  ['https://weread.qq.com/web/search', null],
  ['https://other.example/?a=https://weread.qq.com/wrpage/book/review/1', null],
  ['https://weread.qq.com@other.example/wrpage/book/review/1', null],
  ['javascript://weread.qq.com/wrpage/book/review/1', null],
  ['weread.qq.com/wrpage/book/review/1', null],
])('knows where %s leads', (text, page) => {
  expect(wxReadPageOf(text)).toBe(page)
})

// Months count from 0 in Date, so "now" is 1 December 2026. 28 December therefore falls in 2025,
// and 29 February goes back to 2024, the nearest leap year.
it.each([
  ['5月3日 19:05', new Date(2026, 4, 3, 19, 5)],
  ['05月03日 9:05', new Date(2026, 4, 3, 9, 5)],
  // Nothing was written in the future.
  ['12月28日 23:41', new Date(2025, 11, 28, 23, 41)],
  ['02月29日 08:00', new Date(2024, 1, 29, 8)],
  ['13月01日 08:00', 0],
  ['昨天', 0],
])('reads the time %s', (text, time) => {
  expect(readReviewTime(text, new Date(2026, 11, 1))).toBe(Number(time))
})

const LINK = 'https://weread.qq.com/wrpage/book/review/1'

const page = (title: string) => `<span class="wr_userInfo_name">小满</span>
<div class="wr_feedMeta_date"><span>1月2日 3:04</span></div><div class="content">a &lt; b</div>
<div class="book_title">${title}</div><div class="book_description">余华</div>`

const suggested = (id: string, title: string, author_name?: string, type = 'b') => ({
  id,
  title,
  author_name,
  pic: 'https://img.example/a/s1.jpg',
  type,
})

// In the first case the brackets are cut from the title and the author decides between two equal
// titles. Suggestion 3 names no author, which also fits, and takes the one from the page.
it.each([
  [
    '活着（纪念版）(2012)',
    [suggested('1', '活着', '别人'), suggested('2', '活着', '余华 著')],
    '2',
  ],
  ['活着', [suggested('3', '活着')], '3'],
  ['活着', [suggested('4', '活着', undefined, 'a')], undefined],
  // Its note would land on any work without an id.
  ['活着', [suggested('', '活着')], undefined],
  ['活着', { msg: 'rate limit' }, undefined],
  // A page without a title would fit every book.
  ['', [suggested('5', '活着', '余华')], undefined],
  ['（上）', [suggested('6', '活着', '余华')], undefined],
])('finds the book of a review of "%s"', async (title, suggestions, did) => {
  // The suggestions and the review page are told apart by path.
  const asked = serveSites(({ pathname }) =>
    pathname.includes('subject_suggest') ? suggestions : page(title),
  )
  const review = await getWxReadReviewInfo(LINK)
  expect(review?.item.did).toBe(did)
  if (did === '3') {
    expect(review?.item).toMatchObject({ author: ['余华'], image: 's1.jpg' })
    expect(review?.feed).toMatchObject({ nickname: '小满', content: 'a < b', quote: '' })
  }
  // The site shows reviews to browsers only.
  expect(asked[0]?.headers.get('User-Agent')).toContain('Mozilla')
})
