import { Turns } from '@/utils/turns'
import type { ChangedIds, Changes } from './changes'
import type { Database, Models } from './database'
import { QueryReader } from './query-reader'
import type { Row, TableName } from './schema'
import type { TableQuery } from './sql-builder'

export interface Observer<T> {
  next: (value: T) => void
  error?: (error: unknown) => void
}

interface Answer<R, M> {
  rows: ReadonlyMap<string, R>
  models: ReadonlyMap<string, M>
}

/** What a sync notes in a row is no change of the row. */
const isOwnColumn = (column: string): boolean => !column.startsWith('_')

/**
 * A query on one table, to be answered once or whenever the answer changes. R is what is read of a row,
 * M what callers get for it.
 */
export class Query<T extends TableName, M = Models[T], R extends { id: string } = Row<T>> {
  private readonly reading: QueryReader<T, R>

  constructor(
    private readonly database: Database,
    private readonly table: T,
    private readonly model: (row: R) => M,
    conditions: TableQuery<T>,
    columns?: readonly string[],
  ) {
    this.reading = new QueryReader(table, conditions, columns)
  }

  async fetch(): Promise<M[]> {
    const rows = await this.database.read((connection) => this.reading.read(connection))
    return [...rows.values()].map(this.model)
  }

  /**
   * For who asks again and again: the answer knows which rows it gave, and reads only those that are
   * named as changed. The others keep their models.
   */
  reader(): (changed: ChangedIds) => Promise<M[]> {
    let known: Answer<R, M> | undefined
    return async (changed) => {
      const before = known
      // After a failure nobody knows what has changed since.
      known = undefined
      known = await this.read(before, changed)
      return [...known.models.values()]
    }
  }

  private async read(before?: Answer<R, M>, changed?: ChangedIds): Promise<Answer<R, M>> {
    const rows = await this.database.read((connection) =>
      this.reading.read(connection, before?.rows, before && changed),
    )
    return { rows, models: this.models(rows, before) }
  }

  count(): Promise<number> {
    return this.database.read((connection) => this.reading.count(connection))
  }

  /** Reports the models now and whenever rows enter or leave the answer, or change their order. */
  observe(observer: Observer<M[]> | ((models: M[]) => void)): () => void {
    return this.observeWithColumns([], observer)
  }

  /** Reports also when one of the columns of a row in the answer changes. */
  observeWithColumns(
    columns: readonly (keyof R)[] | 'all',
    observer: Observer<M[]> | ((models: M[]) => void),
  ): () => void {
    const { next, error }: Observer<M[]> =
      typeof observer === 'function' ? { next: observer } : observer
    let live = true
    let known: Answer<R, M> | undefined
    const turns = new Turns()

    const refresh = async (changes?: Changes) => {
      if (!live) return
      const before = known
      // After a failure nobody knows what has changed since.
      known = undefined
      known = await this.read(before, changes?.get(this.table))
      if (live && this.differs(known.rows, before?.rows, columns)) next([...known.models.values()])
    }
    // One after the other, so that an older answer never replaces a newer one.
    const run = (changes?: Changes) => {
      turns
        .take(() => refresh(changes))
        .catch((failure: unknown) => {
          // A database that was closed has no news; its successor brings them.
          if (!live || this.database.closed) return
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

  /** A row that did not change keeps its model, by which lists know what to draw anew. */
  private models(
    rows: Answer<R, M>['rows'],
    before: Answer<R, M> | undefined,
  ): Answer<R, M>['models'] {
    const models = new Map<string, M>()
    for (const [id, row] of rows) {
      const same = before?.rows.get(id) === row ? before.models.get(id) : undefined
      models.set(id, same ?? this.model(row))
    }
    return models
  }

  private differs(
    rows: Answer<R, M>['rows'],
    before: Answer<R, M>['rows'] | undefined,
    columns: readonly (keyof R)[] | 'all',
  ): boolean {
    if (before?.size !== rows.size) return true
    const idsBefore = before.keys()
    for (const [id, row] of rows) {
      if (this.reading.ordered && idsBefore.next().value !== id) return true
      const old = before.get(id)
      if (old === row) continue
      if (!old) return true
      const watched =
        columns === 'all' ? (Object.keys(row).filter(isOwnColumn) as (keyof R)[]) : columns
      if (watched.some((column) => old[column] !== row[column])) return true
    }
    return false
  }
}
