/*
 * Pins the font-scale fallback and the letter factor by window width.
 */
import { expect, test } from 'vitest'
import { createFonts, letterFactor } from './fonts'

test('a stored size of 0 leaves letters that can be read', () => {
  expect(createFonts({ fontScale: 0, fontFamily: '' })).toEqual(
    createFonts({ fontScale: 1, fontFamily: '' }),
  )
})

// These rows hold only while `device.tabletWidth` is above 699 and at most 768.
test.each([
  [320, 0.8],
  [390, 1],
  [699, 1],
  [768, 1.28],
])('in a window of %d points letters are %d times as large', (width, factor) => {
  expect(letterFactor(width)).toBe(factor)
})
