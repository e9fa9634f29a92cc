/*
 * Runs the feed functions against a local test server, with a signed-in user, and replaces fetch
 * where a test needs a certain answer or a broken connection. It covers how failures are passed on
 * or swallowed, how comment counts are merged, and how raw notes are read.
 */
import { afterAll, beforeEach, expect, it, vi } from 'vitest'
import { commentCountsAtom } from '@/state/community'
import { store } from '@/state/store'
import { proofOf, startServer } from './server-fixture'

/**
 * The server has to be up before the modules below load, hence their dynamic imports: static ones
 * would be hoisted above this line.
 */
const server = await startServer()
const { appleLogin } = await import('./account')
const { getAllLabelFeeds, getFollowTimeline, likeFeed, unlikeFeed } = await import('./feeds')
const { readServerFeed } = await import('./server-feed')

afterAll(server.stop)

beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue()
})

it('passes a failed like on, and answers a failed list with none', async () => {
  const identityToken = proofOf('apple', 'ann')
  await appleLogin({ appleId: 'ann', email: '', nickname: 'Ann', identityToken })
  await expect(likeFeed('nothing')).rejects.toThrow()
  // The id is encoded into a single path segment, "..%2F..%2Ftoken", so it cannot lead to another
  // route.
  await expect(likeFeed('../../token')).rejects.toThrow()
  // What is gone is liked by nobody.
  await expect(unlikeFeed('../../token')).resolves.toBeUndefined()
  expect(await getAllLabelFeeds({ label: 'topic' }, 1)).toEqual({ feeds: [], page: 1, size: 10 })

  const ask = vi.spyOn(globalThis, 'fetch')
  expect((await getAllLabelFeeds({ label: '' }, 1)).feeds).toEqual([])
  // An empty label is answered locally, without a request.
  expect(ask).not.toHaveBeenCalled()
  ask.mockRejectedValue(new Error('offline'))
  expect((await getAllLabelFeeds({ label: 'topic' }, 2)).feeds).toEqual([])
})

it('a list tells how many comments notes have now, but not those sent meanwhile', async () => {
  store.set(commentCountsAtom, { read: 3, written: 3 })
  const ids = ['read', 'written', 'unknown']
  const list = ids.map((id) => ({ id, comments_count: 8 }))
  vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async () => {
    // Waits a microtask so that `counted` takes its first snapshot before the store changes; the
    // request is started before that snapshot.
    await Promise.resolve()
    store.set(commentCountsAtom, { read: 3, written: 4 })
    return Response.json({ code: 200, data: { list } })
  })
  expect((await getFollowTimeline()).list).toHaveLength(3)
  // `read` was 3 before and after, so 8 replaces it; `written` went from 3 to 4 meanwhile and
  // stays; `unknown` had no count and gets none.
  expect(store.get(commentCountsAtom)).toEqual({ read: 8, written: 4 })
})

it('reads notes whose members are JSON texts, and damaged ones', () => {
  const feed = readServerFeed({
    id: 'n',
    info: '{"title":"活着","author":"余华","type":9}',
    contentJSON: '"<p>a</p>"',
    labelInfo: '[{"id":"l","content":"L"},null]',
    timeInfo: '{}',
    updatedAt: '2026-01-01T00:00:00.000Z',
  })
  expect(feed).toMatchObject({
    title: '活着',
    info: { title: '活着', author: ['余华'], type: undefined },
    contentJSON: '<p>a</p>',
    labelInfo: [{ id: 'l', label: '', content: 'L' }],
    timeInfo: [],
    thumb: -1,
    time: '2026-01-01T00:00:00.000Z',
    feedTime: '2026-01-01T00:00:00.000Z',
  })
  // Text that is not JSON is kept as it stands.
  expect(readServerFeed({ contentJSON: '<p>{</p>' }).contentJSON).toBe('<p>{</p>')
  expect(readServerFeed(null)).toMatchObject({ id: '', labelInfo: [], contentJSON: {} })
})
