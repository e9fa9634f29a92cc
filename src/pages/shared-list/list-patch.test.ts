import { expect, test } from 'vitest'
import { changesOf, type ListedItem, movedIds, patchOf } from './list-patch'

const saved = (id: string): ListedItem => ({ id, title: id, author: '' })
const added = (id: string): ListedItem => ({ ...saved(id), userItemId: `record of ${id}` })
const sent = (clientKey: string) => ({ clientKey, userItemId: `record of ${clientKey}` })

test('tells the server only what has changed in a list', () => {
  const rows = [added('new_2'), saved('b'), added('new_1')]
  const change = { stored: [saved('a'), saved('b')], rows, removed: [saved('a')], sorted: false }
  const patch = { added: [sent('new_2'), sent('new_1')], removed: ['a'], order: [], moved: [] }
  expect(patchOf(change)).toEqual(patch)
  expect(patchOf({ ...change, sorted: true })).toEqual({ ...patch, order: ['new_2', 'b', 'new_1'] })
})

test.each([
  ['abcd', 'dabc', 'd'],
  ['abcd', 'bacd', 'b'],
  ['abcd', 'bcda', 'a'],
  ['abcdef', 'fdabce', 'fd'],
  ['abcd', 'ncxa', 'c'],
  ['abcd', 'abcd', ''],
])('of %s, put in the order %s, somebody has moved %s', (before, after, moved) => {
  expect(movedIds([...before], [...after]).join('')).toBe(moved)
})

test('of the settings only what was changed is told', () => {
  const form = { title: 't', description: 'd', cover: 'c', visibility: 1 } as const
  expect(changesOf(form, { ...form })).toEqual({})
  expect(changesOf(form, { ...form, cover: '', visibility: 0 })).toEqual({
    cover: '',
    visibility: 0,
  })
})
