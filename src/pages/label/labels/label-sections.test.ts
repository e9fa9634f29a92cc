/*
 * Checks how flat rows of labels and groups become ordered sections, and how those become the
 * lines of a list. The helpers build rows with little more than an id and options, and each
 * section is flattened to a string such as 'B 2 new old': its content, its count, then the ids of
 * its labels. A single comparison so covers order, membership and counts.
 */
import { expect, test } from 'vitest'
import type { LabelOptions, UserLabel } from '@/types/record'
import { groupLabelSections, labelTabRows } from './label-sections'

const row = (id: string, options: LabelOptions = {}): UserLabel => ({
  id,
  owner: 'me',
  label: '',
  content: id,
  options,
  items: [],
})
const group = (id: string, groupOrder: number) => row(id, { labelGroup: true, groupOrder })

const shown = (rows: UserLabel[], text = '') =>
  groupLabelSections(rows, text, 'No group').sections.map(({ group, labels }) =>
    [`${group.content} ${group.labelCount}`, ...labels.map(({ id }) => id)].join(' '),
  )

test('labels stand under their groups, both in the order that the user gave them', () => {
  const rows = [
    group('A', 2),
    group('B', 5),
    row('old', { groupId: 'B' }),
    row('new', { groupId: 'B', labelPriority: 3 }),
    row('lost', { groupId: 'gone' }),
    row('newer', { labelPriority: 1 }),
  ]
  // B leads with groupOrder 5 against 2. 'lost' names a group that has no row, so it counts as
  // ungrouped.
  expect(shown(rows)).toEqual(['B 2 new old', 'A 0', 'No group 2 newer lost'])
  expect(shown(rows.slice(0, 4))).toEqual(['B 2 new old', 'A 0', 'No group 0'])
  expect(shown([row('one')])).toEqual(['No group 1 one'])
  expect(shown([])).toEqual([])
  expect(shown(rows, 'new')).toEqual(['B 1 new', 'No group 1 newer'])
  // A search looks at the labels alone, so the name of a group finds nothing.
  expect(shown(rows, 'B')).toEqual([])
})

test('a folded section is its header alone; the others have two labels a row', () => {
  const labels = ['a', 'b', 'c'].map((id) => row(id, { groupId: 'B' }))
  const { sections } = groupLabelSections([group('B', 1), row('x'), ...labels], '', 'No group')
  expect(labelTabRows(sections, (id) => id === 'B').map(({ key }) => key)).toEqual([
    'header_B',
    'row_a_b',
    'row_c',
    'header___ungrouped__',
  ])
})
