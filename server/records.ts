import type { Generated } from 'kysely'
import { inList } from '@/db/json-rows'
import {
  columnDefinition,
  columnsOf,
  quoted,
  type Row,
  TABLE_NAMES,
  type TableName,
} from '@/db/schema'
import { packRow, type TravellingColumn, travellingColumns, type Value } from '@/db/sync/values'
import type { PushAnswer, PushRefusal, PushRequest, SyncAnswer } from '@/types/sync'
import { build, type Database, statement } from './database.js'

/** A record's row: the device's columns, and the moment of its last change. */
type RowTables = {
  [T in TableName]: Omit<Row<T>, '_status' | '_changed' | '_base'> & { changed_at: number }
}

declare module './database.js' {
  interface Tables extends RowTables {
    /** The newest moment of each record. No two changes share one. */
    record_clocks: { owner: string; time: number; bytes: Generated<number> }
    /** Changed by the server itself; the owner's devices have not been told yet. */
    amended_rows: { owner: string; table: TableName; id: string }
    deleted_rows: { owner: string; table: TableName; id: string; changed_at: number }
    /** By their names, so that none is applied twice. One without a moment must not be applied. */
    pushes: { owner: string; id: string; moment: number | null; time: number }
  }
}

/** A pull comes in parts of at most so much. Screens follow up to 500 changed rows one by one. */
const PART_ROWS = 500
const PART_BYTES = 1_000_000

/** When a device comes back after that, a push whose answer it missed counts as not arrived. */
const PUSH_MEMORY_MS = 365 * 24 * 60 * 60_000

/** Counted without reading the texts: a long record may have far more of them than one part. */
const textBytes = (table: TableName): string =>
  Object.entries(columnsOf(table))
    .filter(([, { kind }]) => kind === 'text' || kind === 'json')
    .map(([name]) => `octet_length(${quoted(name)})`)
    .join(' + ')

/** The plus sign keeps SQLite from going through the whole record of the owner for a few ids. */
const OWNED = '+owner = ?'

/** What a row takes up besides its texts, and a deleted one altogether. */
const ROW_BYTES = 200

const rowBytes = (table: TableName): string =>
  `coalesce(sum(${ROW_BYTES} + ${textBytes(table)}), 0) AS bytes`

const CHANGES_IN_ORDER = `${[
  ...TABLE_NAMES.map(
    (table) =>
      `SELECT changed_at AS moment, ${textBytes(table)} AS size FROM ${table} WHERE owner = ?1 AND changed_at > ?2`,
  ),
  'SELECT changed_at, length(id) FROM deleted_rows WHERE owner = ?1 AND changed_at > ?2',
].join(' UNION ALL ')} ORDER BY moment LIMIT ${PART_ROWS + 1}`

/** Likes and the like are the server's own: no device sets them. */
const SERVER_COLUMNS = ['likes_count', 'comments_count', 'is_liked', 'is_recommend', 'influence']

export const writableColumns = (table: TableName): TravellingColumn[] =>
  travellingColumns(table).filter(({ name }) => !SERVER_COLUMNS.includes(name))

type StoredRow = Record<string, Value> & { id: string }

/** What users record, as their devices have sent it. Every row has one owner for ever. */
export class Records {
  constructor(
    private readonly db: Database,
    private readonly now: () => number,
  ) {
    const owned = 'owner TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE'
    db.migrate('records', [
      `CREATE TABLE record_clocks (${owned}, time INTEGER NOT NULL, PRIMARY KEY (owner));
      CREATE TABLE deleted_rows (
        ${owned},
        "table" TEXT NOT NULL,
        id TEXT NOT NULL,
        changed_at INTEGER NOT NULL,
        PRIMARY KEY (owner, "table", id)
      );
      CREATE INDEX deleted_rows_changed ON deleted_rows (owner, changed_at);
      CREATE TABLE pushes (
        ${owned},
        id TEXT NOT NULL,
        moment INTEGER,
        time INTEGER NOT NULL,
        PRIMARY KEY (owner, id)
      );
      CREATE INDEX pushes_time ON pushes (time);`,
      `CREATE TABLE amended_rows (
        ${owned},
        "table" TEXT NOT NULL,
        id TEXT NOT NULL,
        PRIMARY KEY (owner, "table", id)
      );`,
      'CREATE INDEX pushes_moment ON pushes (owner, moment);',
    ])
    for (const table of TABLE_NAMES) {
      db.migrate(`records ${table}`, [
        `CREATE TABLE ${table} (
          id TEXT PRIMARY KEY,
          ${owned},
          created_at INTEGER NOT NULL DEFAULT 0,
          updated_at INTEGER NOT NULL DEFAULT 0,
          changed_at INTEGER NOT NULL
        );
        CREATE INDEX ${table}_changed ON ${table} (owner, changed_at);`,
      ])
      this.addMissingColumns(table)
    }
    const whole = TABLE_NAMES.map(
      (table) => `(SELECT ${rowBytes(table)} FROM ${table} WHERE owner = record_clocks.owner)`,
    )
    db.migrate('record sizes', [
      `ALTER TABLE record_clocks ADD COLUMN bytes INTEGER NOT NULL DEFAULT 0;
      UPDATE record_clocks SET bytes = ${whole.join(' + ')};`,
    ])
  }

