/*
 * Follows the year feed from the store to a mocked widget, whose messages land parsed in `sent`
 * under their keys. The feed is started once and reacts to changed numbers and to the app coming
 * to the foreground, each time after a delay of one second on a faked clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { widgetDataAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { startWidgetFeed } from './home-widgets'

const sent = vi.hoisted(() => new Map<string, unknown>())

vi.mock('@/platform/home-widget', () => ({
  NmWidget: {
    sendMessageWithString: async (key: string, message: string) => {
      sent.set(key, JSON.parse(message))
    },
    reload: async () => {
      sent.set('reloaded', true)
    },
  },
}))

/**
 * Keeps the listener that the feed registers, so the test can bring the app to the foreground
 * itself.
 */
const foreground = vi.hoisted(() => ({ change: (_active: boolean) => {} }))
vi.mock('@/platform/app-state', () => ({
  onForegroundChange(listener: (active: boolean) => void) {
    foreground.change = listener
  },
}))

beforeEach(() => {
  // `Date` is faked too, as the feed asks it for the year.
  vi.useFakeTimers({ now: new Date(2026, 4, 1), toFake: ['setTimeout', 'clearTimeout', 'Date'] })
})
afterEach(() => {
  vi.useRealTimers()
  sent.clear()
})

test('the widgets get the numbers of this year a second after a change', async () => {
  await widgetDataAtom.load()
  startWidgetFeed()
  const score = { 2026: [0, 1], 2025: [1, 0] }
  await store.set(widgetDataAtom, { score, book_done: { 2026: 3 }, movie_todo: { 2026: 2 } })
  await vi.advanceTimersByTimeAsync(999)
  expect(sent.size).toBe(0)
  await vi.advanceTimersByTimeAsync(1)
  expect(sent.get('score')).toEqual([0, 1])
  // The order is to do, doing and done, first for books, then for films; a missing list counts as
  // 0.
  expect(sent.get('count')).toEqual([0, 0, 3, 2, 0, 0])
  expect(sent.get('year')).toBe(2026)
  expect(sent.get('reloaded')).toBe(true)

  // Nothing was written, but the year is another one.
  vi.setSystemTime(new Date(2027, 0, 1))
  foreground.change(true)
  await vi.advanceTimersByTimeAsync(1000)
  expect(sent.get('year')).toBe(2027)
  expect(sent.get('count')).toEqual(Array(6).fill(0))

  // Signing out empties the numbers.
  await store.set(widgetDataAtom, {})
  await vi.advanceTimersByTimeAsync(1000)
  // 2027 has 365 days, and without a score each gets a 0.
  expect(sent.get('score')).toEqual(Array(365).fill(0))
  expect(sent.get('history')).toEqual({})
})
