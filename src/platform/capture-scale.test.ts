/*
 * Checks which limit on the scale wins, and what is refused.
 */
import { expect, test } from 'vitest'
import { captureScale, checkScale, TooLargeForPicture } from './capture-scale'

const MOST = 64_000_000

// A different limit wins in each case: the given 3, then 65,500 / 40,000 = 1.6375, then the root
// of 64,000,000 / 16,000,000 = 2.
test.each([
  { what: 'an ordinary card', width: 390, height: 844, scale: 3 },
  { what: 'a card too high for a JPEG', width: 50, height: 40_000, scale: 1.6375 },
  { what: 'a card with too many pixels', width: 1000, height: 16_000, scale: 2 },
])('$what has $scale pixels to a point', ({ width, height, scale }) => {
  expect(captureScale({ width, height }, 3, MOST)).toBeCloseTo(scale)
})

test('no picture is made of nothing, nor one that is smaller than the view', () => {
  expect(() => captureScale({ width: 390, height: 0 }, 3, MOST)).toThrow()
  // 65,500 / 70,000 is about 0.94, just below one.
  expect(() => checkScale(captureScale({ width: 390, height: 70_000 }, 3, MOST))).toThrow(
    TooLargeForPicture,
  )
})
