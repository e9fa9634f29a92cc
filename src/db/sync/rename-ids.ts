import type { ByTable } from '@/types/sync'
import { uuid } from '@/utils/id'
import { readList, readObject } from '../columns'
import { columnsOf, quoted, TABLE_NAMES, type TableName } from '../schema'
import type { RowChange, Writer } from '../writer'

/** Where rows name others. A work that was typed in by hand has its own id as its number, too. */
const MENTIONS: Record<TableName, readonly string[]> = {
  user_items: ['did', 'item_ref', 'feed_ref', 'channel', 'label_info'],
  feeds: ['user_item_id', 'label_info'],
  tickets: ['user_item_id'],
  user_labels: ['options', 'items'],
}

/** An id that stands alone, in a list or as a value of JSON; not one inside an address. */
const WHOLE_ID = /(?<![^",])[\w-]+(?![^",])/g

/** The value of a JSON column after the renaming: two entries of a list can have become one. */
function joinedValue(text: string): object {
  if (!text.startsWith('[')) return readObject(text)
  const entries = readList<{ id?: unknown } | null>(text)
  return [...new Map(entries.map((entry, i) => [entry?.id ?? i, entry])).values()]
}

async function renameIn<T extends TableName>(
  writer: Writer,
  table: T,
  owner: string,
  renamed: ReadonlyMap<string, string>,
): Promise<void> {
  const names = MENTIONS[table]
  const text = names.map(quoted).join(" || ',' || ")
  const rows = await writer.all<Record<string, string> & { updated_at: number }>(
    `SELECT id, updated_at, ${names.map(quoted).join(', ')} FROM ${table}
     WHERE owner = ? AND _status != 'deleted'
       AND EXISTS (SELECT 1 FROM json_each(?) WHERE instr(${text}, value))`,
    [owner, JSON.stringify([...renamed.keys()])],
  )
  const changes = rows.map(({ id, updated_at: _, ...cells }) => {
    const next = Object.entries(cells).flatMap(([name, cell]) => {
      const value = cell.replace(WHOLE_ID, (given) => renamed.get(given) ?? given)
      if (value === cell) return []
      return [[name, columnsOf(table)[name].kind === 'json' ? joinedValue(value) : value]]
    })
    return { ...(Object.fromEntries(next) as RowChange<T>), id }
  })
  await writer.updateAll(table, changes)
  // The user has changed nothing.
  await writer.run(
    `UPDATE ${table} SET updated_at = before.value FROM json_each(?) AS before
     WHERE ${table}.id = before.key`,
    [JSON.stringify(Object.fromEntries(rows.map((row) => [row.id, row.updated_at])))],
  )
}

/** Makes every row of the owner that names one of these rows name another one. */
export async function renameMentions(
  writer: Writer,
  owner: string,
  renamed: ReadonlyMap<string, string>,
): Promise<void> {
  if (renamed.size === 0) return
  for (const table of TABLE_NAMES) await renameIn(writer, table, owner, renamed)
  // What the store remembers of deleted imports names works, too.
  await writer.run(
    `UPDATE OR REPLACE key_values
     SET key = replace(key_values.key, next.key, next.value),
       value = replace(key_values.value, next.key, next.value)
     FROM json_each(?) AS next
     WHERE instr(key_values.key, next.key) OR instr(key_values.value, next.key)`,
    [JSON.stringify(Object.fromEntries(renamed))],
  )
}

/** Gives rows other ids, and every mention of them in the owner's rows. */
export async function renameIds(
  writer: Writer,
  owner: string,
  renamed: ReadonlyMap<string, string>,
): Promise<void> {
  if (renamed.size === 0) return
  await renameMentions(writer, owner, renamed)
  for (const table of TABLE_NAMES) {
    await writer.run(
      `UPDATE ${table} SET id = next.value FROM json_each(?) AS next
       WHERE ${table}.id = next.key AND owner = ?`,
      [JSON.stringify(Object.fromEntries(renamed)), owner],
      { table, ids: [...renamed].flat() },
    )
  }
}

/**
 * Renames rows whose ids belong to another user's record on the server. Random ids never meet, but no
 * app must be stuck when some do.
 */
export async function giveNewIds(
  writer: Writer,
  owner: string,
  taken: ByTable<string>,
): Promise<void> {
  const ids = TABLE_NAMES.flatMap((table) => taken[table] ?? [])
  await renameIds(writer, owner, new Map(ids.map((id) => [id, uuid()])))
}
