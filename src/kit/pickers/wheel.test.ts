/*
 * Checks the row on which a wheel of 50 rows comes to rest.
 */
import { expect, it } from 'vitest'
import { ROW_HEIGHT, rollOut } from './wheel'

// For the second case, 96 + 700 points is row 19.9, so 20.
it.each([
  ['rests on the nearest row', 2.4, 0, 2],
  ['rolls on with the finger', 2.4, 2000, 20],
  ['stops at the last row', 45, 9000, 49],
  ['and at the first', 3, -9000, 0],
])('a wheel %s', (_name, row, speed, index) => {
  expect(rollOut(row * ROW_HEIGHT, speed, 49).index).toBe(index)
})
