/*
 * Covers missing ratings, codes in tenths, the older codes, and 3, which passes through unchanged.
 */
import { expect, test } from 'vitest'
import { resolveThumb } from './thumb'

test.each([
  [undefined, null],
  [null, null],
  [-1, null],
  [10, 1],
  [45, 4.5],
  [50, 5],
  [0, 1],
  [1, 3],
  [2, 5],
  [5, 0.5],
  [3, 3],
])('the rating %s shows %s stars', (thumb, stars) => {
  expect(resolveThumb(thumb)).toBe(stars)
})
