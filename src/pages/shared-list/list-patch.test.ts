import { expect, test } from 'vitest'
import { type ListedItem, patchOf } from './list-patch'

const saved = (id: string): ListedItem => ({ id, title: id, author: '' })
const added = (id: string): ListedItem => ({ ...saved(id), userItemId: `record of ${id}` })
const sent = (clientKey: string) => ({ clientKey, userItemId: `record of ${clientKey}` })

test('tells the server only what has changed in a list', () => {
  const rows = [added('new_2'), saved('b'), added('new_1')]
  const change = { rows, removed: [saved('a')], sorted: false }
  const patch = { added: [sent('new_2'), sent('new_1')], removed: ['a'], order: [] }
  expect(patchOf(change)).toEqual(patch)
  expect(patchOf({ ...change, sorted: true })).toEqual({ ...patch, order: ['new_2', 'b', 'new_1'] })
})
