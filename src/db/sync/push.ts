import { t } from '@/i18n/i18n'
import type { ByTable } from '@/types/sync'
import { showMsg } from '@/utils/toast'
import type { Database } from '../database'
import { inList } from '../json-rows'
import { TABLE_NAMES } from '../schema'
import type { Writer } from '../writer'
import { isEmpty, takePiece, UNSENT } from './piece'
import { giveNewIds } from './rename-ids'
import type { SyncRun } from './run'
import { settlePush } from './sent'
import { lastPulledAt, lastPulledAtKey } from './watermark'

/** Whether the owner's rows hold changes that the server does not have yet. */
export async function hasUnsentRows(database: Database, owner: string): Promise<boolean> {
  const unsent = TABLE_NAMES.map((table) => `EXISTS (SELECT 1 FROM ${table} WHERE ${UNSENT})`)
  const [{ found }] = await database.raw<{ found: number }>(
    `SELECT ${unsent.join(' OR ')} AS found`,
    TABLE_NAMES.map(() => owner),
  )
  return found === 1
}

async function sendWhole(writer: Writer, missing: ByTable<string>): Promise<void> {
  for (const table of TABLE_NAMES) {
    await writer.run(
      `UPDATE ${table} SET _status = 'created' WHERE _status = 'updated' AND id IN ${inList}`,
      [JSON.stringify(missing[table] ?? [])],
    )
  }
}

interface Pushed {
  /** Something has reached the server. */
  any: boolean
  /** The server asks for a pull, or for a change of some rows, before it takes the rest. */
  refused: boolean
}

/** Sends what has changed here, also what changes meanwhile. */
export async function push(run: SyncRun): Promise<Pushed> {
  const { database, owner } = run
  let any = false
  while (true) {
    const since = await lastPulledAt(database, owner)
    const piece = await run.write((writer) => takePiece(writer, owner))
    if (piece.held > 0) showMsg(t('record_row_kept_here'))
    if (isEmpty(piece)) {
      if (piece.more) continue
      return { any, refused: false }
    }

    const { changes, sent, bytes } = piece
    const answer = await run.push({ ...changes, id: sent.id, since }, bytes)
    await run.write(async (writer) => {
      await settlePush(writer, owner, sent, answer.code === 200)
      if (answer.code === 200) await writer.setValue(lastPulledAtKey(owner), answer.data.time)
      if (answer.code === 422) {
        await sendWhole(writer, answer.data.missing)
        await giveNewIds(writer, owner, answer.data.taken)
      }
    })
    if (answer.code !== 200) return { any, refused: true }
    any = true
  }
}
