import { expect, test } from 'vitest'
import type { Database } from '@/db/database'
import { databaseWith, ME } from '@/db/test-database'
import type { LabelOptions, UserLabel } from '@/types/record'
import { isLabel, kindOf } from '@/utils/label-kinds'
import { addLabel, addList, editLabel, onLabelMade, renameList } from './label-changes'

const rows: [name: string, options: LabelOptions][] = [
  ['科幻', { type: 'item', labelPriority: 1 }],
  ['小说', { type: 'item', labelPriority: 2 }],
  ['Group', { labelGroup: true }],
  ['Best', { type: 'ranking', priority: 1 }],
  ['Cinema', { type: 'channel' }],
]

async function readAll(database: Database): Promise<UserLabel[]> {
  const stored = await database
    .get('user_labels')
    .query((query) => query.orderBy('created_at', 'desc'))
    .fetch()
  return stored.map((row) => row.toPureData())
}

async function start() {
  const database = await databaseWith()
  const stored = rows.map(([content, options], i) => ({ id: `l${i}`, owner: ME, content, options }))
  await database.write((writer) => writer.insert('user_labels', stored))
  const all = await readAll(database)
  const named = (name: string): UserLabel => {
    const found = all.find(({ content }) => content === name)
    if (!found) throw new Error(name)
    return found
  }
  return {
    database,
    labels: all.filter(isLabel),
    lists: all.filter((row) => kindOf(row) === 'list'),
    named,
  }
}

const LONG = '长'.repeat(40)

test.each<[name: string, added: string, edited: string]>([
  [' New ', '', ''],
  ['"a", \'b\' \\ 🎉 %_', '', ''],
  [LONG, '', ''],
  [`${LONG}长`, 'label_input_check', 'label_input_check'],
  ['x'.repeat(200), 'label_input_check', 'label_input_check'],
  ['  ', 'label_input_check', 'label_input_check'],
  ['#', 'label_input_check', 'label_input_check'],
  ['小说', 'label_error_duplicate', 'label_error_duplicate'],
  ['Group', 'label_error_duplicate', 'label_error_duplicate'],
  // A rename takes no name that any other row has.
  ['Best', '', 'label_error_duplicate'],
  ['Cinema', '', 'label_error_duplicate'],
])('a label called %j', async (name, added, edited) => {
  const { database, labels, named } = await start()
  expect((await editLabel(database, labels, named('科幻'), name, '')) ?? '').toBe(edited)
  const again = await start()
  expect((await addLabel(again.database, again.labels, name, 'l2')) ?? '').toBe(added)
  const after = await readAll(again.database)
  const [newest] = after.filter((row) => !rows.some((_, i) => row.id === `l${i}`))
  expect(newest && [newest.content, newest.options]).toEqual(
    added ? undefined : [name.trim(), { type: 'item', labelPriority: 3, groupId: 'l2' }],
  )
})

test('an edit moves a label and keeps what else it has', async () => {
  const { database, labels, named } = await start()
  const label = named('科幻')
  expect(await editLabel(database, labels, label, '科幻', 'l2')).toBeUndefined()
  const [moved] = (await readAll(database)).filter(({ id }) => id === label.id)
  expect(moved?.options).toEqual({ type: 'item', labelPriority: 1, groupId: 'l2' })
})

test.each<[name: string, added: string, renamed: string]>([
  ['Next', '', ''],
  ['#', 'rank_input_error_msg', ''],
  ['', 'rank_input_error_msg', 'rank_input_error_msg'],
  [`${LONG}长`, 'rank_input_error_msg', 'rank_input_error_msg'],
  ['Best', 'label_error_duplicate', 'label_error_duplicate'],
  ['科幻', 'label_error_duplicate', 'label_error_duplicate'],
  ['Cinema', '', 'label_error_duplicate'],
])('a list called %j', async (name, added, renamed) => {
  const { database, lists, named } = await start()
  expect((await renameList(database, lists, named('Best').id, name)) ?? '').toBe(renamed)
  const again = await start()
  expect((await addList(again.database, again.lists, name)) ?? '').toBe(added)
})

test('only the upper one of two pickers takes what is made over it', async () => {
  const { database, labels } = await start()
  const lower: string[] = []
  const upper: string[] = []
  const leaveLower = onLabelMade((id) => lower.push(id))
  const leaveUpper = onLabelMade((id) => upper.push(id))
  await addLabel(database, labels, '一', '')
  leaveUpper()
  await addLabel(database, labels, '二', '')
  leaveLower()
  expect([lower.length, upper.length]).toEqual([1, 1])
})
