import { expect, test } from 'vitest'
import type { LabelOptions, LabelRef } from '@/types/record'
import type { Database } from './database'
import { readLabelUses } from './label-uses'
import {
  arrangeListItems,
  arrangeUserLabels,
  clearGroupIdForLabels,
  deleteUserLabelById,
  insertUserLabel,
  renameUserLabelById,
  setLabelInfoById,
  setUserItemChannelByChannel,
  setUserItemLabelByLabel,
  setUserLabelById,
  setUserLabelsByItemId,
  takeLabelFromFeeds,
} from './labels'
import { countListWorks } from './list-works'
import { databaseWith, ME, rename } from './test-database'
import type { NewRow } from './writer'

const ref = (id: string, content = id): LabelRef => ({ id, label: '', content })

const withLabels = async (
  labels: readonly Partial<NewRow<'user_labels'>>[],
  items: readonly Partial<NewRow<'user_items'>>[] = [],
): Promise<Database> => {
  const database = await databaseWith(items)
  const rows = labels.map((label, i) => ({ id: `l${i}`, owner: ME, content: `L${i}`, ...label }))
  await database.write((writer) => writer.insert('user_labels', rows))
  return database
}

const labelOf = async (database: Database, id: string) =>
  (await database.get('user_labels').find(id)).toPureData()

const itemOf = async (database: Database, id: string) =>
  (await database.get('user_items').find(id)).toPureData()

test.each<[string, LabelOptions, number]>([
  ['a label', { type: 'item' }, 201],
  ['a label without a type', {}, 201],
  ['a group', { labelGroup: true }, 201],
  ['a list', { type: 'ranking' }, 200],
  ['a channel', { type: 'channel' }, 200],
  ['a collected ranking', { type: 'favorite' }, 200],
])('a new label named like %s', async (_, options, expected) => {
  const database = await withLabels([{ content: 'Same', options }])
  expect(await insertUserLabel(database, { id: 'new', content: 'Same' })).toBe(expected)
  // A rename meets every kind of row.
  const other = { id: 'new', content: 'Other' }
  if (expected === 201) await insertUserLabel(database, other)
  expect(await renameUserLabelById(database, { ...other, content: 'Same' })).toBe(201)
  if (expected === 200) {
    expect(await labelOf(database, 'new')).toEqual({
      id: 'new',
      owner: ME,
      content: 'Same',
      label: '',
      options: {},
      items: [],
    })
  }
})

test('another user may have the same names', async () => {
  const database = await withLabels([{ content: 'Same', owner: 'you' }, {}])
  expect(await renameUserLabelById(database, { id: 'l1', content: 'Same' })).toBe(200)
  expect(await setUserLabelById(database, { id: 'l1', content: 'Same' })).toBe(200)
})

test('a new name reaches every record and note that carries the label', async () => {
  const carriers = Array.from({ length: 1200 }, (_, i) => ({
    id: `i${i}`,
    label_info: [ref('x'), ref('l0', 'Old')],
  }))
  const database = await withLabels([{}, { content: 'Taken' }], carriers)
  const note = { id: 'n', owner: ME, label_info: [ref('l0', 'Old')] }
  await database.write((writer) => writer.insert('feeds', [note]))
  expect(await renameUserLabelById(database, { id: 'l0', content: 'Taken' })).toBe(201)
  expect(await renameUserLabelById(database, { id: 'l0', content: '新' })).toBe(200)
  const items = await database.get('user_items').query().fetch()
  const named = items.filter(({ labelInfo }) => labelInfo[1]?.content === '新')
  expect([named.length, named[0]?.labelInfo[0]]).toEqual([1200, ref('x')])
  expect((await database.get('feeds').find('n')).labelInfo).toEqual([ref('l0', '新')])
  await expect(renameUserLabelById(database, { id: 'no', content: 'x' })).rejects.toThrow('no row')
})

