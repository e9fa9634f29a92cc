import type { SqlConnection, SqlValue } from '@/platform/sqlite'
import { addChange, type Changes } from './changes'
import { emptyRow, quoted, type Row, syncedColumns, type TableName } from './schema'

/** Engines take some 32,000 bound values a statement. */
const MOST_VALUES = 30000
const MOST_ROWS = 500

type NewRow<T extends TableName> = Partial<Row<T>> & { id: string; owner: string }
type RowChange<T extends TableName> = Partial<Omit<Row<T>, 'id' | '_status' | '_changed'>>

export const placeholders = (count: number): string => Array(count).fill('?').join(', ')

function* batches<T>(list: readonly T[], size: number): Generator<T[]> {
  for (let start = 0; start < list.length; start += size) yield list.slice(start, start + size)
}

/** What a piece of work may do to the tables within its transaction. */
export class Writer {
  readonly changes: Changes = new Map()

  constructor(private readonly connection: SqlConnection) {}

  /** Reads within the transaction, the work's own changes included. */
  all<T>(sql: string, values?: readonly SqlValue[]): Promise<T[]> {
    return this.connection.all<T>(sql, values)
  }

  async find<T extends TableName>(table: T, id: string): Promise<Row<T>> {
    const [row] = await this.all<Row<T>>(
      `SELECT * FROM ${table} WHERE id = ? AND _status != 'deleted'`,
      [id],
    )
    if (!row) throw new Error(`${table}: no row ${id}`)
    return row
  }

  /** New rows; columns that are not given take their defaults. */
  async insert<T extends TableName>(table: T, rows: readonly NewRow<T>[]): Promise<void> {
    const now = Date.now()
    const complete = rows.map((row) => ({
      ...emptyRow(table),
      created_at: now,
      updated_at: now,
      ...row,
      _status: 'created' as const,
      _changed: '',
    }))
    await this.put(table, complete, 'INSERT')
  }

  /** Rows as they are, their sync status included: for the sync alone. */
  async put<T extends TableName>(
    table: T,
    rows: readonly Row<T>[],
    verb: 'INSERT' | 'INSERT OR REPLACE',
  ): Promise<void> {
    if (rows.length === 0) return
    const columns = [...syncedColumns(table), '_status', '_changed'] as (keyof Row<T> & string)[]
    const one = `(${placeholders(columns.length)})`
    const size = Math.min(MOST_ROWS, Math.floor(MOST_VALUES / columns.length))
    for (const batch of batches(rows, size)) {
      await this.connection.run(
        `${verb} INTO ${table} (${columns.map(quoted).join(', ')}) VALUES ${Array(batch.length).fill(one).join(', ')}`,
        batch.flatMap((row) => columns.map((column) => row[column] as SqlValue)),
      )
    }
    addChange(
      this.changes,
      table,
      rows.map((row) => row.id),
    )
  }

  /** Changes some columns of one row and notes them for the next sync. Fails without such a row. */
  async update<T extends TableName>(table: T, id: string, change: RowChange<T>): Promise<void> {
    const row = await this.find(table, id)
    const names = (Object.keys(change) as (keyof RowChange<T> & string)[]).filter(
      (name) => change[name] !== undefined && change[name] !== row[name as keyof Row<T>],
    )
    if (names.length === 0) return
    const noted = new Set([...row._changed.split(',').filter(Boolean), ...names])
    const next: Record<string, SqlValue> = {
      updated_at: Date.now(),
      _status: row._status === 'created' ? 'created' : 'updated',
      _changed: row._status === 'created' ? '' : [...noted].join(','),
    }
    for (const name of names) next[name] = change[name] as SqlValue
    await this.connection.run(
      `UPDATE ${table} SET ${Object.keys(next)
        .map((name) => `${quoted(name)} = ?`)
        .join(', ')} WHERE id = ?`,
      [...Object.values(next), id],
    )
    addChange(this.changes, table, [id])
  }

  /** Marks rows deleted; the next sync deletes them on the server, and then they go. */
  async markDeleted(table: TableName, ids: readonly string[]): Promise<void> {
    for (const batch of batches(ids, MOST_ROWS)) {
      await this.connection.run(
        `UPDATE ${table} SET _status = 'deleted', updated_at = ? WHERE id IN (${placeholders(batch.length)})`,
        [Date.now(), ...batch],
      )
    }
    addChange(this.changes, table, ids)
  }

  /** A statement of the sync's own; the caller tells which rows it touches. */
  async run(
    sql: string,
    values: readonly SqlValue[],
    touched?: { table: TableName; ids: readonly string[] | 'all' },
  ): Promise<void> {
    await this.connection.run(sql, values)
    if (touched) addChange(this.changes, touched.table, touched.ids)
  }

  async setValue(key: string, value: unknown): Promise<void> {
    await this.connection.run(
      'INSERT INTO key_values (key, value) VALUES (?, ?) ON CONFLICT (key) DO UPDATE SET value = excluded.value',
      [key, JSON.stringify(value)],
    )
  }

  async removeValue(key: string): Promise<void> {
    await this.connection.run('DELETE FROM key_values WHERE key = ?', [key])
  }
}
