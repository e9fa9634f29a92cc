/*
 * Pins down the order of sorted records, including ties and missing values, and how a choice or a
 * stored value becomes a sort.
 */
import { expect, test } from 'vitest'
import {
  getRecordSortIconName,
  normalizeRecordSort,
  type RecordSort,
  selectRecordSortField,
  sortRecords,
} from './record-sort'

/**
 * Two rows share the id b and differ only in shua; d has no createdAt, and e has a thumb of -1.
 */
const RECORDS = [
  { id: 'e', createdAt: 1, thumb: -1 },
  { id: 'c', createdAt: 2, thumb: 30, etime: '2024-01-02T00:00:00Z' },
  { id: 'b', createdAt: 2, thumb: 1, shua: 1 },
  { id: 'b', createdAt: 2, thumb: 1, shua: 0 },
  { id: 'a', createdAt: 3, thumb: 50, etime: '2024-01-01T00:00:00Z' },
  { id: 'd', thumb: 45 },
]

// Ties go by id, then shua, in both directions: b0 b1 c. Thumbs 1 and 30 tie as well. Missing
// values stay last either way; among them the later createdAt leads, hence b, e, d for etime.
test.each<[RecordSort, string]>([
  [{ field: 'createdAt', order: 'desc' }, 'a b0 b1 c e d'],
  [{ field: 'createdAt', order: 'asc' }, 'e b0 b1 c a d'],
  [{ field: 'thumb', order: 'desc' }, 'a d b0 b1 c e'],
  [{ field: 'thumb', order: 'asc' }, 'b0 b1 c d a e'],
  [{ field: 'etime', order: 'asc' }, 'a c b0 b1 e d'],
])('records sort by %o', (sort, order) => {
  const given = [...RECORDS]
  const sorted = sortRecords(given, sort).map(({ id, shua = '' }) => `${id}${shua}`)
  expect(sorted.join(' ')).toBe(order)
  // The caller's array must keep its order.
  expect(given).toEqual(RECORDS)
})

test('choosing the present field turns the order round, another one starts anew', () => {
  // No sort counts as createdAt descending, so choosing createdAt turns it to ascending.
  const turned = selectRecordSortField(undefined, 'createdAt')
  expect(turned).toEqual({ field: 'createdAt', order: 'asc' })
  expect(getRecordSortIconName(turned)).toBe('sort-ascending')
  expect(selectRecordSortField(turned, 'thumb')).toEqual({ field: 'thumb', order: 'desc' })
  // A field that is not offered leaves the sort as it was.
  expect(selectRecordSortField(turned, 'title')).toEqual(turned)
})

test.each([null, [], 'etime', { field: 'title', order: 'asc' }])(
  'the stored sort %j is none',
  (s) => {
    expect(normalizeRecordSort(s)).toEqual({ field: 'createdAt', order: 'desc' })
  },
)
