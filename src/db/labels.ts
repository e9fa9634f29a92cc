import type { LabelOptions, LabelRef, UserLabel } from '@/types/record'
import { parseChannels } from '@/utils/channels'
import { batches } from '@/utils/lists'
import { readObject } from './columns'
import { convertUserLabelToRecord } from './conversions'
import type { Database } from './database'
import { readLabels, readMembers } from './entries'
import { inList } from './json-rows'
import { KIND } from './of-kind'
import type { Row, TableName } from './schema'
import { likeText } from './sql-builder'
import { ownerOf } from './user-record'
import type { RowChange, Writer } from './writer'

/** 201: the name is taken. */
export type LabelAnswer = 200 | 201

interface Ref {
  id: string
}

/** What is added to, and what is taken from. */
export interface MemberChange {
  add: readonly Ref[]
  delete: readonly Ref[]
}

const idsOf = (refs: readonly Ref[]): string[] => refs.map(({ id }) => id)

type ColumnOf<T extends TableName> = keyof Row<T> & string
type Cell<T extends TableName, C extends ColumnOf<T>> = Pick<Row<T>, C | 'id'>

/**
 * Changes a column in the owner's rows among the given ids, read and written together. Thousands of
 * works may carry a label: nothing else of them is read.
 */
async function changeRows<T extends TableName, C extends ColumnOf<T>>(
  writer: Writer,
  table: T,
  owner: string,
  ids: readonly string[],
  column: C,
  change: (row: Cell<T, C>) => RowChange<T>,
): Promise<void> {
  for (const batch of batches(ids)) {
    const given = [owner, JSON.stringify(batch)]
    const rows = await writer.rows(table, `owner = ? AND id IN ${inList}`, given, ['id', column])
    await writer.updateAll(
      table,
      rows.map((row) => ({ ...change(row), id: row.id })),
    )
  }
}

/** The ids of the owner's rows whose column holds the text. */
async function idsWith(
  writer: Writer,
  table: TableName,
  owner: string,
  column: string,
  text: string,
): Promise<string[]> {
  const rows = await writer.all<Ref>(
    `SELECT id FROM ${table}
     WHERE owner = ? AND _status != 'deleted' AND ${column} LIKE ? ESCAPE '\\'`,
    [owner, `%${likeText(text)}%`],
  )
  return idsOf(rows)
}

/** Replaces the labels of a record. */
export const setLabelInfoById = (
  database: Database,
  itemId: string,
  labelInfo: LabelRef[],
): Promise<void> =>
  database.write((writer) => writer.update('user_items', itemId, { label_info: labelInfo }))

/** Adds something to rows and takes it from others, in one write. */
async function changeMembers<T extends TableName, C extends ColumnOf<T>>(
  database: Database,
  table: T,
  column: C,
  { add, delete: taken }: MemberChange,
  change: (row: Cell<T, C>, isAdded: boolean, isDeleted: boolean) => RowChange<T>,
): Promise<void> {
  const owner = await ownerOf(database)
  await database.write(async (writer, database) => {
    // Not before: a sync that comes first can give rows other ids.
    const [added, deleted] = [add, taken].map((refs) => new Set(idsOf(database.presentRefs(refs))))
    await changeRows(writer, table, owner, [...added, ...deleted], column, (row) =>
      change(row, added.has(row.id), deleted.has(row.id)),
    )
  })
}

/** Gives a label to records and takes it from others. */
export const setUserItemLabelByLabel = (
  database: Database,
  { id: given, label, content }: LabelRef,
  members: MemberChange,
): Promise<void> =>
  changeMembers(
    database,
    'user_items',
    'label_info',
    members,
    ({ label_info }, isAdded, isDeleted) => {
      const id = database.presentId(given)
      const labels = readLabels(label_info)
      const kept = isDeleted ? labels.filter((entry) => entry.id !== id) : labels
      const isMissing = isAdded && !kept.some((entry) => entry.id === id)
      return { label_info: isMissing ? [...kept, { id, label, content }] : kept }
    },
  )

/** Gives a channel to records and takes it from others. */
export const setUserItemChannelByChannel = (
  database: Database,
  given: string,
  members: MemberChange,
): Promise<void> =>
  changeMembers(database, 'user_items', 'channel', members, (row, isAdded, isDeleted) => {
    const channel = database.presentId(given)
    const present = parseChannels(row.channel)
    const kept = isDeleted ? present.filter((value) => value !== channel) : present
    const next = isAdded && !kept.includes(channel) ? [...kept, channel] : kept
    return { channel: next.join(',') }
  })

/** Puts a record at the end of lists and takes it from others. */
export const setUserLabelsByItemId = (
  database: Database,
  given: string,
  members: MemberChange,
): Promise<void> =>
  changeMembers(database, 'user_labels', 'items', members, (row, isAdded, isDeleted) => {
    const itemId = database.presentId(given)
    const items = readMembers(row.items)
    const kept = isDeleted ? items.filter(({ id }) => id !== itemId) : items
    const isMissing = isAdded && !kept.some(({ id }) => id === itemId)
    return { items: isMissing ? [...kept, { id: itemId }] : kept }
  })

