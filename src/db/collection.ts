import { batches } from '@/utils/lists'
import type { Database, Models } from './database'
import { RowMissing } from './errors'
import { type Observer, Query } from './query'
import type { Row, TableName } from './schema'
import { from, type TableQuery } from './sql-builder'

type Build<T extends TableName> = (query: TableQuery<T>) => TableQuery<T>

/** The rows of one table, as models. */
export class Collection<T extends TableName> {
  constructor(
    private readonly database: Database,
    readonly table: T,
    private readonly model: (row: Row<T>) => Models[T],
  ) {}

  query(build: Build<T> = (query) => query): Query<T> {
    return new Query(this.database, this.table, this.model, build(from(this.table)))
  }

  /**
   * The same with only these columns, as plain rows. Long texts take most of the time of a read, so
   * this is for views of many rows that show few of their columns.
   */
  queryColumns<C extends keyof Row<T> & string>(
    columns: readonly C[],
    build: Build<T>,
  ): Query<T, Pick<Row<T>, C | 'id'>, Pick<Row<T>, C | 'id'>> {
    const conditions = build(from(this.table))
    return new Query(this.database, this.table, (row) => row, conditions, ['id', ...columns])
  }

  private withIds(ids: readonly string[]): Query<T> {
    return this.query((query) => query.where('id', 'in', ids as never))
  }

  /** The row of that id, of any owner; fails when there is none. */
  async find(id: string): Promise<Models[T]> {
    const [found] = await this.withIds([id]).fetch()
    if (!found) throw new RowMissing(this.table, id)
    return found
  }

  /** The rows of these ids that there are, by id. */
  async findAll(ids: readonly string[]): Promise<Map<string, Models[T]>> {
    const found = new Map<string, Models[T]>()
    for (const batch of batches(ids)) {
      for (const model of await this.withIds(batch).fetch()) found.set(model.id, model)
    }
    for (const id of ids) {
      const model = found.get(this.database.presentId(id))
      if (model) found.set(id, model)
    }
    return found
  }

  /** Reports the row now and after each change, and an error once it is gone. */
  findAndObserve(id: string, observer: Observer<Models[T]>): () => void {
    const fail = observer.error ?? (() => {})
    return this.withIds([id]).observeWithColumns('all', {
      next: ([found]) => {
        if (found) observer.next(found)
        else fail(new RowMissing(this.table, id))
      },
      error: fail,
    })
  }
}
