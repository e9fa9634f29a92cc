/*
 * Pins down which inputs the colour helpers read, how they round, and that a colour survives the
 * way to hue, saturation and value and back.
 */
import { describe, expect, it } from 'vitest'
import {
  hexToHsv,
  hexToRgb,
  hexToRgbArray,
  hsvToHex,
  hsvToRgb,
  isValidRgbArray,
  normalizeHexColor,
  rgbArrayToHex,
  rgbToHex,
} from './colors'

it.each([
  [' #ff3b30 ', '#FF3B30'],
  ['0af', '#00AAFF'],
  ['#3F618F', '#3F618F'],
  ['#12345', null],
  ['#1234567', null],
  ['##123456', null],
  ['red', null],
  ['', null],
  [0xff3b30, null],
  [null, null],
])('reads %j as %j', (value, color) => {
  expect(normalizeHexColor(value)).toBe(color)
})

// Texts with spaces around a number are read and 3.5 rounds up to 4, while null is refused
// although Number would make it 0.
it.each([
  [[255, 59, 48], '#FF3B30'],
  [['1', ' 2 ', 3.5], '#010204'],
  [[0, 0, 256], null],
  [[0, 0, -1], null],
  [[0, 0, Number.NaN], null],
  [['', 0, 0], null],
  [[null, 0, 0], null],
  [[1, 2], null],
  [[1, 2, 3, 4], null],
  [[], null],
  ['123', null],
])('turns the triple %j into %j', (triple, color) => {
  expect(rgbArrayToHex(triple)).toBe(color)
  expect(isValidRgbArray(triple)).toBe(color !== null)
})

describe('hue, saturation and value', () => {
  // In #FF0001 blue leads green by 1 of 255, a hue of about -0.2353, which has to wrap round to
  // 359.7647.
  it.each([
    ['#FF0000', 0, 100, 100],
    ['#FFFF00', 60, 100, 100],
    ['#00FF00', 120, 100, 100],
    ['#00FFFF', 180, 100, 100],
    ['#0000FF', 240, 100, 100],
    ['#FF00FF', 300, 100, 100],
    ['#FF0001', 359.7647, 100, 100],
    ['#3F618F', 214.5, 55.9441, 56.0784],
    ['#000000', 0, 0, 0],
    ['#FFFFFF', 0, 0, 100],
  ])('of %s', (hex, h, s, v) => {
    const hsv = hexToHsv(hex)
    expect(hsv?.h).toBeCloseTo(h, 4)
    expect(hsv?.s).toBeCloseTo(s, 4)
    expect(hsv?.v).toBeCloseTo(v, 4)
  })

  // Half of 255 is 127.5 and becomes 128. Hues outside the circle wrap, so -60 equals 300.
  it.each([
    // Exactly half a step: up.
    [0, 0, 50, 128, 128, 128],
    [0, 0, 10, 26, 26, 26],
    [30, 100, 100, 255, 128, 0],
    [0, 50, 100, 255, 128, 128],
    [360, 100, 100, 255, 0, 0],
    [-60, 100, 100, 255, 0, 255],
  ])('%d, %d, %d gives %d, %d, %d', (h, s, v, r, g, b) => {
    expect(hsvToRgb(h, s, v)).toEqual({ r, g, b })
  })

  it('come back to the same colour', () => {
    // The step is 4096 + 3, so green and blue both move each time and 4094 colours are enough to
    // vary all three channels.
    for (let bits = 0; bits < 0x1000000; bits += 4099) {
      const color = rgbToHex(bits >> 16, (bits >> 8) & 255, bits & 255)
      const hsv = hexToHsv(color)
      expect(hsv && hsvToHex(hsv.h, hsv.s, hsv.v)).toBe(color)
    }
  })
})

it('has no channels for what is no colour', () => {
  expect([hexToRgb('x'), hexToRgbArray(undefined), hexToHsv('')]).toEqual([null, null, null])
})
