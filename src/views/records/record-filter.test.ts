/*
 * Checks how the parameters of a screen become a filter, and which stored rating codes a choice of
 * stars turns into for the database.
 */
import { expect, test } from 'vitest'
import { from } from '@/db/sql-builder'
import {
  buildThumbQueryCondition,
  countActiveRecordFilters,
  createEmptyRecordFilter,
  type RecordFilterParams,
  resolveInitialRecordFilter,
} from './record-filter'

test.each<[RecordFilterParams, object]>([
  [
    { type: 'done', mode: 'book' },
    { type: 'book', mode: 'done' },
  ],
  [
    { type: 'book', mode: 'done' },
    { type: 'book', mode: 'done' },
  ],
  [
    { year: '2024', thumb: 5, shia: 0 },
    { selectYear: 2024, thumb: 5 },
  ],
  [
    { thumb: 'unset', label: 'a', channel: 'unset' },
    { thumb: 'unset', itemLabel: 'a', itemChannel: 'unset' },
  ],
  [{ year: 'x', type: 'nothing', group: '' }, {}],
])('a list opened with %o begins with its filter', (params, active) => {
  const filter = resolveInitialRecordFilter(params)
  expect(filter).toEqual({ ...createEmptyRecordFilter(), ...active })
  // Fields that the parameters leave out, or fill with something unusable such as a shia of 0,
  // hold -1 and are not counted.
  expect(countActiveRecordFilters(filter)).toBe(Object.keys(active).length)
})

// Three stars ask for 30, the code of today, and for 1, the old one; 4.5 has no old code.
test.each([
  [-1, []],
  [0, []],
  ['unset' as const, [-1]],
  [1, [10, 0]],
  [3, [30, 1]],
  [4, [40]],
  [4.5, [45]],
  [0.5, [5]],
])('the rating %j asks the database for the codes %o', (thumb, codes) => {
  const query = buildThumbQueryCondition(from('user_items'), thumb)
  // The first bound value is not a rating code, so it is cut off.
  expect(query.select('id').compile().parameters.slice(1)).toEqual(codes)
})
