/*
 * Checks toggleLike against a stubbed server, through what a reader would see: the liked state and
 * the count that likesWith makes of it. All tests share one store, so user, likes and stubs are
 * set anew before each.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { likeFeed, unlikeFeed } from '@/services/feeds'
import { likeStatusAtom } from '@/state/likes'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { likesWith, toggleLike } from './useLike'

// Vitest lifts this call above the imports, so useLike gets the stubs too.
vi.mock('@/services/feeds', () => ({ likeFeed: vi.fn(), unlikeFeed: vi.fn() }))

const note = { id: 'n', isLiked: false, likes_count: 4 }
const shown = () => {
  const liked = store.get(likeStatusAtom).n ?? note.isLiked
  return [liked, likesWith(note, liked)]
}

beforeEach(async () => {
  vi.mocked(likeFeed).mockReset()
  vi.mocked(unlikeFeed).mockReset()
  // Going through another user makes the change to "lin" a real one, even after a test that ended
  // with "lin".
  await store.set(userInfoAtom, { uid: 'nobody' })
  await store.set(userInfoAtom, { uid: 'lin' })
  store.set(likeStatusAtom, {})
})

test('a like shows at once, and a second tap takes it back', async () => {
  const first = toggleLike(note)
  expect(shown()).toEqual([true, 5])
  await first
  // The note itself still says isLiked false, so this tap must go by the stored state to send an
  // unlike.
  await toggleLike(note)
  expect(shown()).toEqual([false, 4])
  expect([likeFeed, unlikeFeed].map((call) => vi.mocked(call).mock.calls)).toEqual([
    [['n']],
    [['n']],
  ])
})

test('quick taps reach the server one after the other, and the last one counts', async () => {
  const sent: string[] = []
  const answers: (() => void)[] = []
  const send = (name: string) => (): Promise<void> => {
    sent.push(name)
    return new Promise((resolve) => answers.push(resolve))
  }
  vi.mocked(likeFeed).mockImplementation(send('like'))
  vi.mocked(unlikeFeed).mockImplementation(send('unlike'))
  const taps = [toggleLike(note), toggleLike(note)]
  expect(shown()).toEqual([false, 4])
  // The second tap already shows, but its request waits until the first is answered.
  expect(sent).toEqual(['like'])
  answers[0]?.()
  await vi.waitFor(() => expect(sent).toEqual(['like', 'unlike']))
  answers[1]?.()
  await Promise.all(taps)
  expect(shown()).toEqual([false, 4])
})

test('a failed like leaves everything as it was', async () => {
  vi.mocked(likeFeed).mockRejectedValue(new Error('offline'))
  await toggleLike(note)
  expect(shown()).toEqual([false, 4])
})

test('the next user does not see the likes of the last one, not even a late failure', async () => {
  vi.mocked(likeFeed).mockRejectedValue(new Error('offline'))
  const late = toggleLike({ ...note, isLiked: false })
  await store.set(userInfoAtom, { uid: 'wu' })
  expect(store.get(likeStatusAtom)).toEqual({})
  await late
  // Undoing the failed like must not write into the next user's likes.
  expect(store.get(likeStatusAtom)).toEqual({})
})
