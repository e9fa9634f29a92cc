/*
 * Checks how the text colour for a cover is chosen, remembered, stored and shared among those who
 * ask. Picture access is mocked, while the cache, its delayed write and the queue of two are the
 * real ones. Their state belongs to the module and would leak from test to test, so each test
 * starts from a cleared cache and an empty store. Fake timers let the delayed write happen on
 * demand.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { kvStore } from '@/platform/kv-store'
import { localPicture, readLeftEdge } from '@/platform/picture-pixels'
import {
  clearSpineContrastCache,
  getCachedSpineContrast,
  getSpineContrast,
  hydrateSpineContrastCache,
  prefersDarkText,
} from './spine-contrast'

vi.mock('@/platform/picture-pixels')

const KEY = '@nm_spine_contrast_v1'
const WHITE = [255, 255, 255, 255]
const BLACK = [0, 0, 0, 255]

// Clearing leaves the stored copy alone, so that has to be removed separately.
beforeEach(async () => {
  vi.useFakeTimers()
  clearSpineContrastCache()
  await kvStore.remove(KEY)
  vi.mocked(localPicture)
    .mockReset()
    .mockImplementation(async (uri) => uri)
  // The reset also sets the call count back to zero, which the restart test relies on.
  vi.mocked(readLeftEdge)
    .mockReset()
    .mockImplementation(async (uri) => (uri.includes('white') ? WHITE : BLACK))
})

// The answer flips where (luminance + 0.05) squared passes 0.05 × 1.05, at a luminance of about
// 0.179. Grey 118 has 0.181 and grey 117 has 0.178. No pixels leave the score at 0, which counts
// as dark.
test.each([
  ['white', WHITE, true],
  ['black', BLACK, false],
  ['grey 118', [118, 118, 118, 255], true],
  ['grey 117', [117, 117, 117, 255], false],
  ['red', [255, 0, 0, 255], true],
  ['blue', [0, 0, 255, 255], false],
  ['nothing', [], true],
])('on %s', (_, pixels, isDark) => {
  expect(prefersDarkText(pixels)).toBe(isDark)
})

test('answers are kept over a restart, in one write', async () => {
  const write = vi.spyOn(kvStore, 'set')
  expect(await Promise.all(['white', 'black'].map((uri) => getSpineContrast(uri)))).toEqual([
    true,
    false,
  ])
  // Each new answer restarts the 500 ms delay, so both end up in one write.
  await vi.advanceTimersByTimeAsync(500)
  expect(write.mock.calls).toEqual([[KEY, '{"white":1,"black":0}']])

  // Memory is emptied but the store is not, just as after a restart.
  clearSpineContrastCache()
  expect(getCachedSpineContrast('white')).toBeNull()
  await hydrateSpineContrastCache()
  expect(getCachedSpineContrast('white')).toBe(true)
  expect(await getSpineContrast('black')).toBe(false)
  expect(readLeftEdge).toHaveBeenCalledTimes(2)
})

// Broken JSON is swallowed and leaves the cache empty. Of the older answers `true` is still
// understood, while 7 is skipped without spoiling its neighbour.
test.each([
  ['no JSON', '{', null],
  ['older answers', '{"a":true,"b":7}', true],
])('a stored copy of %s', async (_, stored, known) => {
  await kvStore.set(KEY, stored)
  await hydrateSpineContrastCache()
  expect(getCachedSpineContrast('a')).toBe(known)
  expect(getCachedSpineContrast('b')).toBeNull()
})

test('the least recently used of 2000 makes room', async () => {
  const many = Object.fromEntries(Array.from({ length: 2000 }, (_, i) => [`c${i}`, 1]))
  await kvStore.set(KEY, JSON.stringify(many))
  await hydrateSpineContrastCache()
  // Reading moves c0 to the end of the order, which leaves c1 as the oldest when the new cover
  // needs a place.
  getCachedSpineContrast('c0')
  await getSpineContrast('white')
  expect(getCachedSpineContrast('c0')).toBe(true)
  expect(getCachedSpineContrast('c1')).toBeNull()
})

test('two covers at a time, each once, and none for nobody', async () => {
  await hydrateSpineContrastCache()
  const open: (() => void)[] = []
  vi.mocked(readLeftEdge).mockImplementation(
    () => new Promise((resolve) => open.push(() => resolve(WHITE))),
  )
  // One asker leaves and one stays: c is dropped because nobody else wants it, d is still read for
  // the other.
  const [left, stays] = [{ aborted: false }, { aborted: false }]
  const answers = [
    getSpineContrast('a'),
    getSpineContrast('a'),
    getSpineContrast('b'),
    getSpineContrast('c', { signal: left }),
    getSpineContrast('d', { signal: left }),
    getSpineContrast('d', { signal: stays }),
    getSpineContrast('e', { signal: { aborted: true } }),
  ]
  left.aborted = true
  await vi.advanceTimersByTimeAsync(0)
  expect(open).toHaveLength(2)
  // Three reads suffice: a, b and, once a turn is free, d. Its departed asker gets the answer too,
  // since both share one promise.
  for (let i = 0; i < 3; i += 1) {
    open[i]?.()
    await vi.advanceTimersByTimeAsync(0)
  }
  expect(await Promise.all(answers)).toEqual([true, true, true, null, true, true, null])
})

// Neither an error nor an unreadable picture is cached, and the finished examination is removed,
// so the next call starts afresh.
test('a cover that fails is asked again the next time', async () => {
  vi.mocked(readLeftEdge).mockRejectedValueOnce(new Error('broken'))
  await expect(getSpineContrast('white')).rejects.toThrow('broken')
  vi.mocked(localPicture).mockResolvedValueOnce(null)
  expect(await getSpineContrast('white')).toBeNull()
  expect(await getSpineContrast('white')).toBe(true)
})

test('clearing answers those who wait and leaves the count of the running ones right', async () => {
  await hydrateSpineContrastCache()
  const open: (() => void)[] = []
  vi.mocked(readLeftEdge).mockImplementation(
    () => new Promise((resolve) => open.push(() => resolve(WHITE))),
  )
  const before = ['a', 'b', 'c'].map((uri) => getSpineContrast(uri))
  await vi.advanceTimersByTimeAsync(0)
  clearSpineContrastCache()
  // Emptying the array lets the last check count just the reads begun after the clearing.
  for (const finish of open.splice(0)) finish()
  // Running reads still answer their askers; c had not begun and gets null.
  expect(await Promise.all(before)).toEqual([true, true, null])
  // What was found for the cleared cache must not replace the stored copy.
  expect(getCachedSpineContrast('a')).toBeNull()
  // The new desk has its own two turns, so f waits while d and e are read.
  for (const uri of ['d', 'e', 'f']) getSpineContrast(uri)
  await vi.advanceTimersByTimeAsync(0)
  expect(open).toHaveLength(2)
})
