/*
 * Checks how inPoints turns designs into points when one unit is 0.8 of a point. Each row of the
 * table sets a style as designed beside the same style in points and pins one rule of rounding;
 * the last test holds what must come back untouched.
 */
import { expect, test, vi } from 'vitest'
import { inPoints } from './units'

// A card of 300 points: a unit is 0.8 of them.
vi.mock('@/platform/device', () => ({ device: { isPad: false, windowWidth: 319 } }))

// 98 gives 78.4 and so 78; a border of 0.5 gives 0.4, which would round to 0 and is raised to 1.
test.each([
  [
    'lengths are scaled to whole points',
    { width: 98, top: -16, gap: 0 },
    { width: 78, top: -13, gap: 0 },
  ],
  ['the thinnest line stays', { borderWidth: 0.5 }, { borderWidth: 1 }],
  [
    'whole sizes of letters stay whole',
    { fontSize: 12, lineHeight: 21 },
    { fontSize: 10, lineHeight: 17 },
  ],
  [
    'sizes of letters designed with a fraction keep it',
    { fontSize: 13.5, lineHeight: 22.5 },
    { fontSize: 10.8, lineHeight: 18 },
  ],
  ['the space between letters is exact', { letterSpacing: 2 }, { letterSpacing: 1.6 }],
  [
    'lengths within a list count',
    {
      transform: [{ translateY: 40 }, { scale: 0.5 }],
      boxShadow: [{ blurRadius: 10, color: '#000' }],
    },
    {
      transform: [{ translateY: 32 }, { scale: 0.5 }],
      boxShadow: [{ blurRadius: 8, color: '#000' }],
    },
  ],
])('%s', (_, design, points) => {
  expect(inPoints(design)).toEqual(points)
})

test('what is no length stays as it is', () => {
  const style = {
    width: '100%',
    aspectRatio: 0.7,
    flex: 1,
    flexShrink: 0,
    fontWeight: 600,
    lineHeight: undefined,
    opacity: 0.5,
    shadowOpacity: 0.3,
    zIndex: 2,
    fontVariant: ['tabular-nums'],
    transform: [{ rotate: '12deg' }],
  }
  // The strict form also compares keys whose value is undefined, so losing `lineHeight` would fail
  // here.
  expect(inPoints(style)).toStrictEqual(style)
})
