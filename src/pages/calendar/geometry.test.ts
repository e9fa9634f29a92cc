/*
 * Checks the week list's scroll target and opening week with round numbers.
 */
import { expect, test } from 'vitest'
import { getInitialWeekIndex, getTodayTargetOffset } from './geometry'

test('today and the two weeks after it are in sight', () => {
  const place = { weeksCount: 52, rowHeight: 100, listHeight: 700, bottomInset: 80 }
  const offsets = [30, 1, 51, -1].map((todayWeekIndex) =>
    getTodayTargetOffset({ ...place, todayWeekIndex }),
  )
  // For week 30 the last one shown is 32, ending at 3300; less the 620 in sight that is 2680.
  expect(offsets).toEqual([2680, 0, 4580, 0])
  const opening = { ...place, isCurrentYear: true, todayWeekIndex: 30 }
  expect(getInitialWeekIndex(opening)).toBe(26)
  expect(getInitialWeekIndex({ ...opening, listHeight: 0 })).toBe(25)
  expect(getInitialWeekIndex({ ...opening, isCurrentYear: false })).toBe(0)
})
