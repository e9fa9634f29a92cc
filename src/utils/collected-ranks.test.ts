/*
 * Checks that a collected work counts as done only when catalogue and number both match a record,
 * also where the number 123 meets the text '123'.
 */
import { expect, test } from 'vitest'
import { collectedWorks, isDone } from './collected-ranks'

const DOUBAN = [{ id: 123, origin: 'douban' }]

test.each<[string, unknown, { did: string; origin: string }, boolean]>([
  ['the same work', DOUBAN, { did: '123', origin: 'douban' }, true],
  ['another catalogue', DOUBAN, { did: '123', origin: 'tmdb' }, false],
  ['a work typed in by hand', [{ id: '9', origin: 'local' }], { did: '9', origin: 'local' }, true],
  ['no catalogue at all', null, { did: '', origin: '' }, false],
  ['damaged entries', [null, {}, 'x'], { did: '', origin: '' }, false],
])('a collected work is done by the record: %s', (_, originList, own, expected) => {
  // If no work came back, the result would be undefined and fail even the cases expecting false.
  const [work] = collectedWorks({ items: [{ id: '1', originList }] })
  expect(work && isDone(work, [own])).toBe(expected)
})
