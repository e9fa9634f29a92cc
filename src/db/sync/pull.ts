import type { SyncAnswer } from '@/types/sync'
import { emptyRow, type Row, TABLE_NAMES, type TableName } from '../schema'
import { batches, placeholders, type Writer } from '../writer'
import type { SyncRun } from './run'
import { type SentPush, sentPushKey, settlePush } from './sent'
import { readRow, travellingColumns } from './values'
import { lastPulledAt, lastPulledAtKey } from './watermark'

type IdsByTable = Map<TableName, Set<string>>

/** The owner's rows that the server must have, unless it has lost or deleted them. */
async function sharedRows({ database, owner }: SyncRun): Promise<IdsByTable> {
  const shared: IdsByTable = new Map()
  for (const table of TABLE_NAMES) {
    const rows = await database.raw<{ id: string }>(
      `SELECT id FROM ${table} WHERE owner = ? AND _status IN ('synced', 'updated')`,
      [owner],
    )
    if (rows.length > 0) shared.set(table, new Set(rows.map(({ id }) => id)))
  }
  return shared
}

/** The server's row with what has changed here since the last sync. */
function withLocalChanges<T extends TableName>(local: Row<T>, pulled: Row<T>): Row<T> {
  const changed = local._changed.split(',')
  const kept = Object.entries(local).filter(([name]) => changed.includes(name))
  if (kept.length === 0) return pulled
  return {
    ...pulled,
    ...Object.fromEntries(kept),
    updated_at: Math.max(local.updated_at, pulled.updated_at),
    _status: 'updated',
    _changed: local._changed,
  }
}

async function storeRows<T extends TableName>(
  writer: Writer,
  owner: string,
  table: T,
  values: readonly { id: string }[],
): Promise<void> {
  const columns = travellingColumns(table)
  const defaults: Row<T> = { ...emptyRow(table), owner, _status: 'synced' }
  for (const batch of batches(values)) {
    const special = await writer.all<Row<T>>(
      `SELECT * FROM ${table} WHERE id IN (${placeholders(batch.length)}) ` +
        "AND (_status != 'synced' OR owner != ?)",
      [...batch.map(({ id }) => id), owner],
    )
    const local = new Map(special.map((row) => [row.id, row]))
    const rows = batch.flatMap((given) => {
      const pulled: Row<T> = { ...defaults, ...readRow(columns, given), id: given.id }
      const present = local.get(given.id)
      if (!present) return [pulled]
      // Another account's row under this id is not ours to touch; it gets a new id when it is sent.
      if (present.owner !== owner || present._status === 'deleted') return []
      return [withLocalChanges(present, pulled)]
    })
    await writer.put(table, rows, 'INSERT OR REPLACE')
  }
}

async function storeAnswer(writer: Writer, owner: string, answer: SyncAnswer): Promise<void> {
  for (const table of TABLE_NAMES) {
    await storeRows(writer, owner, table, answer.rows[table] ?? [])
    for (const ids of batches(answer.deleted[table] ?? [])) {
      await writer.run(
        `DELETE FROM ${table} WHERE owner = ? AND id IN (${placeholders(ids.length)})`,
        [owner, ...ids],
        { table, ids },
      )
    }
  }
}

/** What the server did not name: it has deleted it, unless it has lost what this device had seen. */
async function replaceRows(writer: Writer, unnamed: IdsByTable, lost: boolean): Promise<void> {
  for (const [table, all] of unnamed) {
    for (const ids of batches([...all])) {
      const among = `id IN (${placeholders(ids.length)})`
      if (!lost) {
        await writer.run(`DELETE FROM ${table} WHERE _status = 'synced' AND ${among}`, ids, {
          table,
          ids,
        })
      }
      await writer.run(
        `UPDATE ${table} SET _status = 'created' WHERE _status IN ('synced', 'updated') AND ${among}`,
        ids,
      )
    }
  }
}

const isEmpty = ({ rows, deleted }: SyncAnswer): boolean =>
  Object.keys(rows).length + Object.keys(deleted).length === 0

/**
 * Brings what changed on the server, part by part; answers whether there was anything. From the
 * start when `replace` is set or there are no items: then rows that the server lacks go at the end.
 */
export async function pull(run: SyncRun, replace: boolean): Promise<boolean> {
  const { database, owner } = run
  const [item] = await database.raw('SELECT 1 FROM user_items WHERE owner = ? LIMIT 1', [owner])
  const whole = replace || !item
  const unnamed: IdsByTable = whole ? await sharedRows(run) : new Map()
  // Without rows to replace, every part counts at once: a first pull goes on where it broke off.
  const replacing = unnamed.size > 0
  const watermark = await lastPulledAt(database, owner)
  const sent = await database.getValue<SentPush>(sentPushKey(owner))

  let since = whole ? 0 : watermark
  let any = false
  const known = replacing ? watermark : since
  let next = run.pull({ since, known, push: sent?.id })
  while (true) {
    const answer = await next
    // The server has been set back: it may lack anything that came from here.
    if (answer.time < since) return pull(run, true)
    if (answer.more) {
      // Under way while these rows are written; a failure is met when it is awaited.
      next = run.pull({ since: answer.time, known })
      next.catch(() => {})
    }
    await database.write(async (writer) => {
      if (sent && answer.pushed !== undefined) await settlePush(writer, owner, sent, answer.pushed)
      await storeAnswer(writer, owner, answer)
      for (const [table, ids] of unnamed) {
        for (const { id } of answer.rows[table] ?? []) ids.delete(id)
      }
      if (replacing && answer.more) return
      await replaceRows(writer, unnamed, answer.time < watermark)
      await writer.setValue(lastPulledAtKey(owner), answer.time)
    })
    any ||= !isEmpty(answer)
    if (!answer.more) return any
    since = answer.time
  }
}