  /** The device's schema rules: a column that it gains is added here as well. */
  private addMissingColumns(table: TableName): void {
    const present = this.db.all(
      statement<{ name: string }>('SELECT name FROM pragma_table_info(?)', [table]),
    )
    const names = new Set(present.map(({ name }) => name))
    for (const [name, column] of Object.entries(columnsOf(table))) {
      if (names.has(name)) continue
      this.db.run(statement(`ALTER TABLE ${table} ADD COLUMN ${columnDefinition(name, column)}`))
    }
  }

  private clockOf(owner: string) {
    return this.db.first(build.selectFrom('record_clocks').selectAll().where('owner', '=', owner))
  }

  /** The newest moment of a record; 0 for an empty one. */
  private momentOf(owner: string): number {
    return this.clockOf(owner)?.time ?? 0
  }

  private nextMoment(owner: string): number {
    const time = Math.max(this.now(), this.momentOf(owner) + 1)
    this.db.run(
      build
        .insertInto('record_clocks')
        .values({ owner, time })
        .onConflict((clock) => clock.column('owner').doUpdateSet({ time })),
    )
    return time
  }

  /** Whether a device can have seen the moment here. Of the older ones nothing is remembered. */
  private knows(owner: string, moment: number): boolean {
    if (moment > this.momentOf(owner)) return false
    const before = build.selectFrom('pushes').select('moment').where('owner', '=', owner)
    const last = this.db.first(
      before.where('moment', '<=', moment).orderBy('moment', 'desc').limit(1),
    )
    return last?.moment === moment || moment < this.now() - PUSH_MEMORY_MS
  }

  /** Whole changes only: whoever has all up to a moment has seen a state that once was. */
  private endOfPart(owner: string, since: number): number {
    const changes = this.db.all(
      statement<{ moment: number; size: number }>(CHANGES_IN_ORDER, [owner, since]),
    )
    let end = since
    let previous = since
    let bytes = 0
    for (const [rows, { moment, size }] of changes.entries()) {
      if (moment !== previous) end = previous
      previous = moment
      bytes += size
      const full = rows >= PART_ROWS || bytes > PART_BYTES
      // A change that is too large by itself comes alone.
      if (full) return end === since ? moment : end
    }
    return this.momentOf(owner)
  }

  /** The next part of what changed after `since`, without the deletions up to `known`. */
  changes(owner: string, since: number, known: number): SyncAnswer {
    const isMoreAmended = this.tellAmended(owner)
    const time = this.endOfPart(owner, since)
    const more = isMoreAmended || time < this.momentOf(owner)
    const answer: SyncAnswer = { time, more, rows: {}, deleted: {} }
    if (!this.knows(owner, Math.max(since, known))) answer.lost = true
    for (const table of TABLE_NAMES) {
      const columns = travellingColumns(table)
      const rows = this.db.all(
        statement<StoredRow>(
          `SELECT id, ${columns.map(({ name }) => quoted(name)).join(', ')} FROM ${table} ` +
            'WHERE owner = ? AND changed_at > ? AND changed_at <= ?',
          [owner, since, time],
        ),
      )
      if (rows.length > 0) answer.rows[table] = rows.map((row) => packRow(columns, row.id, row))
    }
    const deleted = build
      .selectFrom('deleted_rows')
      .select(['table', 'id'])
      .where('owner', '=', owner)
      .where('changed_at', '>', Math.max(since, known))
      .where('changed_at', '<=', time)
    for (const { table, id } of this.db.all(deleted)) {
      answer.deleted[table] ??= []
      answer.deleted[table].push(id)
    }
    return answer
  }

