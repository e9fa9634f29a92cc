/*
 * Gives the yardstick for other measurements: the time that plain SQL takes to write or read the
 * same rows. Writing turns rows into INSERT statements beforehand and times just their run in one
 * transaction. Reading selects whole rows and parses their JSON columns, since the app could not
 * use them unparsed.
 */
import type { Database } from '@/db/database'
import { columnNames, columnsOf, emptyRow, quoted, type TableName } from '@/db/schema'
import type { NewRow } from '@/db/writer'
import type { SqlValue } from '@/platform/sqlite'
import { batches } from '@/utils/lists'
import { NOTES, notes, WORKS, works } from './fixture'
import { duration } from './measure'

/** What the engine alone needs for the rows, written and read in the plainest way. */

const JSON_NAMES = columnNames('user_items').filter(
  (name) => columnsOf('user_items')[name]?.kind === 'json',
)

type Insert = [sql: string, values: SqlValue[]]

/**
 * Makes one statement for each batch of rows. Column names, placeholders and values all follow the
 * order of `names`, which must stay the same for the three to match.
 */
function insertsOf<T extends TableName>(table: T, rows: readonly NewRow<T>[]): Insert[] {
  const names = columnNames(table)
  const one = `(${names.map(() => '?').join(', ')})`
  const valuesOf = (row: NewRow<T>): SqlValue[] => {
    // Columns that a row leaves out get their value from the empty row.
    const whole: Record<string, unknown> = { ...emptyRow(table), ...row }
    return names.map((name) => {
      const value = whole[name]
      // Numbers and strings are bound as they are. Anything else becomes JSON text, so a list of
      // authors is stored as '["…"]' and null as 'null'.
      return typeof value === 'number' || typeof value === 'string' ? value : JSON.stringify(value)
    })
  }
  return [...batches(rows)].map((batch) => [
    `INSERT INTO ${table} (${names.map(quoted).join(', ')}) VALUES ${batch.map(() => one).join(', ')}`,
    batch.flatMap(valuesOf),
  ])
}

export async function emptyRecord(database: Database): Promise<void> {
  await database.raw('DELETE FROM user_items')
  await database.raw('DELETE FROM feeds')
}

/**
 * Replaces the whole record. Emptying the tables and making the rows happen before the clock
 * starts.
 */
export async function bareInsert(database: Database): Promise<number> {
  await emptyRecord(database)
  return insertBare(database, works(WORKS), notes(NOTES))
}

/** In one transaction. */
export function insertBare(
  database: Database,
  items: readonly NewRow<'user_items'>[],
  feeds: readonly NewRow<'feeds'>[] = [],
): Promise<number> {
  // Built outside `duration`, so that putting the SQL together does not count.
  const inserts = [...insertsOf('user_items', items), ...insertsOf('feeds', feeds)]
  return duration(() =>
    database.exclusively(async (connection) => {
      await connection.run('BEGIN')
      for (const [sql, values] of inserts) await connection.run(sql, values)
      await connection.run('COMMIT')
    }),
  )
}

/**
 * The condition becomes part of the SQL as written; left out, it selects every row.
 */
export const bareRead = (database: Database, condition = 'true'): Promise<number> =>
  duration(async () => {
    const rows = await database.raw<Record<string, string>>(
      `SELECT * FROM user_items WHERE ${condition}`,
    )
    // Parsing belongs to the measured work. A column without a value is read as 'null' and so
    // parses to null.
    return rows.map((row) => JSON_NAMES.map((name) => JSON.parse(row[name] ?? 'null')))
  })
