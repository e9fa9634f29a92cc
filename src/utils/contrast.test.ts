/*
 * Checks luminance, contrast and the reading of colour texts against fixed values.
 */
import { expect, test } from 'vitest'
import { getContrastRatio, getRelativeLuminance, parseColorRgb, withColorAlpha } from './contrast'

test.each([
  ['#FFFFFF', 1],
  ['#000000', 0],
  ['#FF3B30', 0.246],
  ['#808080', 0.2159],
  ['no colour', 0],
])('gives %s the luminance %d', (color, luminance) => {
  expect(getRelativeLuminance(color)).toBeCloseTo(luminance, 4)
})

test('colours are read in every form in which they are written', () => {
  expect(parseColorRgb('#abc')).toEqual({ r: 170, g: 187, b: 204 })
  expect(parseColorRgb(' RGBA(1,2, 3, 0.5)')).toEqual({ r: 1, g: 2, b: 3 })
  // Four digits are no short form, names are not looked up, and digits need their "#" here.
  expect(['#abcd', 'red', 'abc'].map(parseColorRgb)).toEqual([null, null, null])
  // Black against white is (1 + 0.05) / (0 + 0.05) = 21.
  expect(getContrastRatio('#000', 'rgb(255, 255, 255)')).toBeCloseTo(21)
  // A number is taken as a luminance, so 1 stands for white.
  expect(getContrastRatio(1, '#ffffff')).toBeCloseTo(1)
  expect(withColorAlpha('rgb(10,20,30)', 0.2)).toBe('rgba(10, 20, 30, 0.2)')
  expect(withColorAlpha('red', 0.2)).toBe('red')
})
