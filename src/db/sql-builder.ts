import {
  type Dialect,
  DummyDriver,
  type Expression,
  Kysely,
  type SelectQueryBuilder,
  type SqlBool,
  SqliteAdapter,
  SqliteIntrospector,
  SqliteQueryCompiler,
  sql,
} from 'kysely'
import type { Row, TableName, Tables } from './schema'

/** For builders that write SQLite's SQL and run nothing themselves. */
export const sqliteText: Dialect = {
  createAdapter: () => new SqliteAdapter(),
  createDriver: () => new DummyDriver(),
  createIntrospector: (kysely) => new SqliteIntrospector(kysely),
  createQueryCompiler: () => new SqliteQueryCompiler(),
}

/** Builds queries with typed columns and bound values. */
const builder = new Kysely<Tables>({ dialect: sqliteText })

/** The conditions and the order of a query on one table, before its columns are chosen. */
// biome-ignore lint/complexity/noBannedTypes: the builder's own type for "nothing selected yet"
export type TableQuery<T extends TableName> = SelectQueryBuilder<Tables, T, {}>

/** Every query starts here: rows marked deleted are in none. */
export function from<T extends TableName>(table: T): TableQuery<T> {
  // The builder cannot follow a table that is only known as "one of four"; all have this column.
  const anyTable = builder as unknown as Kysely<Record<TableName, Pick<Row<TableName>, '_status'>>>
  return anyTable
    .selectFrom(table as TableName)
    .where('_status', '!=', 'deleted') as unknown as TableQuery<T>
}

/** Text for LIKE in which "%" and "_" stand for themselves; goes with `ESCAPE '\'`. */
export const likeText = (text: string): string => text.replace(/[\\%_]/g, (sign) => `\\${sign}`)

/** Whether the column's text has the given one in it, the letters A to Z in either case. */
export const contains = (column: string, text: string): Expression<SqlBool> =>
  sql<SqlBool>`${sql.ref(column)} LIKE ${`%${likeText(text)}%`} ESCAPE '\\'`

/** The same for a text inside a JSON column, where quotes and some other signs are written apart. */
export const containsInJson = (column: string, text: string): Expression<SqlBool> =>
  contains(column, JSON.stringify(text).slice(1, -1))

/** Whether a JSON column has exactly this text as a value or a key. */
export const containsValue = (column: string, value: string): Expression<SqlBool> =>
  contains(column, JSON.stringify(value))

/** Whether the column holds one of the texts; there may be any number of them. */
export const isOneOf = (column: string, values: readonly string[]): Expression<SqlBool> =>
  sql<SqlBool>`${sql.ref(column)} IN (SELECT value FROM json_each(${JSON.stringify(values)}))`
