import type { ByTable, PushRequest, SyncRow } from '@/types/sync'
import { uuid } from '@/utils/id'
import { readObject } from '../columns'
import { inList } from '../json-rows'
import { columnsOf, quoted, type Row, type TableName } from '../schema'
import type { Writer } from '../writer'
import { nameRenamedLabels, takeLabelNames } from './label-names'
import { columnsOfValue } from './merge-row'
import { reviveNamed } from './named-works'
import { rememberPush, type SentPush } from './sent'
import { isTooLarge, packRow, readRow, travellingColumns } from './values'

/** Written as JSON it may be twice as much, and the server reads less than 1 MB at once. */
const PIECE_BYTES = 450_000
const PIECE_ROWS = 500
/** Ids, dates and numbers. */
const ROW_BYTES = 200

/** The plus sign keeps the engine from going through all rows of the owner for these few. */
export const UNSENT = "+owner = ? AND _status IN ('created', 'updated', 'deleted')"

/**
 * Labels first: whoever gets a row with a new name has the label of that name. Deletions of works last:
 * whoever gets one has the deletions of their notes.
 */
const ORDER: readonly [table: TableName, condition: string][] = [
  ['user_labels', 'true'],
  ['user_items', "_status != 'deleted'"],
  ['feeds', 'true'],
  ['tickets', 'true'],
  ['user_items', "_status = 'deleted'"],
]

/** Whether the column is sent with its row. A large note must not be read for its labels' sake. */
function travels(table: TableName, column: string): string {
  const changed = columnsOfValue(table, column).map(
    (name) => `instr(',' || _changed || ',', ',${name},') > 0`,
  )
  return `(_status = 'created' OR _status = 'updated' AND (${changed.join(' OR ')}))`
}

const sizeOf = (table: TableName): string =>
  Object.entries(columnsOf(table))
    .filter(([, { kind }]) => kind === 'text' || kind === 'json')
    .map(([name]) => `iif(${travels(table, name)}, octet_length(${quoted(name)}), 0)`)
    .join(' + ')

const valuesOf = (table: TableName): string =>
  travellingColumns(table)
    .map(({ name }) =>
      name === 'updated_at'
        ? name
        : `iif(${travels(table, name)}, ${quoted(name)}, NULL) AS ${quoted(name)}`,
    )
    .join(', ')

/** What the sync notes in a row, and of its values those that travel; the others are null. */
type UnsentRow = Pick<Row<TableName>, 'id' | '_status' | '_changed' | '_base'>

const readUnsent = (
  writer: Writer,
  table: TableName,
  ids: readonly string[],
): Promise<UnsentRow[]> =>
  writer.all<UnsentRow>(
    `SELECT id, _status, _changed, _base, ${valuesOf(table)} FROM ${table} WHERE id IN ${inList}`,
    [JSON.stringify(ids)],
  )

/** New rows go whole, changed ones with their changed columns. */
function travellingRow(table: TableName, row: UnsentRow): SyncRow {
  const columns = travellingColumns(table)
  const values = readRow(columns, row)
  return row._status === 'created' ? packRow(columns, row.id, values) : { ...values, id: row.id }
}

function add<T>(lists: ByTable<T>, table: TableName, entry: T): void {
  lists[table] ??= []
  lists[table].push(entry)
}

interface Piece {
  changes: Pick<PushRequest, 'created' | 'updated' | 'deleted'>
  sent: SentPush
  bytes: number
  /** Rows that are too large for the server and have been set aside. */
  held: number
  /** There may be more to send. */
  more: boolean
}

/** Takes unsent rows for one request and notes them as sent. */
export async function takePiece(writer: Writer, owner: string): Promise<Piece> {
  const changes: Piece['changes'] = { created: {}, updated: {}, deleted: {} }
  const sent: SentPush = { id: uuid(), rows: {}, deleted: changes.deleted }
  const piece: Piece = { changes, sent, bytes: 0, held: 0, more: false }
  await nameRenamedLabels(writer, owner)
  await reviveNamed(writer, owner)
  for (const [table, condition] of ORDER) {
    const waiting = await writer.all<{ id: string; size: number }>(
      `SELECT id, ${sizeOf(table)} AS size FROM ${table} WHERE ${UNSENT} AND ${condition} LIMIT ${PIECE_ROWS}`,
      [owner],
    )
    const ids: string[] = []
    for (const { id, size } of waiting) {
      if (piece.bytes > 0 && piece.bytes + size > PIECE_BYTES) {
        piece.more = true
        break
      }
      piece.bytes += size + ROW_BYTES
      ids.push(id)
    }
    if (ids.length > 0) {
      await takeLabelNames(writer, table, owner, ids)
      for (const row of await readUnsent(writer, table, ids)) {
        if (row._status === 'deleted') {
          add(changes.deleted, table, row.id)
          continue
        }
        const travelling = travellingRow(table, row)
        if (isTooLarge(travelling)) {
          await writer.run(`UPDATE ${table} SET _status = 'held' WHERE id = ?`, [row.id])
          piece.held += 1
          continue
        }
        add(row._status === 'created' ? changes.created : changes.updated, table, travelling)
        add(sent.rows, table, { id: row.id, changed: row._changed, base: readObject(row._base) })
      }
    }
    piece.more ||= waiting.length === PIECE_ROWS
    if (piece.more) break
  }
  if (!isEmpty(piece)) await rememberPush(writer, owner, sent)
  return piece
}

export const isEmpty = ({ changes }: Piece): boolean =>
  Object.values(changes).every((lists) => Object.keys(lists).length === 0)
