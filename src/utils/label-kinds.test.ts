import { expect, test } from 'vitest'
import type { LabelOptions } from '@/types/record'
import { groupLabels, inOrder, isLabel, isLabelGroup, isList } from './label-kinds'

const row = (id: string, options: LabelOptions = {}) => ({ id, label: '', content: id, options })

test.each<[LabelOptions, [label: boolean, list: boolean, group: boolean]]>([
  [{ type: 'item' }, [true, false, false]],
  [{}, [true, false, false]],
  [{ type: 'ranking' }, [false, true, false]],
  [{ type: 'channel' }, [false, false, false]],
  [{ type: 'favorite' }, [false, false, false]],
  [{ labelGroup: true }, [false, false, true]],
])('%o', (options, kinds) => {
  expect([isLabel, isList, isLabelGroup].map((is) => is({ options }))).toEqual(kinds)
})

test('labels stand under their groups, those of lost groups among the others', () => {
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
  expect(shape([row('c', { groupId: 'high' })])).toEqual([
    ['high', 'c'],
    ['', ''],
  ])
})

test('a higher place comes first, none counts as 0', () => {
  const rows = [row('x'), row('y', { priority: 1 }), row('z', { priority: 0 })]
  expect(inOrder(rows, 'priority').map(({ id }) => id)).toEqual(['y', 'x', 'z'])
})
