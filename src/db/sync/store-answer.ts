import type { SyncAnswer, SyncRow } from '@/types/sync'
import { inList } from '../json-rows'
import { emptyRow, type Row, TABLE_NAMES, type TableName } from '../schema'
import type { Writer } from '../writer'
import { readRow, travellingColumns } from './values'

/** The server's row with what has changed here since the last sync. */
function withLocalChanges<T extends TableName>(local: Row<T>, pulled: Row<T>): Row<T> {
  const changed = local._changed.split(',')
  const kept = Object.entries(local).filter(([name]) => changed.includes(name))
  if (kept.length === 0) return pulled
  return {
    ...pulled,
    ...Object.fromEntries(kept),
    updated_at: Math.max(local.updated_at, pulled.updated_at),
    _status: 'updated',
    _changed: local._changed,
  }
}

async function storeRows<T extends TableName>(
  writer: Writer,
  owner: string,
  table: T,
  given: readonly SyncRow[],
): Promise<void> {
  const special = await writer.all<Row<T>>(
    `SELECT * FROM ${table} WHERE id IN ${inList} AND (_status != 'synced' OR owner != ?)`,
    [JSON.stringify(given.map(({ id }) => id)), owner],
  )
  const local = new Map(special.map((row) => [row.id, row]))
  const columns = travellingColumns(table)
  const defaults: Row<T> = { ...emptyRow(table), owner, _status: 'synced' }
  const rows = given.flatMap((values) => {
    const pulled: Row<T> = { ...defaults, ...readRow(columns, values), id: values.id }
    const present = local.get(values.id)
    if (!present) return [pulled]
    // Another account's row of this id is not ours to touch. It gets a new one when it is sent.
    if (present.owner !== owner || present._status === 'deleted') return []
    return [withLocalChanges(present, pulled)]
  })
  await writer.put(table, rows, 'INSERT OR REPLACE')
}

/** Brings a part of a pull into the tables. Local changes win column by column, deletions always. */
export async function storeAnswer(
  writer: Writer,
  owner: string,
  { rows, deleted }: SyncAnswer,
): Promise<void> {
  for (const table of TABLE_NAMES) {
    const { [table]: given = [] } = rows
    const { [table]: ids = [] } = deleted
    if (given.length > 0) await storeRows(writer, owner, table, given)
    if (ids.length === 0) continue
    await writer.run(
      `DELETE FROM ${table} WHERE owner = ? AND id IN ${inList}`,
      [owner, JSON.stringify(ids)],
      { table, ids },
    )
  }
}
