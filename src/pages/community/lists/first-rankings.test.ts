/*
 * Checks how rankings are gathered over several pages: which posts are kept, in what order, and
 * when asking stops. Each case feeds prepared pages to firstRankings and compares both the ids
 * found and the cursors asked for.
 */
import { expect, test } from 'vitest'
import type { PlatformPost, PlatformPostPage } from '@/types/platform'
import { firstRankings } from './first-rankings'

const rank = (id: number): PlatformPost => ({
  id: String(id),
  createdAt: '',
  content_type: 3,
  payload: { id: '', title: '', desc: '', image: '', list: [] },
})
/**
 * A post of another type, which must be left out of the result.
 */
const hot: PlatformPost = {
  id: 'hot',
  createdAt: '',
  content_type: 2,
  payload: { text: '', items: [] },
}
const page = (list: PlatformPost[], cursor: string | null, hasMore = true): PlatformPostPage => ({
  list,
  cursor,
  hasMore,
})

// The first case offers seven rankings and expects six, so 7 is dropped. In the last one the
// second page returns the cursor 'a' that led to it, which must end the search.
test.each<[string, PlatformPostPage[], string, number]>([
  [
    'fills up from the next page',
    [page([rank(1), hot, rank(2)], 'a'), page([3, 4, 5, 6, 7].map(rank), 'b')],
    '123456',
    2,
  ],
  ['ends with the last page', [page([rank(1)], 'a'), page([rank(2)], 'b', false)], '12', 2],
  ['ends without a way on', [page([rank(1)], null)], '1', 1],
  ['ends when the way leads back', [page([rank(1)], 'a'), page([hot], 'a')], '1', 2],
])('gathering rankings %s', async (_, pages, ids, asked) => {
  const cursors: (string | null)[] = []
  const found = await firstRankings(async (cursor) => {
    cursors.push(cursor)
    const next = pages[cursors.length - 1]
    if (!next) throw new Error('asked once too often')
    return next
  })
  expect(found.map(({ id }) => id).join('')).toBe(ids)
  // The first request has no cursor; with asked as 1 only [null] is expected.
  expect(cursors).toEqual([null, 'a'].slice(0, asked))
})