test('an update replaces what is given, and its failure reaches the caller', async () => {
  const options = { type: 'item', img: 'cover', labelPriority: 2 } as const
  const database = await withLabels([{ options, label: 'L', items: [{ id: 'a' }] }, {}])
  const change = { id: 'l0', content: '', options: { type: 'item' }, items: [] } as const
  expect(await setUserLabelById(database, { ...change, items: [] })).toBe(200)
  expect(await labelOf(database, 'l0')).toMatchObject({
    content: 'L0',
    label: 'L',
    options: { type: 'item' },
    items: [],
  })
  expect(await setUserLabelById(database, { id: 'l0', content: 'L1' })).toBe(201)
  await expect(setUserLabelById(database, { id: 'no' })).rejects.toThrow('no row')

  const model = await database.get('user_labels').find('l1')
  await model.updateInfo({ content: 'Own', options: { type: 'channel', source: 'qq' } })
  expect(await labelOf(database, 'l1')).toMatchObject({ content: 'Own', options: { source: 'qq' } })
  await deleteUserLabelById(database, 'l1')
  await expect(deleteUserLabelById(database, 'l1')).rejects.toThrow('no row')
  await expect(model.updateInfo({ content: 'Lost' })).rejects.toThrow('no row')
})

test('members of a group are free when it goes, those of a group with a similar id stay', async () => {
  const inGroup = (groupId: string) => ({ options: { type: 'item' as const, groupId } })
  const database = await withLabels([inGroup('g_1'), inGroup('gx1'), inGroup('g_1')])
  await clearGroupIdForLabels(database, 'g_1')
  const groups = await Promise.all(
    ['l0', 'l1', 'l2'].map(async (id) => (await labelOf(database, id)).options),
  )
  expect(groups).toEqual([{ type: 'item' }, { type: 'item', groupId: 'gx1' }, { type: 'item' }])
})

test('labels, channels and lists are given and taken in one write', async () => {
  const database = await withLabels(
    [{ items: [{ id: 'item0' }, { id: 'x' }] }, { items: [{ id: 'x' }] }, { owner: 'you' }],
    [
      { channel: 'qq,,iqiyi,qq', label_info: [ref('l0'), ref('l1')] },
      { channel: 'qq' },
      { channel: '' },
      { owner: 'you' },
    ],
  )
  const refs = (...ids: string[]) => ids.map((id) => ({ id }))
  await setUserItemChannelByChannel(database, 'qq', {
    add: refs('item1', 'item2', 'item3'),
    delete: refs('item0'),
  })
  await setUserItemLabelByLabel(database, { ...ref('l0'), options: {} } as LabelRef, {
    add: refs('item1', 'item3'),
    delete: refs('item0'),
  })
  // One that has the label already keeps it once.
  await setUserItemLabelByLabel(database, ref('l0'), { add: refs('item1'), delete: [] })
  const items = await Promise.all(['0', '1', '2', '3'].map((n) => itemOf(database, `item${n}`)))
  expect(items.map(({ channel }) => channel)).toEqual(['iqiyi', 'qq', 'qq', ''])
  expect(items.map(({ labelInfo }) => labelInfo)).toEqual([[ref('l1')], [ref('l0')], [], []])

  const lists = { add: refs('l1', 'l2'), delete: refs('l0') }
  await setUserLabelsByItemId(database, 'item0', lists)
  await setUserLabelsByItemId(database, 'item0', lists)
  const members = await Promise.all(
    ['l0', 'l1', 'l2'].map(async (id) => (await labelOf(database, id)).items),
  )
  expect(members).toEqual([refs('x'), refs('x', 'item0'), []])
})

test('the label list of one record is replaced', async () => {
  const database = await databaseWith([{}])
  await setLabelInfoById(database, 'item0', [ref('a')])
  expect((await itemOf(database, 'item0')).labelInfo).toEqual([ref('a')])
  await expect(setLabelInfoById(database, 'no', [])).rejects.toThrow('no row')
})

