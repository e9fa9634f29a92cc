import type { ByTable, PushRequest, SyncRow } from '@/types/sync'
import { uuid } from '@/utils/id'
import type { Database } from '../database'
import { inList } from '../json-rows'
import { type Row, TABLE_NAMES, type TableName } from '../schema'
import type { Writer } from '../writer'
import { giveNewIds } from './new-ids'
import type { SyncRun } from './run'
import { rememberPush, type SentPush, settlePush } from './sent'
import { packRow, readRow, travellingColumns } from './values'
import { lastPulledAt, lastPulledAtKey } from './watermark'

/** A character takes up to three bytes, and the server reads less than 1 MB at once. */
const PIECE_CHARACTERS = 300_000
const PIECE_ROWS = 500

/** The plus sign keeps the engine from going through all rows of the owner for these few. */
const UNSENT = "+owner = ? AND _status IN ('created', 'updated', 'deleted')"

/** Whether the owner's rows hold changes that the server does not have yet. */
export async function hasUnsentRows(database: Database, owner: string): Promise<boolean> {
  const unsent = TABLE_NAMES.map((table) => `EXISTS (SELECT 1 FROM ${table} WHERE ${UNSENT})`)
  const [{ found }] = await database.raw<{ found: number }>(
    `SELECT ${unsent.join(' OR ')} AS found`,
    TABLE_NAMES.map(() => owner),
  )
  return found === 1
}

/** New rows go whole, changed ones with their changed columns, deleted ones by their id. */
function travellingRow(table: TableName, row: Row<TableName>): SyncRow {
  if (row._status === 'deleted') return { id: row.id }
  const columns = travellingColumns(table)
  if (row._status === 'created') return packRow(columns, row.id, readRow(columns, row))
  const changed = [...row._changed.split(','), 'updated_at']
  const sent = columns.filter(({ name }) => changed.includes(name))
  return { ...readRow(sent, row), id: row.id }
}

function add<T>(lists: ByTable<T>, table: TableName, entry: T): void {
  lists[table] ??= []
  lists[table].push(entry)
}

interface Piece {
  changes: Pick<PushRequest, 'created' | 'updated' | 'deleted'>
  sent: SentPush
}

/** Unsent rows for one request; undefined when there are none. */
async function takePiece(writer: Writer, owner: string): Promise<Piece | undefined> {
  const changes: Piece['changes'] = { created: {}, updated: {}, deleted: {} }
  const sent: SentPush = { id: uuid(), rows: {}, deleted: changes.deleted }
  let characters = 0
  for (const table of TABLE_NAMES) {
    const rows = await writer.all<Row<TableName>>(
      `SELECT * FROM ${table} WHERE ${UNSENT} LIMIT ${PIECE_ROWS}`,
      [owner],
    )
    for (const row of rows) {
      const travelling = travellingRow(table, row)
      const size = JSON.stringify(travelling).length
      if (characters > 0 && characters + size > PIECE_CHARACTERS) return { changes, sent }
      characters += size
      if (row._status === 'deleted') {
        add(changes.deleted, table, row.id)
      } else {
        add(row._status === 'created' ? changes.created : changes.updated, table, travelling)
        add(sent.rows, table, { id: row.id, changed: row._changed })
      }
    }
  }
  return characters > 0 ? { changes, sent } : undefined
}

async function sendWhole(writer: Writer, missing: ByTable<string>): Promise<void> {
  for (const table of TABLE_NAMES) {
    await writer.run(
      `UPDATE ${table} SET _status = 'created' WHERE _status = 'updated' AND id IN ${inList}`,
      [JSON.stringify(missing[table] ?? [])],
    )
  }
}

export interface Pushed {
  /** Something has reached the server. */
  any: boolean
  /** The server asks for a pull, or for a change of some rows, before it takes the rest. */
  refused: boolean
}

/** Sends what has changed here, also what changes meanwhile. */
export async function push(run: SyncRun): Promise<Pushed> {
  const { database, owner } = run
  for (let any = false; ; any = true) {
    const since = await lastPulledAt(database, owner)
    const piece = await database.write(async (writer) => {
      const taken = await takePiece(writer, owner)
      if (taken) await rememberPush(writer, owner, taken.sent)
      return taken
    })
    if (!piece) return { any, refused: false }

    const { changes, sent } = piece
    const answer = await run.push({ ...changes, id: sent.id, since })
    await database.write(async (writer) => {
      await settlePush(writer, owner, sent, answer.code === 200)
      if (answer.code === 200) await writer.setValue(lastPulledAtKey(owner), answer.data.time)
      if (answer.code === 422) {
        await sendWhole(writer, answer.data.missing)
        await giveNewIds(writer, owner, answer.data.taken)
      }
    })
    if (answer.code !== 200) return { any, refused: true }
  }
}
