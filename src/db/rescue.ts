import type { SqlConnection } from '@/platform/sqlite'
import { readObject } from './columns'
import { insertRows } from './json-rows'
import { emptyRow, type Row, TABLE_NAMES, type TableName } from './schema'
import { SENT_PUSHES } from './sync/sent'
import { isRowId } from './sync/values'

async function rescueRows(
  from: SqlConnection,
  into: SqlConnection,
  table: TableName,
): Promise<void> {
  const unsent = await from.all<Partial<Row<typeof table>>>(
    `SELECT * FROM ${table} WHERE _status IN ('created', 'updated', 'deleted', 'held')`,
  )
  // One row that the server refuses would hold up all others.
  const sound = unsent.filter(({ id }) => isRowId(id))
  const rows = sound.map((row) => ({
    ...emptyRow(table),
    ...row,
    _base: JSON.stringify(readObject(String(row._base ?? ''))),
  }))
  if (rows.length > 0) await into.run(...insertRows('INSERT OR REPLACE', table, rows))
}

async function rescuePushes(from: SqlConnection, into: SqlConnection): Promise<void> {
  const sent = await from.all<{ key: string; value: string }>(SENT_PUSHES)
  for (const { key, value } of sent) {
    await into.run('INSERT INTO key_values (key, value) VALUES (?, ?)', [key, value])
  }
}

/**
 * Brings over from a damaged file what no server has yet, as far as it can still be read: everything
 * else comes back with the next sync.
 */
export async function rescueUnsent(from: SqlConnection, into: SqlConnection): Promise<void> {
  const works = [
    () => rescuePushes(from, into),
    ...TABLE_NAMES.map((table) => () => rescueRows(from, into, table)),
  ]
  for (const work of works) {
    await work().catch((error: unknown) => {
      console.warn('[database rescue]:', error)
    })
  }
}
