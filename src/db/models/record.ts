import type { Database } from '../database'
import type { Row, TableName } from '../schema'

/** A JSON column as a value; a text that is none reads as the fallback. */
export function parseColumn<T>(text: string, fallback: T): T {
  try {
    return (JSON.parse(text) as T | null) ?? fallback
  } catch {
    return fallback
  }
}

/** A row as it was read, with its few writes. A later change of the row gives a new model. */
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
}
