/*
 * Checks the padding of grids and the sorting by date, newest first, with the fallbacks for
 * entries that lack the date asked for.
 */
import { expect, it } from 'vitest'
import { fillWrap, sortBookListByDateTime } from './lists'

it('fills the last row of a grid and leaves full rows alone', () => {
  const filler = { id: 'empty' }
  const list = [1, 2, 3, 4].map((n) => ({ id: String(n) }))
  // Four entries in three columns leave one in the last row, so two fillers follow.
  expect(fillWrap(list, 3, filler).slice(4)).toEqual([filler, filler])
  expect(fillWrap(list, 4)).toEqual(list)
  expect(fillWrap([], 3)).toEqual([])
  expect(list).toHaveLength(4)
})

it('sorts in place by the key, else by the info, else by the creation', () => {
  const list = [
    { title: 'created', createdAt: '2024-01-02T00:00:00Z' },
    { title: 'own', etime: '2024-01-04T00:00:00Z', createdAt: '2030-01-01T00:00:00Z' },
    { title: 'unset', etime: '', info: { etime: new Date('2024-01-03T00:00:00Z') } },
    { title: 'same a', createdAt: '2024-01-01T00:00:00Z' },
    { title: 'same b', createdAt: '2024-01-01T08:00:00+08:00' },
  ]
  expect(sortBookListByDateTime(list, 'etime')).toBe(list)
  expect(list.map(({ title }) => title)).toEqual(['own', 'unset', 'created', 'same b', 'same a'])
})

it('keeps the round that is still running first', () => {
  const rounds = [
    { stime: '2023-01-01', etime: '2023-02-01' },
    { stime: '2024-01-01', etime: null },
    { stime: '2022-01-01', etime: '2022-02-01' },
  ]
  expect(sortBookListByDateTime([...rounds], 'etime')).toEqual([rounds[1], rounds[0], rounds[2]])
})
