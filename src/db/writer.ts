import type { SqlConnection, SqlValue } from '@/platform/sqlite'
import { batches } from '@/utils/lists'
import { addChange, type Changes } from './changes'
import { RowMissing, RowTooLarge } from './errors'
import { rememberDeleted } from './imported-rows'
import { type InsertVerb, inList, insertRows, jsonObject } from './json-rows'
import { readKeyValue } from './key-values'
import {
  columnsOf,
  emptyRow,
  MERGED_COLUMNS,
  quoted,
  type Row,
  type TableName,
  type Values,
} from './schema'
import { Successors } from './successors'
import { baseValue } from './sync/merge-row'
import { isTooLarge, withoutNul } from './sync/values'

export type NewRow<T extends TableName> = Partial<Values<T>> & { id: string; owner: string }
export type RowChange<T extends TableName> = Partial<Omit<Values<T>, 'id' | 'updated_at'>>

type StoredValues = Record<string, SqlValue>

/**
 * The given members as their columns hold them; absent ones are left out, null empties. Fails when the
 * server would refuse them for their size.
 */
export function storedValues(table: TableName, values: object): StoredValues {
  const columns = columnsOf(table)
  const row: StoredValues = {}
  for (const [name, value] of Object.entries(values)) {
    if (value === undefined) continue
    const column = columns[name]
    if (column && value === null) row[name] = column.default
    else if (column?.kind === 'json') row[name] = JSON.stringify(column.prepare?.(value) ?? value)
    else row[name] = typeof value === 'string' ? withoutNul(value) : value
  }
  if (isTooLarge(row)) throw new RowTooLarge()
  return row
}

/** What the lists among the changed columns held at the last sync, for the merge with the server's. */
function basesOf(table: TableName, row: StoredValues, changed: readonly string[]): string {
  const noted = String(row._changed).split(',')
  const fresh = MERGED_COLUMNS[table].filter((c) => changed.includes(c) && !noted.includes(c))
  if (fresh.length === 0) return String(row._base)
  const bases = fresh.map((name) => [name, baseValue(name, row[name])])
  return JSON.stringify({ ...JSON.parse(String(row._base)), ...Object.fromEntries(bases) })
}

/** What a piece of work may do to the tables within its transaction. */
export class Writer {
  readonly changes: Changes = new Map()
  /** Ids that have given way to others within this write. */
  readonly renamed = new Map<string, string>()

  constructor(
    private readonly connection: SqlConnection,
    private readonly successors = new Successors(),
  ) {}

  /** Reads within the transaction, the work's own changes included. */
  all<T>(sql: string, values?: readonly SqlValue[]): Promise<T[]> {
    return this.connection.all<T>(sql, values)
  }

  /** Rows of a table that are not marked deleted, or some of their columns. */
  private async read<R>(
    table: TableName,
    condition: string,
    values: readonly SqlValue[],
    columns?: string[],
  ): Promise<R[]> {
    const answer = await this.all<{ list: string }>(
      `SELECT json_group_array(${jsonObject(table, columns)}) AS list FROM ${table} ` +
        `WHERE _status != 'deleted' AND ${condition}`,
      values,
    )
    return answer.flatMap(({ list }) => JSON.parse(list))
  }

  /** Some columns of many rows at once. */
  rows<T extends TableName, C extends keyof Row<T> & string>(
    table: T,
    condition: string,
    values: readonly SqlValue[],
    columns: C[],
  ): Promise<Pick<Row<T>, C>[]> {
    return this.read<Pick<Row<T>, C>>(table, condition, values, columns)
  }

  /** Many rows with all of their columns. */
  wholeRows<T extends TableName>(
    table: T,
    condition: string,
    values: readonly SqlValue[],
  ): Promise<Row<T>[]> {
    return this.read<Row<T>>(table, condition, values)
  }

  async find<T extends TableName>(table: T, id: string): Promise<Row<T>> {
    const [row] = await this.all<Row<T>>(
      `SELECT * FROM ${table} WHERE id = ? AND _status != 'deleted'`,
      [id],
    )
    if (!row) throw new RowMissing(table, id)
    return row
  }

  /** New rows; columns that are not given take their defaults. */
  async insert<T extends TableName>(table: T, rows: readonly NewRow<T>[]): Promise<void> {
    const now = Date.now()
    const defaults = { ...emptyRow(table), created_at: now, updated_at: now }
    const complete = rows.map((row) => ({ ...defaults, ...storedValues(table, row) }) as Row<T>)
    await this.put(table, complete, 'INSERT')
  }

