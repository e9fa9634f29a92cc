import type { SqlConnection, SqlValue } from '@/platform/sqlite'
import type { Changes } from './changes'
import type { Database, Models } from './database'
import type { Row, TableName } from './schema'
import { from, type TableQuery } from './sql-builder'
import { placeholders } from './writer'

/** As many rows come in one piece, so that no single piece holds up the screen. */
const PAGE_ROWS = 1000

type Build<T extends TableName> = (query: TableQuery<T>) => TableQuery<T>

export interface Observer<T> {
  next: (value: T) => void
  error?: (error: unknown) => void
}

const observerOf = <T>(observer: Observer<T> | ((value: T) => void)): Observer<T> =>
  typeof observer === 'function' ? { next: observer } : observer

/** The rows of one table, as models. */
export class Collection<T extends TableName> {
  constructor(
    private readonly database: Database,
    readonly table: T,
    private readonly model: (row: Row<T>) => Models[T],
  ) {}

  /** The row of that id, of any owner; fails when there is none. */
  async find(id: string): Promise<Models[T]> {
    const [found] = await this.query((query) => query.where('id', '=', id as never)).fetch()
    if (!found) throw new Error(`${this.table}: no row ${id}`)
    return found
  }

  /** Reports the row now and after each change, and an error once it is gone. */
  findAndObserve(id: string, observer: Observer<Models[T]>): () => void {
    const fail = observer.error ?? (() => {})
    return this.query((query) => query.where('id', '=', id as never)).observeWithColumns('all', {
      next: ([found]) => {
        if (found) observer.next(found)
        else fail(new Error(`${this.table}: no row ${id}`))
      },
      error: fail,
    })
  }

  query(build: Build<T> = (query) => query): Query<T> {
    return new Query(this.database, this.table, this.model, build)
  }
}

interface Reading<T extends TableName> {
  rows: Map<string, Row<T>>
  models: Map<string, Models[T]>
}

export class Query<T extends TableName> {
  private readonly conditions: TableQuery<T>
  /** Without an order or a limit, a change concerns the changed rows alone. */
  private readonly loose: boolean

  constructor(
    private readonly database: Database,
    private readonly table: T,
    private readonly model: (row: Row<T>) => Models[T],
    build: Build<T>,
  ) {
    this.conditions = build(from(table))
    const node = this.conditions.toOperationNode()
    this.loose = !node.orderBy && !node.limit && !node.offset
  }

  async fetch(): Promise<Models[T][]> {
    const rows = await this.database.exclusively((connection) => this.read(connection))
    return rows.map(this.model)
  }

  async count(): Promise<number> {
    const { sql, parameters } = this.conditions.select('id' as never).compile()
    const [row] = await this.database.raw<{ count: number }>(
      `SELECT count(*) AS count FROM (${sql})`,
      parameters as SqlValue[],
    )
    return row?.count ?? 0
  }

  /** Reports the models now and whenever rows enter or leave the answer (or change their order). */
  observe(observer: Observer<Models[T][]> | ((models: Models[T][]) => void)): () => void {
    return this.observeWithColumns([], observer)
  }

  /** Reports also when one of the columns of a row in the answer changes. */
  observeWithColumns(
    columns: readonly (keyof Row<T>)[] | 'all',
    observer: Observer<Models[T][]> | ((models: Models[T][]) => void),
  ): () => void {
    const { next, error } = observerOf(observer)
    let live = true
    let known: Reading<T> | undefined
    let running: Promise<void> = Promise.resolve()

    const run = (changes?: Changes) => {
      // One after the other, so that an older answer never replaces a newer one.
      running = running
        .then(async () => {
          if (!live) return
          const rows = await this.refresh(known, changes)
          if (!live) return
          const differs = !known || this.differs(known.rows, rows, columns)
          const before = known
          const models = new Map(
            rows.map((row) => {
              const same = before?.rows.get(row.id) === row ? before.models.get(row.id) : undefined
              return [row.id, same ?? this.model(row)]
            }),
          )
          known = { rows: new Map(rows.map((row) => [row.id, row])), models }
          if (differs) next([...models.values()])
        })
        .catch((failure: unknown) => {
          if (!live) return
          if (error) error(failure)
          else console.error(`[${this.table} query]:`, failure)
        })
    }

    run()
    const stop = this.database.onChange([this.table], run)
    return () => {
      live = false
      stop()
    }
  }

  private differs(
    before: Map<string, Row<T>>,
    rows: readonly Row<T>[],
    columns: readonly (keyof Row<T>)[] | 'all',
  ): boolean {
    if (before.size !== rows.length) return true
    const ids = before.keys()
    return rows.some((row) => {
      const old = before.get(row.id)
      if (!old) return true
      if (!this.loose && ids.next().value !== row.id) return true
      if (old === row) return false
      const watched = columns === 'all' ? (Object.keys(row) as (keyof Row<T>)[]) : columns
      return watched.some((column) => old[column] !== row[column])
    })
  }

  /** All rows the first time; later only what the changes can have touched. */
  private async refresh(known: Reading<T> | undefined, changes?: Changes): Promise<Row<T>[]> {
    const changed = changes?.get(this.table)
    if (!known || !changed || changed === 'all' || !this.loose) {
      return this.database.exclusively((connection) => this.read(connection))
    }
    const ids = [...changed]
    const fresh = await this.database.exclusively((connection) => {
      const { sql, parameters } = this.conditions.selectAll().compile()
      return connection.all<Row<T>>(`${sql} AND id IN (${placeholders(ids.length)})`, [
        ...(parameters as SqlValue[]),
        ...ids,
      ])
    })
    const rows = new Map(known.rows)
    const matching = new Set(fresh.map((row) => row.id))
    for (const id of ids) if (!matching.has(id)) rows.delete(id)
    for (const row of fresh) rows.set(row.id, row)
    return [...rows.values()]
  }

  private async read(connection: SqlConnection): Promise<Row<T>[]> {
    const { sql, parameters } = this.conditions.selectAll().compile()
    if (!this.loose) return connection.all<Row<T>>(sql, parameters as SqlValue[])
    const rows: Row<T>[] = []
    const paged = `${sql.replace('select *', 'select rowid as _rowid, *')} AND rowid > ? ORDER BY rowid LIMIT ${PAGE_ROWS}`
    let last = 0
    while (true) {
      const page = await connection.all<Row<T> & { _rowid: number }>(paged, [
        ...(parameters as SqlValue[]),
        last,
      ])
      for (const { _rowid, ...row } of page) {
        rows.push(row as unknown as Row<T>)
        last = _rowid
      }
      if (page.length < PAGE_ROWS) return rows
    }
  }
}
