/*
 * Checks the gradient and the text colours chosen for a ticket's background, and the range of
 * seats on offer.
 */
import { expect, test } from 'vitest'
import { seatList } from './seats-and-formats'
import { getTicketGradientColors, getTicketTextPalette, isPresetColor } from './ticket-looks'

const FALLBACK = ['#FF6B6B', '#FF3B30']

// The two nearly equal greys lie on either side of brightness 25: #3F3F3F has 24.7 and gains 20,
// while #404040 has 25.1 and moves 32% of the way to 100.
test.each([
  ['', FALLBACK],
  [undefined, FALLBACK],
  ['red', FALLBACK],
  ['#12', FALLBACK],
  ['#007aff', ['#4DABFF', '#007AFF']],
  ['#FFFFFF', ['#E6E6E6', '#FFFFFF']],
  ['#000000', ['#333333', '#000000']],
  ['#808080', ['#A9A9A9', '#808080']],
  ['abc', ['#CAD8E6', '#AABBCC']],
  ['#3F3F3F', ['#727272', '#3F3F3F']],
  ['#404040', ['#7D7D7D', '#404040']],
])('the gradient of %j', (color, gradient) => {
  expect(getTicketGradientColors(color)).toEqual(gradient)
})

// A cover counts only if bgType asks for it and there is one; otherwise the colour decides.
test.each([
  [{ bgType: 'cover', bgColor: '#000', hasCover: true }, 'cover'],
  [{ bgType: 'cover', bgColor: '#007aff' }, 'preset'],
  [{ bgColor: '#FFFFFF', hasCover: true }, 'light'],
  [{ bgColor: '#000000' }, 'dark'],
  [{ bgColor: '#808080' }, 'preset'],
  [{ bgColor: 'blue' }, 'preset'],
] as const)('the text colours on %j', (ground, mode) => {
  expect(getTicketTextPalette(ground).mode).toBe(mode)
})

test('presets are known however they are written; their lighter partners are none', () => {
  expect([' ff9500 ', '#FF6B6B', 'constructor'].map(isPresetColor)).toEqual([true, false, false])
})

test('seats are offered from Z to A and from 1 to 100', () => {
  // Rows stand for seats too, as both use the same list; places 25 and 26 are where letters give
  // way to numbers.
  const values = seatList.row.map(({ value }) => value)
  expect([values.length, ...[0, 25, 26, 125].map((i) => values[i])]).toEqual([
    126,
    'Z',
    'A',
    '1',
    '100',
  ])
})
