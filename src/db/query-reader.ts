import { sql } from 'kysely'
import type { SqlConnection, SqlValue } from '@/platform/sqlite'
import { batches } from '@/utils/lists'
import type { ChangedIds } from './changes'
import { inList, jsonObject } from './json-rows'
import type { Row, TableName } from './schema'
import type { TableQuery } from './sql-builder'

/** As many rows come in one piece, so that no single piece holds up the screen. */
const PIECE_ROWS = 1000

type Rows<R> = ReadonlyMap<string, R>

/** Reads the answer of a query, and later only what may have changed in it. */
export class QueryReader<T extends TableName, R extends { id: string } = Row<T>> {
  /** With an order or a limit, one changed row can move others. */
  readonly ordered: boolean
  private readonly rowsSql: string
  private readonly idsSql: string
  private readonly values: SqlValue[]

  constructor(
    private readonly table: T,
    conditions: TableQuery<T>,
    /** Those that are read; all by default. */
    private readonly columns?: readonly string[],
  ) {
    const { orderBy, limit, offset } = conditions.toOperationNode()
    this.ordered = Boolean(orderBy || limit || offset)
    const { sql: text, parameters } = conditions
      .select(sql<number>`rowid`.as('_rowid'))
      .selectAll()
      .compile()
    this.rowsSql = text
    this.values = parameters as SqlValue[]
    this.idsSql = conditions.select(sql<string>`id`.as('id')).compile().sql
  }

  async count(connection: SqlConnection): Promise<number> {
    const [row] = await connection.all<{ count: number }>(
      `SELECT count(*) AS count FROM (${this.idsSql})`,
      this.values,
    )
    return row?.count ?? 0
  }

  /** The answer by id, in order. Rows of `known` that did not change are the same objects in it. */
  async read(
    connection: SqlConnection,
    known: Rows<R> = new Map(),
    changed: ChangedIds = 'all',
  ): Promise<Rows<R>> {
    if (this.ordered) return this.readOrdered(connection, known, changed)
    return changed === 'all'
      ? this.readWhole(connection)
      : this.readChanged(connection, known, changed)
  }

  /** What a query on the table gives, and the last rowid in it. */
  private async piece(
    connection: SqlConnection,
    query: string,
    values: readonly SqlValue[],
  ): Promise<{ rows: R[]; last: number }> {
    const [{ list, last }] = await connection.all<{ list: string; last: number }>(
      `SELECT json_group_array(${jsonObject(this.table, this.columns)}) AS list, max(_rowid) AS last FROM (${query})`,
      values,
    )
    return { rows: JSON.parse(list), last }
  }

  private async readWhole(connection: SqlConnection): Promise<Rows<R>> {
    const all = new Map<string, R>()
    const query = `${this.rowsSql} AND rowid > ? ORDER BY rowid LIMIT ${PIECE_ROWS}`
    for (let after = 0; ; ) {
      const { rows, last } = await this.piece(connection, query, [...this.values, after])
      for (const row of rows) all.set(row.id, row)
      if (rows.length < PIECE_ROWS) return all
      after = last
    }
  }

  private async readChanged(
    connection: SqlConnection,
    known: Rows<R>,
    changed: ReadonlySet<string>,
  ): Promise<Rows<R>> {
    const query = `${this.rowsSql} AND id IN ${inList}`
    const ids = JSON.stringify([...changed])
    const { rows } = await this.piece(connection, query, [...this.values, ids])
    const fresh = new Map(rows.map((row) => [row.id, row]))
    const all = new Map(known)
    for (const id of changed) if (!fresh.has(id)) all.delete(id)
    for (const [id, row] of fresh) all.set(id, row)
    return all
  }

  private async readOrdered(
    connection: SqlConnection,
    known: Rows<R>,
    changed: ChangedIds,
  ): Promise<Rows<R>> {
    const [{ list }] = await connection.all<{ list: string }>(
      `SELECT json_group_array(id) AS list FROM (${this.idsSql})`,
      this.values,
    )
    const ids: string[] = JSON.parse(list)
    const isKnown = (id: string) => changed !== 'all' && !changed.has(id) && known.has(id)
    const fresh = new Map<string, R>()
    const query = `SELECT rowid AS _rowid, * FROM ${this.table} WHERE id IN ${inList}`
    const missing = ids.filter((id) => !isKnown(id))
    for (const batch of batches(missing, PIECE_ROWS)) {
      const { rows } = await this.piece(connection, query, [JSON.stringify(batch)])
      for (const row of rows) fresh.set(row.id, row)
    }
    const inOrder = ids.flatMap((id) => {
      const row = fresh.get(id) ?? known.get(id)
      return row ? [[id, row] as const] : []
    })
    return new Map(inOrder)
  }
}
