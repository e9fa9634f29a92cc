/*
 * Checks the precedence: a stored mode beats the older flag, and without either it is "cover".
 */
import { expect, it } from 'vitest'
import { getCalendarContentMode } from './calendar-mode'

it.each([
  [{ calendarContentMode: 'covers', calendarTitleMode: true }, 'covers'],
  [{ calendarTitleMode: true }, 'title'],
  [{}, 'cover'],
] as const)('reads %j as %s', (settings, mode) => {
  expect(getCalendarContentMode(settings)).toBe(mode)
})
