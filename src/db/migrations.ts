import type { SqlConnection } from '@/platform/sqlite'
import {
  columnDefinition,
  columnsOf,
  SCHEMA_STATEMENTS,
  TABLE_NAMES,
  type TableName,
} from './schema'
import { inTransaction } from './transaction'

export const SCHEMA_VERSION = 6

/** Gives a new or an older database the tables and columns that it lacks. */
export async function migrate(connection: SqlConnection): Promise<void> {
  const [{ user_version: version }] = await connection.all<{ user_version: number }>(
    'PRAGMA user_version',
  )
  if (version === SCHEMA_VERSION) return
  if (version > SCHEMA_VERSION) {
    throw new Error(`the database is of a newer version (${version}) than the app`)
  }
  await inTransaction(connection, async () => {
    // Columns first: the indexes below need them.
    for (const table of TABLE_NAMES) await addMissingColumns(connection, table)
    for (const statement of SCHEMA_STATEMENTS) await connection.run(statement)
    await connection.run(`PRAGMA user_version = ${SCHEMA_VERSION}`)
  })
}

async function addMissingColumns(connection: SqlConnection, table: TableName): Promise<void> {
  const present = await connection.all<{ name: string }>(`PRAGMA table_info(${table})`)
  if (present.length === 0) return
  const names = new Set(present.map(({ name }) => name))
  for (const [name, column] of Object.entries(columnsOf(table))) {
    if (names.has(name)) continue
    await connection.run(`ALTER TABLE ${table} ADD COLUMN ${columnDefinition(name, column)}`)
  }
}