  private pushNamed(owner: string, id: string) {
    const push = build.selectFrom('pushes').select('moment').where('owner', '=', owner)
    return this.db.first(push.where('id', '=', id))
  }

  private remember(owner: string, id: string, moment: number | null): void {
    const time = this.now()
    this.db.run(build.deleteFrom('pushes').where('time', '<', time - PUSH_MEMORY_MS))
    this.db.run(build.insertInto('pushes').values({ owner, id, moment, time }))
  }

  /** Whether a push has been applied. One that has not will not be, should it still arrive. */
  settle(owner: string, id: string): boolean {
    return this.db.write(() => {
      const push = this.pushNamed(owner, id)
      if (!push) this.remember(owner, id, null)
      return Boolean(push?.moment)
    })
  }

  /**
   * Changes a row for the server itself. It counts as a change of the record only when a device asks
   * for changes: whoever likes a note again and again must not keep its author from sending theirs.
   */
  amend(table: TableName, owner: string, { id, ...values }: StoredRow): void {
    const changes = Object.keys(values).map((name) => `${quoted(name)} = ?`)
    this.db.write(() => {
      this.db.run(
        statement(`UPDATE ${table} SET ${changes.join(', ')} WHERE id = ? AND owner = ?`, [
          ...Object.values(values),
          id,
          owner,
        ]),
      )
      this.db.run(build.replaceInto('amended_rows').values({ owner, table, id }))
    })
  }

  /** Gives the next part of the amended rows a moment. Answers whether others are left. */
  private tellAmended(owner: string): boolean {
    const amended = build.selectFrom('amended_rows').select(['table', 'id'])
    const rows = this.db.all(amended.where('owner', '=', owner).limit(PART_ROWS + 1))
    if (rows.length === 0) return false
    let bytes = 0
    const told = rows.slice(0, PART_ROWS).filter(({ table, id }, i) => {
      const size = `SELECT ${textBytes(table)} AS bytes FROM ${table} WHERE id = ?`
      bytes += this.db.first(statement<{ bytes: number }>(size, [id]))?.bytes ?? 0
      return i === 0 || bytes <= PART_BYTES
    })
    this.db.write(() => {
      const time = this.nextMoment(owner)
      const done = build.deleteFrom('amended_rows').where('owner', '=', owner)
      for (const { table, id } of told) {
        this.change(table, owner, time, [{ id }])
        this.db.run(done.where('table', '=', table).where('id', '=', id))
      }
      this.remember(owner, `amended-${time}`, time)
    })
    return told.length < rows.length
  }

  /** What a whole record takes up. */
  sizeOf(owner: string): number {
    return this.clockOf(owner)?.bytes ?? 0
  }

  /** What the rows that a push names take up at the moment. */
  private bytesOf({ owner, created, updated, deleted }: PushRequest): number {
    let bytes = 0
    for (const table of TABLE_NAMES) {
      const rows = [...(created[table] ?? []), ...(updated[table] ?? [])]
      const ids = [...rows.map(({ id }) => id), ...(deleted[table] ?? [])]
      if (ids.length === 0) continue
      const list = JSON.stringify(ids)
      const named = `WHERE ${OWNED} AND id IN ${inList}`
      for (const query of [
        statement<{ bytes: number }>(`SELECT ${rowBytes(table)} FROM ${table} ${named}`, [
          owner,
          list,
        ]),
        statement<{ bytes: number }>(
          `SELECT ${ROW_BYTES} * count(*) AS bytes FROM deleted_rows ${named} AND "table" = ?`,
          [owner, list, table],
        ),
      ]) {
        bytes += this.db.first(query)?.bytes ?? 0
      }
    }
    return bytes
  }

