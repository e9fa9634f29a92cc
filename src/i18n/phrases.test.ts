/*
 * Checks phrases that join table texts with numbers, in simplified Chinese unless a test changes
 * the language.
 */
import { afterEach, expect, it } from 'vitest'
import { i18n, t } from './i18n'
import { getDurationWithUnit, getFeedType, getStepSkipText } from './phrases'

afterEach(() => i18n.changeLanguage('zh_cn'))

// Episodes count only above one: 12 episodes win over 45 minutes, but a single one gives way to
// its 120 minutes.
it.each([
  [{ episodes: 12, duration: 45, page: 3 }, '12集'],
  [{ episodes: 1, duration: 120 }, '120分钟'],
  [{ page: 300 }, '300页'],
  [{}, ''],
])('measures %j as "%s"', (work, text) => {
  expect(getDurationWithUnit(work)).toBe(text)
})

it('lists skipped steps in their order and leaves the given list alone', async () => {
  // Sorted as text, these would read 2 behind 10 and before 9, so the order must be numeric.
  const skipped = [10, 9, 2]
  expect(getStepSkipText(skipped)).toBe('（跳过2、9、10）')
  await i18n.changeLanguage('en')
  expect(getStepSkipText(skipped)).toBe(' (skipped 2、9、10)')
  expect(skipped).toEqual([10, 9, 2])
  expect(getStepSkipText([])).toBe('')
  expect(getStepSkipText(undefined)).toBe('')
})

it('names the readers of a note by its type', () => {
  expect(Object.values(getFeedType(t))).toEqual(['公开', '仅自己可见'])
})
