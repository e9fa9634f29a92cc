/*
 * Checks each pair in both directions, since the distance mustn't depend on which text comes
 * first.
 */
import { expect, test } from 'vitest'
import { minDistance } from './distance'

test.each([
  ['kitten', 'knitting', 3],
  ['abc', 'ABC', 3],
  ['', 'abc', 3],
  ['活着', '活着', 0],
  ['三体', '三体2', 1],
])('from "%s" to "%s" it is %i', (a, b, distance) => {
  expect(minDistance(a, b)).toBe(distance)
  expect(minDistance(b, a)).toBe(distance)
})