  /** `claim` refuses what would be too much. */
  push(push: PushRequest, claim: (growth: number) => void): PushAnswer {
    const { owner, id, since } = push
    return this.db.write(() => {
      const same = this.pushNamed(owner, id)
      if (same?.moment) return { code: 200, data: { time: same.moment } }
      if (same || since !== this.momentOf(owner)) return { code: 409 }
      const refusal = this.refusalOf(push)
      if (refusal) return { code: 422, data: refusal }

      const before = this.bytesOf(push)
      const time = this.nextMoment(owner)
      for (const table of TABLE_NAMES) {
        this.save(table, owner, time, push.created[table] ?? [])
        this.change(table, owner, time, push.updated[table] ?? [])
        this.remove(table, owner, time, push.deleted[table] ?? [])
      }
      const growth = this.bytesOf(push) - before
      claim(growth)
      const grown = build.updateTable('record_clocks').where('owner', '=', owner)
      this.db.run(grown.set((row) => ({ bytes: row('bytes', '+', growth) })))
      this.remember(owner, id, time)
      return { code: 200, data: { time } }
    })
  }

  private refusalOf({ owner, created, updated }: PushRequest): PushRefusal | undefined {
    const refusal: PushRefusal = { taken: {}, missing: {} }
    for (const table of TABLE_NAMES) {
      const owners = this.ownersOf(table, [...(created[table] ?? []), ...(updated[table] ?? [])])
      const taken = created[table]?.filter(({ id }) => (owners.get(id) ?? owner) !== owner)
      const missing = updated[table]?.filter(({ id }) => owners.get(id) !== owner)
      if (taken?.length) refusal.taken[table] = taken.map(({ id }) => id)
      if (missing?.length) refusal.missing[table] = missing.map(({ id }) => id)
    }
    const fine = Object.keys(refusal.taken).length + Object.keys(refusal.missing).length === 0
    return fine ? undefined : refusal
  }

  private ownersOf(table: TableName, rows: readonly StoredRow[]): Map<string, string> {
    const found = this.db.all(
      statement<{ id: string; owner: string }>(
        `SELECT id, owner FROM ${table} WHERE id IN ${inList}`,
        [JSON.stringify(rows.map(({ id }) => id))],
      ),
    )
    return new Map(found.map(({ id, owner }) => [id, owner]))
  }

  /** New rows. A deleted one may come back: its device has seen the deletion. */
  private save(table: TableName, owner: string, time: number, rows: readonly StoredRow[]): void {
    const columns = writableColumns(table)
    const names = ['id', 'owner', 'changed_at', ...columns.map(({ name }) => name)]
    const values = rows.map((row) => [
      row.id,
      owner,
      time,
      ...columns.map((column) => row[column.name] ?? column.default),
    ])
    const replaced = names.slice(2).map((name) => `${quoted(name)} = excluded.${quoted(name)}`)
    this.db.runEach(
      `INSERT INTO ${table} (${names.map(quoted).join(', ')}) VALUES (${names.map(() => '?').join(', ')}) ` +
        `ON CONFLICT (id) DO UPDATE SET ${replaced.join(', ')}`,
      values,
    )
    this.db.run(
      statement(`DELETE FROM deleted_rows WHERE owner = ? AND "table" = ? AND id IN ${inList}`, [
        owner,
        table,
        JSON.stringify(rows.map(({ id }) => id)),
      ]),
    )
  }

  private change(table: TableName, owner: string, time: number, rows: readonly StoredRow[]): void {
    for (const { id, ...values } of rows) {
      const changes = Object.keys(values).map((name) => `${quoted(name)} = ?, `)
      this.db.run(
        statement(
          `UPDATE ${table} SET ${changes.join('')}changed_at = ? WHERE id = ? AND owner = ?`,
          [...Object.values(values), time, id, owner],
        ),
      )
    }
  }

  /** Marked also when the row never came here: another device may be about to send it. */
  private remove(table: TableName, owner: string, time: number, ids: readonly string[]): void {
    const list = JSON.stringify(ids)
    this.db.run(statement(`DELETE FROM ${table} WHERE ${OWNED} AND id IN ${inList}`, [owner, list]))
    this.db.run(
      statement(
        'REPLACE INTO deleted_rows (owner, "table", id, changed_at) ' +
          'SELECT ?, ?, value, ? FROM json_each(?)',
        [owner, table, time, list],
      ),
    )
  }
}
