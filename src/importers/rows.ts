import { RowTooLarge } from '@/db/errors'
import { deletedAmong, insertImported, worksOfDeletedNotes } from '@/db/imported-rows'
import { inList } from '@/db/json-rows'
import { emptyRow, type Row, TABLE_NAMES, type TableName } from '@/db/schema'
import { type NewRow, type RowChange, storedValues, type Writer } from '@/db/writer'
import type { SqlValue } from '@/platform/sqlite'

class Pending<T extends TableName> {
  readonly created = new Map<string, NewRow<T>>()
  readonly changed = new Map<string, RowChange<T> & { id: string }>()
}

/** What the columns will hold; nothing when it is too large for the server. */
function cellsOf(table: TableName, next: object): Map<string, SqlValue> | undefined {
  try {
    return new Map(Object.entries(storedValues(table, next)))
  } catch (error) {
    if (error instanceof RowTooLarge) return undefined
    throw error
  }
}

/** The last one is too large for the server: it is left out, and so must be what belongs to it. */
type Outcome = 'added' | 'updated' | 'skipped' | 'refused'

/**
 * The record within one write of an import. Look up the rows of the works at hand, work out what each
 * should hold, and `save` it:
 *
 *     const present = await rows.read('user_items', `did IN ${inList} AND origin = ?`, [...])
 *     const taken = await rows.taken('user_items', ids)
 *     for (const entry of entries) {
 *       const row = present.get(entry.did)
 *       if (!row && taken.has(id)) continue
 *       outcome = rows.save('user_items', row, { id, owner, ...merged(row ?? rows.empty('user_items'), entry) })
 *     }
 *
 * One function `merged` serves new rows and changed ones. So a second run finds each value as it would
 * write it, down to the order of the members in `extra`, and leaves nothing to send.
 */
export class ImportRows {
  private readonly pending: { [T in TableName]: Pending<T> } = {
    user_items: new Pending(),
    feeds: new Pending(),
    tickets: new Pending(),
    user_labels: new Pending(),
  }

  constructor(
    private readonly writer: Writer,
    readonly owner: string,
    private readonly restores: boolean,
  ) {}

  /** The owner's rows, whole. Lists of values are bound as one JSON text: see `inList`. */
  read<T extends TableName>(
    table: T,
    condition: string,
    values: readonly SqlValue[],
  ): Promise<Row<T>[]> {
    return this.writer.wholeRows(table, `+owner = ? AND (${condition})`, [this.owner, ...values])
  }

  /** Some columns of many rows. */
  columns<T extends TableName, C extends keyof Row<T> & string>(
    table: T,
    condition: string,
    values: readonly SqlValue[],
    columns: C[],
  ): Promise<Pick<Row<T>, C>[]> {
    return this.writer.rows(
      table,
      `+owner = ? AND (${condition})`,
      [this.owner, ...values],
      columns,
    )
  }

  readonly empty = emptyRow

  /**
   * The ids that a new row must not take: those that are there, whatever the user has made of them, and
   * those that the user has deleted, unless the run or this call `restores` them. Deletions by `clear` look
   * like the user's on other devices: whoever makes the rows anew after it has to restore them. What may
   * have had another id is asked for by its `workName` or `noteName` as well.
   */
  async taken(
    table: TableName,
    ids: readonly string[],
    { restores = this.restores } = {},
  ): Promise<Set<string>> {
    const present = await this.writer.all<{ id: string }>(
      `SELECT id FROM ${table} WHERE _status != 'deleted' AND id IN ${inList}`,
      [JSON.stringify(ids)],
    )
    const deleted = restores ? [] : await deletedAmong(this.writer, this.owner, ids)
    return new Set([...present.map(({ id }) => id), ...deleted])
  }

  /** The works whose deleted notes this run brings back. */
  async worksToRestore(): Promise<Set<string>> {
    return new Set(this.restores ? await worksOfDeletedNotes(this.writer, this.owner) : [])
  }

  /**
   * Makes a new row, or changes the columns of the present one that differ. A row is saved once in a
   * write. Nothing is written before the end.
   */
  save<T extends TableName>(table: T, present: Row<T> | undefined, next: NewRow<T>): Outcome {
    const { created, changed } = this.pending[table]
    const cells = cellsOf(table, next)
    if (!cells) return 'refused'
    if (!present) {
      if (created.has(next.id)) return 'skipped'
      created.set(next.id, next)
      return 'added'
    }
    const before = new Map(Object.entries<SqlValue>(present))
    const same = [...cells].filter(([name, value]) => before.get(name) === value)
    const change = { ...next, id: present.id }
    if (same.length === cells.size) return 'skipped'
    changed.set(present.id, change)
    return 'updated'
  }

  /** Deletes imported rows that the next run may bring back. */
  async clear(table: TableName, ids: readonly string[]): Promise<void> {
    await this.writer.markDeleted(table, ids, { comeBack: true })
  }

  async flush(): Promise<void> {
    for (const table of TABLE_NAMES) await this.flushTable(table)
  }

  private async flushTable<T extends TableName>(table: T): Promise<void> {
    const { created, changed } = this.pending[table]
    if (created.size > 0) {
      await insertImported(this.writer, table, this.owner, [...created.values()])
    }
    if (changed.size > 0) await this.writer.updateAll(table, [...changed.values()])
  }
}