/** A new label may be called like a list, a channel or a collected ranking, but not like a label or a group. */
export async function insertUserLabel(
  database: Database,
  label: Pick<UserLabel, 'id' | 'content'> & Partial<UserLabel>,
): Promise<LabelAnswer> {
  const owner = await ownerOf(database)
  return database.write(async (writer) => {
    const [taken] = await writer.all(
      `SELECT 1 FROM user_labels
       WHERE owner = ? AND content = ? AND _status != 'deleted' AND ${KIND} IN ('label', 'group')
       LIMIT 1`,
      [owner, label.content],
    )
    if (taken) return 201
    await writer.insert('user_labels', [convertUserLabelToRecord({ ...label, owner })])
    return 200
  })
}

/** Whether another row of the same owner, of whatever kind, has the name. */
async function isNameTaken(
  writer: Writer,
  { owner, id }: Row<'user_labels'>,
  content: string,
): Promise<boolean> {
  const found = await writer.all(
    `SELECT 1 FROM user_labels
     WHERE owner = ? AND content = ? AND id != ? AND _status != 'deleted' LIMIT 1`,
    [owner, content, id],
  )
  return found.length > 0
}

/** Renames a label or list, also where records and notes name it. */
export async function renameUserLabelById(
  database: Database,
  { id: given, content }: Pick<UserLabel, 'id' | 'content'>,
): Promise<LabelAnswer> {
  return database.write(async (writer) => {
    const row = await writer.find('user_labels', given)
    const { id } = row
    if (await isNameTaken(writer, row, content)) return 201
    await writer.update('user_labels', id, { content })
    const renamed = ({ label_info }: { label_info: string }) => ({
      label_info: readLabels(label_info).map((entry) =>
        entry.id === id ? { ...entry, content } : entry,
      ),
    })
    for (const table of ['user_items', 'feeds'] as const) {
      const naming = await idsWith(writer, table, row.owner, 'label_info', `"${id}"`)
      await changeRows(writer, table, row.owner, naming, 'label_info', renamed)
    }
    return 200
  })
}

/** Members that are not given stay; options and items are replaced as a whole. */
export async function setUserLabelById(
  database: Database,
  { id, content, label, options, items }: Pick<UserLabel, 'id'> & Partial<UserLabel>,
): Promise<LabelAnswer> {
  return database.write(async (writer) => {
    const row = await writer.find('user_labels', id)
    if (content && (await isNameTaken(writer, row, content))) return 201
    await writer.update('user_labels', id, {
      content: content || undefined,
      label: label || undefined,
      options,
      items,
    })
    return 200
  })
}

/** Records and notes that name the label keep its name. */
export async function deleteUserLabelById(database: Database, id: string): Promise<void> {
  await database.write(async (writer) => {
    await writer.find('user_labels', id)
    await writer.markDeleted('user_labels', [id])
  })
}

/** Leaves the labels of a group without one. */
export async function clearGroupIdForLabels(database: Database, groupId: string): Promise<void> {
  const owner = await ownerOf(database)
  await database.write(async (writer) => {
    const members = await idsWith(writer, 'user_labels', owner, 'options', `"groupId":"${groupId}"`)
    await changeRows(writer, 'user_labels', owner, members, 'options', (row) => {
      const { groupId: _, ...options } = readObject<UserLabel['options']>(row.options)
      return { options }
    })
  })
}

/** The options by which rows of each kind are put in order, higher first. */
type OrderField = keyof Pick<LabelOptions, 'labelPriority' | 'priority' | 'groupOrder'>

/** Stores the order of rows of one kind and deletes others, in one write. */
export async function arrangeUserLabels(
  database: Database,
  field: OrderField,
  ids: readonly string[],
  deleted: readonly string[] = [],
): Promise<void> {
  const owner = await ownerOf(database)
  await database.write(async (writer, database) => {
    const numbers = new Map(ids.map((id, index) => [database.presentId(id), ids.length - index]))
    await changeRows(writer, 'user_labels', owner, ids, 'options', ({ id, options }) => ({
      options: { ...readObject<LabelOptions>(options), [field]: numbers.get(id) },
    }))
    if (deleted.length > 0) await writer.markDeleted('user_labels', deleted)
  })
}

/** Takes a label off notes, whatever else has become of their labels. */
export const takeLabelFromFeeds = (
  database: Database,
  labelId: string,
  feeds: readonly Ref[],
): Promise<void> =>
  changeMembers(database, 'feeds', 'label_info', { add: [], delete: feeds }, ({ label_info }) => ({
    label_info: readLabels(label_info).filter(({ id }) => id !== database.presentId(labelId)),
  }))

/**
 * Stores the works of a list in their order. `givenBefore` are the entries that the order was made from:
 * what was taken off the list since stays off, and what a sync has added stays, at the end.
 */
export async function arrangeListItems(
  database: Database,
  listId: string,
  given: readonly string[],
  givenBefore: readonly string[],
): Promise<void> {
  await database.write(async (writer, database) => {
    const [ids, known] = [given, givenBefore].map((list) =>
      list.map((id) => database.presentId(id)),
    )
    const { items } = await writer.find('user_labels', listId)
    const stored = readMembers(items)
    const there = new Set(stored.map(({ id }) => id))
    const before = new Set(known)
    const kept = ids.filter((id) => there.has(id) || !before.has(id))
    const settled = new Set([...ids, ...known])
    const arrived = stored.filter(({ id }) => id && !settled.has(id))
    await writer.update('user_labels', listId, {
      items: [...kept.map((id) => ({ id })), ...arrived],
    })
  })
}