test('an order is stored with the removals, and nothing else of the rows changes', async () => {
  const options: LabelOptions = { type: 'item', groupId: 'g', labelPriority: 9 }
  const database = await withLabels([{ options }, { options }, { options }])
  await arrangeUserLabels(database, 'labelPriority', ['l2', 'l0'], ['l1'])
  expect((await labelOf(database, 'l2')).options).toEqual({ ...options, labelPriority: 2 })
  expect((await labelOf(database, 'l0')).options).toEqual({ ...options, labelPriority: 1 })
  await expect(labelOf(database, 'l1')).rejects.toThrow('no row')
})

test('a list takes its new order and keeps what was added and taken off meanwhile', async () => {
  const items = ['a', 'gone', 'b', 'arrived'].map((id) => ({ id }))
  const database = await withLabels([{ items }])
  await arrangeListItems(database, 'l0', ['new', 'off', 'b', 'a'], ['a', 'gone', 'b', 'off'])
  const stored = (await labelOf(database, 'l0')).items.map(({ id }) => id)
  expect(stored).toEqual(['new', 'b', 'a', 'arrived'])
  await expect(arrangeListItems(database, 'no', [], [])).rejects.toThrow('no row')
})

test('a list counts the works that are there', async () => {
  const entries = (...ids: string[]) => ({ items: ids.map((id) => ({ id })) })
  const database = await withLabels(
    [entries('item0', 'gone', 'item1', ''), entries('item1'), entries('gone'), {}],
    [{}, {}],
  )
  await database.write((writer) => writer.markDeleted('user_items', ['item1']))
  expect([...(await countListWorks(database, ME))]).toEqual([['l0', 1]])
})

test('labels know the works and notes that carry them', async () => {
  const database = await withLabels(
    [],
    [{ label_info: [ref('l0'), ref('l1')] }, { label_info: [ref('l1')] }, { owner: 'you' }],
  )
  const notes = ['n0', 'n1'].map((id) => ({ id, owner: ME, label_info: [ref('l0'), ref('l2')] }))
  await database.write((writer) => writer.insert('feeds', notes))
  await takeLabelFromFeeds(database, 'l0', [{ id: 'n1' }])
  const uses = await readLabelUses(database, ME)
  const told = [...uses].map(([id, { itemList, feedList }]) =>
    [id, ...itemList.map((item) => item.id), ...feedList.map((feed) => feed.id)].join(' '),
  )
  expect(told.sort()).toEqual(['l0 item0 n0', 'l1 item0 item1', 'l2 n0 n1'])
})

test.each<[string, string, (database: Database) => Promise<unknown>, object]>([
  [
    'a label for a work',
    'item0',
    (database) =>
      setUserItemLabelByLabel(database, ref('l0'), { add: [{ id: 'item0' }], delete: [] }),
    { labels: ['l0', 'l1'] },
  ],
  [
    'a list for a work',
    'l0',
    (database) => setUserLabelsByItemId(database, 'item0', { add: [{ id: 'l0' }], delete: [] }),
    { listed: ['item0'] },
  ],
  [
    'an order',
    'l0',
    (database) => arrangeUserLabels(database, 'priority', ['l0', 'l1']),
    { priority: 2 },
  ],
])(
  '%s counts when a sync that comes first gives the row another id',
  async (_, id, change, expected) => {
    const database = await withLabels([{}, {}], [{ label_info: [ref('l1')] }])
    const changed = change(database)
    const renamed = rename(database, id, 'next')
    await Promise.all([changed, renamed])
    const [item, label] = [await itemOf(database, 'item0'), await labelOf(database, 'l0')]
    const found = {
      labels: item.labelInfo.map((entry) => entry.id).sort(),
      listed: label.items.map((entry) => entry.id),
      priority: label.options.priority,
    }
    expect(found).toMatchObject(expected)
  },
)
