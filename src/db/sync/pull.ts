import type { SyncAnswer } from '@/types/sync'
import { inList } from '../json-rows'
import { TABLE_NAMES, type TableName } from '../schema'
import type { Writer } from '../writer'
import { worksToKeep } from './named-works'
import type { SyncRun } from './run'
import { type SentPush, sentPushKey, settlePush } from './sent'
import { storeAnswer, worksLast } from './store-answer'
import { hasAllColumns, lastPulledAt, restoredAtKey, setPulledAt } from './watermark'

type IdsByTable = Map<TableName, Set<string>>

/** The owner's rows that the server must have, unless it has deleted or lost them. */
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

/**
 * Rows that the server did not name have been deleted there; after a loss they are sent again, and so are
 * works that notes still name.
 */
async function replaceRows(
  writer: Writer,
  owner: string,
  unnamed: IdsByTable,
  lost: boolean,
): Promise<void> {
  for (const table of worksLast([...unnamed.keys()])) {
    const all = [...(unnamed.get(table) ?? [])]
    const among = `id IN ${inList}`
    if (!lost) {
      const named = new Set(table === 'user_items' ? await worksToKeep(writer, owner, all) : [])
      const ids = all.filter((id) => !named.has(id))
      await writer.run(
        `DELETE FROM ${table} WHERE _status = 'synced' AND ${among}`,
        [JSON.stringify(ids)],
        { table, ids },
      )
    }
    await writer.run(
      `UPDATE ${table} SET _status = 'created' WHERE _status IN ('synced', 'updated') AND ${among}`,
      [JSON.stringify(all)],
    )
    if (lost && table === 'feeds') {
      // Another device may send an older text first, and nobody knows any more what they had in common.
      await writer.run(
        `UPDATE feeds SET _changed = trim(_changed || ',content,content_json', ','),
           _base = json_remove(_base, '$.content', '$.content_json')
         WHERE _status = 'created' AND ${among}`,
        [JSON.stringify(all)],
      )
    }
  }
}

const isEmpty = ({ rows, deleted }: SyncAnswer): boolean =>
  Object.keys(rows).length + Object.keys(deleted).length === 0

/**
 * Brings what changed on the server, part by part, and answers whether there was anything. When
 * `replace` is set, there are no items or the app has gained a column, it starts from nothing, and at
 * its end the rows go that the server does not have.
 */
export async function pull(run: SyncRun, replace: boolean): Promise<boolean> {
  const { database, owner } = run
  const [item] = await database.raw('SELECT 1 FROM user_items WHERE owner = ? LIMIT 1', [owner])
  const complete = await hasAllColumns(database, owner)
  const whole = replace || !item || !complete
  const unnamed: IdsByTable = whole ? await sharedRows(run) : new Map()
  // Without rows to replace every part counts at once: a first pull goes on where it broke off.
  const replacing = unnamed.size > 0
  const watermark = await lastPulledAt(database, owner)
  const restoredAt = await database.getValue<number>(restoredAtKey(owner))
  let sentDeletions: SentPush['deleted'] = {}
  let sent = await database.getValue<SentPush>(sentPushKey(owner))

  let since = whole ? 0 : watermark
  const known = replacing ? watermark : since
  let any = false
  let lost = false
  let next = run.pull({ since, known, push: sent?.id })
  while (true) {
    const answer = await next
    lost ||= answer.lost === true
    // The server may lack anything that came from here.
    if (lost && !whole) return pull(run, true)
    if (answer.more) {
      next = run.pull({ since: answer.time, known })
      // It is under way while these rows are written; a failure shows when it is awaited.
      next.catch(() => {})
    }
    any ||= !isEmpty(answer)
    const isNews = any || answer.time !== watermark
    if (!isNews && !sent && !replacing && complete && !restoredAt) return false
    if (answer.pushed) sentDeletions = sent?.deleted ?? {}
    await run.write(async (writer) => {
      // Without a word about it, sending it again does no harm.
      if (sent && !restoredAt) await settlePush(writer, owner, sent, answer.pushed === true)
      const restored = restoredAt ? sent?.rows : undefined
      await storeAnswer(writer, owner, answer, { lost, sentDeletions, restoredAt, restored })
      if (sent && restoredAt) {
        // The server has nothing newer of the rows that are left.
        if (answer.more) await writer.setValue(sentPushKey(owner), sent)
        else await settlePush(writer, owner, sent, false)
      }
      for (const [table, ids] of unnamed) {
        for (const { id } of answer.rows[table] ?? []) ids.delete(id)
      }
      if (replacing && answer.more) return
      await replaceRows(writer, owner, unnamed, lost)
      await setPulledAt(writer, owner, answer.time)
      if (restoredAt && !answer.more) await writer.removeValue(restoredAtKey(owner))
    })
    if (!restoredAt) sent = undefined
    if (!answer.more) return any
    since = answer.time
  }
}
