import { expect, test, vi } from 'vitest'
import { widgetDataAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { startWidgetFeed } from './home-widgets'

const sent = vi.hoisted(() => new Map<string, unknown>())

vi.mock('@/platform/home-widget', () => ({
  NmWidget: {
    sendMessageWithString: (key: string, message: string) => sent.set(key, JSON.parse(message)),
    reload: () => sent.set('reloaded', true),
  },
}))

test('the widgets get new numbers a second after they were written', async () => {
  vi.useFakeTimers({ now: new Date(2026, 4, 1), toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  await widgetDataAtom.load()
  startWidgetFeed()
  const score = { 2026: [0, 1], 2025: [1, 0] }
  await store.set(widgetDataAtom, { score, book_done: { 2026: 3 }, movie_todo: { 2026: 2 } })
  vi.advanceTimersByTime(999)
  expect(sent.size).toBe(0)
  vi.advanceTimersByTime(1)
  expect(sent.get('score')).toEqual([0, 1])
  expect(sent.get('count')).toEqual([0, 0, 3, 2, 0, 0])
  expect(sent.get('reloaded')).toBe(true)
  vi.useRealTimers()
})
