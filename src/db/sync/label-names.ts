import { readLabels } from '../entries'
import { inList } from '../json-rows'
import type { TableName } from '../schema'
import type { Writer } from '../writer'

// Works and notes carry the names of their labels. Two devices can make them differ: one renames a
// label while the other gives it to a work. What leaves a device has the names of the labels there.

type NamingTable = 'user_items' | 'feeds'
const NAMING_TABLES: readonly NamingTable[] = ['user_items', 'feeds']

interface NamingRow {
  id: string
  label_info: string
}

async function correct(
  writer: Writer,
  table: NamingTable,
  rows: readonly NamingRow[],
  names: ReadonlyMap<string, string>,
): Promise<void> {
  const changes = rows.flatMap(({ id, label_info }) => {
    const labels = readLabels(label_info)
    const isRight = labels.every(
      (label) => (names.get(label.id) ?? label.content) === label.content,
    )
    if (isRight) return []
    const named = labels.map((label) => ({
      ...label,
      content: names.get(label.id) ?? label.content,
    }))
    return [{ id, label_info: named }]
  })
  if (changes.length > 0) await writer.updateAll(table, changes)
}

/** Before a label's new name is sent, every row that has come with the old one takes it. */
export async function nameRenamedLabels(writer: Writer, owner: string): Promise<void> {
  const renamed = await writer.all<{ id: string; content: string }>(
    `SELECT id, content FROM user_labels
     WHERE +owner = ? AND _status IN ('created', 'updated')
       AND instr(',' || _changed || ',', ',content,') > 0`,
    [owner],
  )
  if (renamed.length === 0) return
  const names = new Map(renamed.map(({ id, content }) => [id, content]))
  for (const table of NAMING_TABLES) {
    const rows = await writer.all<NamingRow>(
      `SELECT id, label_info FROM ${table}
       WHERE owner = ? AND _status != 'deleted' AND label_info != '[]'`,
      [owner],
    )
    await correct(writer, table, rows, names)
  }
}

/** Rows that are about to be sent take the names of the labels as they are by now. */
export async function takeLabelNames(
  writer: Writer,
  table: TableName,
  owner: string,
  ids: readonly string[],
): Promise<void> {
  const naming = NAMING_TABLES.find((name) => name === table)
  if (!naming) return
  const rows = await writer.all<NamingRow>(
    `SELECT id, label_info FROM ${naming}
     WHERE id IN ${inList} AND _status != 'deleted' AND label_info != '[]'`,
    [JSON.stringify(ids)],
  )
  if (rows.length === 0) return
  const labels = await writer.all<{ id: string; content: string }>(
    "SELECT id, content FROM user_labels WHERE owner = ? AND _status != 'deleted'",
    [owner],
  )
  await correct(writer, naming, rows, new Map(labels.map(({ id, content }) => [id, content])))
}
