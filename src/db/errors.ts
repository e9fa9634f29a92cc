import { ToldFailure } from '@/i18n/known-reason'
import type { TableName } from './schema'

/** A refusal that callers tell apart by its code: 401 nobody is signed in, 201 it exists already. */
export class StoreError extends Error {
  constructor(
    readonly code: 201 | 401,
    readonly error: string,
  ) {
    super(error)
  }
}

export class RowMissing extends Error {
  constructor(table: TableName, id: string) {
    super(`${table}: no row ${id}`)
  }
}

/** The server would refuse the row, so nothing was written. */
export class RowTooLarge extends ToldFailure {
  constructor() {
    super('record_row_too_large')
  }
}
