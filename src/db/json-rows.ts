import type { SqlValue } from '@/platform/sqlite'
import { columnNames, quoted, type Row, type TableName } from './schema'

// Many rows cross between engine and app as one JSON text far faster than value by value.

/** For `id IN ${inList}`: a list of any length, bound as one JSON text. */
export const inList = '(SELECT value FROM json_each(?))'

/** A row of the table, or some of its columns, as an object. */
export function jsonObject(
  table: TableName,
  columns: readonly string[] = columnNames(table),
): string {
  const members = columns.map((name) => `'${name}', ${quoted(name)}`)
  return `json_object(${members.join(', ')})`
}

/** What lies at a path in a JSON column; null in a text that is no JSON. */
export const jsonMember = (column: string, path: string): string =>
  `CASE WHEN json_valid(${column}) THEN ${column} ->> '$.${path}' END`

export type InsertVerb = 'INSERT' | 'INSERT OR REPLACE' | 'INSERT OR IGNORE'

/** The statement that writes whole rows, and its one value. */
export function insertRows<T extends TableName>(
  verb: InsertVerb,
  table: T,
  rows: readonly Row<T>[],
): [sql: string, values: SqlValue[]] {
  const names = columnNames(table) as (keyof Row<T> & string)[]
  const sql =
    `${verb} INTO ${table} (${names.map(quoted).join(', ')}) ` +
    `SELECT ${names.map((_, i) => `value ->> ${i}`).join(', ')} FROM json_each(?)`
  return [sql, [JSON.stringify(rows.map((row) => names.map((name) => row[name])))]]
}
