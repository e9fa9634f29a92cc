/*
 * Drives debounce with fake timers: the second call at 99 ms restarts the 100 ms wait, so it runs
 * at 199 ms.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { debounce } from './timing'

afterEach(() => {
  vi.useRealTimers()
})

it('runs once after the last call, with its arguments', () => {
  vi.useFakeTimers()
  const run = vi.fn()
  const later = debounce(run, 100)
  later('a')
  vi.advanceTimersByTime(99)
  later('b')
  vi.advanceTimersByTime(99)
  expect(run).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(run.mock.calls).toEqual([['b']])
})
