/*
 * Checks the arithmetic of dragging rows: where a row lands, how the others make way, and how the
 * list scrolls.
 */
import { expect, it } from 'vitest'
import { dropIndex, edgeScroll, makeWay, moveRow, revealRow } from './sorting'

// Downwards the next place is taken beyond 0.6 of a row, upwards beyond 0.4; exactly on the limit
// the row stays. Far drags end at the first or last place.
it.each([
  [2, 0, 2],
  [2, 0.6, 2],
  [2, 0.61, 3],
  [2, 1.6, 3],
  [2, 1.61, 4],
  [2, 9, 4],
  [2, -0.4, 2],
  [2, -0.41, 1],
  [2, -1.4, 1],
  [2, -1.41, 0],
  [2, -9, 0],
])('drops row %d, dragged by %d rows, at place %d of five', (from, rows, place) => {
  expect(dropIndex(from, rows, 5)).toBe(place)
})

it.each([
  [1, 3, ['a', 'c', 'd', 'b', 'e']],
  [3, 0, ['d', 'a', 'b', 'c', 'e']],
  [2, 2, ['a', 'b', 'c', 'd', 'e']],
])('moves row %d to place %d, where the others have made way', (from, to, order) => {
  const list = ['a', 'b', 'c', 'd', 'e']
  expect(moveRow(list, from, to)).toEqual(order)
  // Where each row is seen before the list is reordered. From 1 to 3, rows 2 and 3 go up by one,
  // which must match what moveRow returns, or rows would jump on dropping.
  const seen = list.map((_, row) => (row === from ? to : row + makeWay(row, from, to)))
  expect(seen.map((place) => order[place])).toEqual(list)
})

it('scrolls only near an edge, and faster closer to it', () => {
  expect(edgeScroll(300, 600)).toBe(0)
  expect(edgeScroll(40, 600)).toBeLessThan(0)
  expect(edgeScroll(595, 600)).toBeGreaterThan(edgeScroll(560, 600))
  expect(edgeScroll(900, 600)).toBe(edgeScroll(600, 600))
})

it.each([
  [5, 100, 100],
  [0, 100, 0],
  [12, 100, 260],
])('shows row %d of 50 points from offset %d at offset %d', (row, offset, revealed) => {
  expect(revealRow(row, 50, offset, 390)).toBe(revealed)
})