  /** Rows just as they are given, their sync status included; `insert` is for what is new here. */
  async put<T extends TableName>(
    table: T,
    rows: readonly Row<T>[],
    verb: InsertVerb,
  ): Promise<void> {
    for (const batch of batches(rows)) {
      await this.connection.run(...insertRows(verb, table, batch))
    }
    addChange(
      this.changes,
      table,
      rows.map(({ id }) => this.successors.of(id)),
    )
  }

  /** Changes some columns of one row and notes them for the next sync. Fails without such a row. */
  async update<T extends TableName>(table: T, id: string, change: RowChange<T>): Promise<void> {
    const found = await this.updateAll(table, [{ ...change, id }])
    if (found === 0) throw new RowMissing(table, id)
  }

  /** The same for many rows at once; answers how many of them there are. */
  async updateAll<T extends TableName>(
    table: T,
    changes: readonly (RowChange<T> & { id: string })[],
  ): Promise<number> {
    const byId = new Map<string, StoredValues>()
    for (const { id: given, ...change } of changes) {
      const id = this.successors.of(given)
      byId.set(id, { ...byId.get(id), ...storedValues(table, change) })
    }
    let found = 0
    for (const batch of batches([...byId])) found += await this.updateBatch(table, new Map(batch))
    return found
  }

  private async updateBatch(table: TableName, changes: Map<string, StoredValues>): Promise<number> {
    const names = [...new Set([...changes.values()].flatMap((change) => Object.keys(change)))]
    const own = ['id', '_status', '_changed', '_base']
    const rows = await this.read<
      StoredValues & Pick<Row<TableName>, 'id' | '_status' | '_changed'>
    >(table, `id IN ${inList}`, [JSON.stringify([...changes.keys()])], [...own, ...names])
    const changed = rows.flatMap((row): StoredValues[] => {
      const given = Object.entries(changes.get(row.id) ?? {})
      const differing = given.filter(([name, value]) => value !== row[name])
      if (differing.length === 0) return []
      const noted = [...row._changed.split(','), ...differing.map(([name]) => name)]
      const next: StoredValues = {
        ...row,
        ...Object.fromEntries(differing),
        updated_at: Date.now(),
        _status: row._status === 'created' ? 'created' : 'updated',
        // New rows note it too: a sync may be sending their former state just now.
        _changed: [...new Set(noted)].filter(Boolean).join(','),
        _base: basesOf(
          table,
          row,
          differing.map(([name]) => name),
        ),
      }
      return [next]
    })
    if (changed.length === 0) return rows.length
    const columns = ['updated_at', '_status', '_changed', '_base', ...names]
    const values = changed.map((row) => [row.id, ...columns.map((name) => row[name])])
    await this.connection.run(
      `UPDATE ${table} SET ${columns.map((name, i) => `${quoted(name)} = next.value ->> ${i + 1}`).join(', ')} ` +
        `FROM json_each(?) AS next WHERE ${table}.id = next.value ->> 0`,
      [JSON.stringify(values)],
    )
    const ids = changed.map(({ id }) => String(id))
    addChange(this.changes, table, ids)
    return rows.length
  }

  /**
   * Marks rows deleted; the next sync deletes them on the server, and then they go. The next automatic
   * import leaves out what the user has deleted, unless they are to come back.
   */
  async markDeleted(
    table: TableName,
    ids: readonly string[],
    { comeBack = false } = {},
  ): Promise<void> {
    const present = ids.map((id) => this.successors.of(id))
    if (!comeBack) await rememberDeleted(this, table, present)
    await this.connection.run(
      `UPDATE ${table} SET _status = 'deleted', updated_at = ? WHERE id IN ${inList}`,
      [Date.now(), JSON.stringify(present)],
    )
    addChange(this.changes, table, present)
  }

  /** Any other statement. The next sync learns nothing of it; the caller tells which rows it `touched`. */
  async run(
    sql: string,
    values: readonly SqlValue[],
    touched?: { table: TableName; ids: readonly string[] | 'all' },
  ): Promise<void> {
    await this.connection.run(sql, values)
    if (touched) addChange(this.changes, touched.table, touched.ids)
  }

  getValue<T>(key: string): Promise<T | undefined> {
    return readKeyValue<T>(this, key)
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
