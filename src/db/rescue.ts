import type { SqlConnection } from '@/platform/sqlite'
import { readObject } from './columns'
import { insertRows } from './json-rows'
import { columnsOf, emptyRow, type Row, TABLE_NAMES, type TableName } from './schema'
import { SENT_PUSHES } from './sync/sent'
import { isRowId } from './sync/values'

async function rescuePushes(from: SqlConnection, into: SqlConnection): Promise<void> {
  const sent = await from.all<{ key: string; value: string }>(SENT_PUSHES)
  for (const { key, value } of sent) {
    await into.run('INSERT INTO key_values (key, value) VALUES (?, ?)', [key, value])
  }
}

async function rescueRows<T extends TableName>(
  from: SqlConnection,
  into: SqlConnection,
  table: T,
  knowsPushes: boolean,
): Promise<void> {
  const unsent = await from.all<Partial<Row<T>>>(
    `SELECT * FROM ${table} WHERE _status IN ('created', 'updated', 'deleted', 'held')`,
  )
  const rows = unsent
    // One row that the server refuses would hold up all others.
    .filter(({ id }) => isRowId(id))
    .map((given): Row<T> => {
      const row: Row<T> = { ...emptyRow(table), ...given }
      // What a push was about to bring is noted with the push alone.
      const _changed = row._changed || (knowsPushes ? '' : Object.keys(columnsOf(table)).join(','))
      return { ...row, _changed, _base: JSON.stringify(readObject(row._base)) }
    })
  if (rows.length > 0) await into.run(...insertRows('INSERT OR REPLACE', table, rows))
}

async function attempt(work: Promise<void>): Promise<boolean> {
  try {
    await work
    return true
  } catch (error) {
    console.warn('[database rescue]:', error)
    return false
  }
}

/**
 * Brings over from a damaged file what no server has yet, as far as it can still be read: everything
 * else comes back with the next sync.
 */
export async function rescueUnsent(from: SqlConnection, into: SqlConnection): Promise<void> {
  const knowsPushes = await attempt(rescuePushes(from, into))
  for (const table of TABLE_NAMES) await attempt(rescueRows(from, into, table, knowsPushes))
}
