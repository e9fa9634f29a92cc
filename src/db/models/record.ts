import type { Database } from '../database'
import type { Row, TableName } from '../schema'
import type { RowChange } from '../writer'

/**
 * A row as it was read, with its few writes; a later change of the row gives a new model. The models are
 * called like their tables, so one `UserItems` is one work. What screens keep and hand on is the plain form
 * that `toPureData` makes of it.
 */
export abstract class RecordModel<T extends TableName> {
  abstract readonly table: T

  constructor(
    protected readonly database: Database,
    readonly row: Row<T>,
  ) {}

  get id(): string {
    return this.row.id
  }
  get owner(): string {
    return this.row.owner
  }
  get createdAt(): Date {
    return new Date(this.row.created_at)
  }
  get updatedAt(): Date {
    return new Date(this.row.updated_at)
  }

  /** Changes columns of the row in a write of its own. */
  async update(change: RowChange<T>): Promise<void> {
    await this.database.write((writer) => writer.update(this.table, this.id, change))
  }
}
