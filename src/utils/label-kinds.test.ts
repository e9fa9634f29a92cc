/*
 * Checks how rows of the label table are told apart, grouped and ordered. The rows come from one
 * helper and differ only in their options, which alone decide all three.
 */
import { expect, test } from 'vitest'
import type { LabelOptions } from '@/types/record'
import { groupLabels, inOrder, kindOf, type LabelRowKind } from './label-kinds'

const row = (id: string, options: LabelOptions = {}) => ({ id, label: '', content: id, options })

test.each<[LabelOptions, LabelRowKind]>([
  [{ type: 'item' }, 'label'],
  [{}, 'label'],
  [{ type: 'ranking' }, 'list'],
  [{ type: 'channel' }, 'channel'],
  [{ type: 'favorite' }, 'collected'],
  [{ labelGroup: true }, 'group'],
])('%o', (options, kind) => {
  expect(kindOf({ options })).toBe(kind)
})

test('labels stand under their groups, those of lost groups among the others', () => {
  // `low` has no order and counts as 0, so `high` comes first; `hollow` has no labels and drops
  // out.
  const groups = [row('low'), row('high', { groupOrder: 2 }), row('hollow', { groupOrder: 3 })]
  const labels = [
    row('a', { groupId: 'low' }),
    row('b', { groupId: 'gone' }),
    row('c', { groupId: 'high' }),
    row('d', { groupId: 'low' }),
    row('e', { groupId: '' }),
  ]
  const shape = (of: typeof labels) =>
    groupLabels(of, groups).map(({ id, labels: own }) => [id, own.map((label) => label.id).join()])
  expect(shape(labels)).toEqual([
    ['high', 'c'],
    ['low', 'a,d'],
    ['', 'b,e'],
  ])
  expect(shape([row('b')])).toEqual([['', 'b']])
  // The section without a group stays at the end even when it is empty.
  expect(shape([row('c', { groupId: 'high' })])).toEqual([
    ['high', 'c'],
    ['', ''],
  ])
})

test('a higher place comes first, none counts as 0', () => {
  // `x` and `z` both count as 0, and the stable sort keeps them as they came.
  const rows = [row('x'), row('y', { priority: 1 }), row('z', { priority: 0 })]
  expect(inOrder(rows, 'priority').map(({ id }) => id)).toEqual(['y', 'x', 'z'])
})
