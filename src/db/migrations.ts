import type { SqlConnection } from '@/platform/sqlite'
import {
  BASE_COLUMN,
  columnDefinition,
  columnsOf,
  SCHEMA_STATEMENTS,
  TABLE_NAMES,
  type TableName,
} from './schema'
import { FORGET_COMPLETE_PULLS } from './sync/watermark'
import { inTransaction } from './transaction'

/** Grows only with a change after which an older app must not open the file; a new column is none. */
export const SCHEMA_VERSION = 6

interface MissingColumn {
  table: TableName
  name: string
  definition: string
}

/** What the tables that are there lack. */
async function missingColumns(connection: SqlConnection): Promise<MissingColumn[]> {
  const present = await connection.all<{ table: TableName; name: string }>(
    TABLE_NAMES.map(
      (table) => `SELECT '${table}' AS "table", name FROM pragma_table_info('${table}')`,
    ).join(' UNION ALL '),
  )
  return TABLE_NAMES.flatMap((table) => {
    const names = new Set(present.filter((column) => column.table === table).map((c) => c.name))
    if (names.size === 0) return []
    return Object.entries({ ...columnsOf(table), _base: BASE_COLUMN })
      .filter(([name]) => !names.has(name))
      .map(([name, column]) => ({ table, name, definition: columnDefinition(name, column) }))
  })
}

/** Gives a new or an older database the tables and columns that it lacks. */
export async function migrate(connection: SqlConnection): Promise<void> {
  const [{ user_version: version }] = await connection.all<{ user_version: number }>(
    'PRAGMA user_version',
  )
  if (version > SCHEMA_VERSION) {
    throw new Error(`the database is of a newer version (${version}) than the app`)
  }
  const missing = await missingColumns(connection)
  if (version === SCHEMA_VERSION && missing.length === 0) return
  await inTransaction(connection, async () => {
    // Columns first: the indexes below need them.
    for (const { table, definition } of missing) {
      await connection.run(`ALTER TABLE ${table} ADD COLUMN ${definition}`)
    }
    for (const statement of SCHEMA_STATEMENTS) await connection.run(statement)
    // Other devices may have filled a new column long ago.
    if (missing.some(({ name }) => name !== '_base')) await connection.run(FORGET_COMPLETE_PULLS)
    await connection.run(`PRAGMA user_version = ${SCHEMA_VERSION}`)
  })
}
