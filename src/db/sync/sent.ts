import type { ByTable } from '@/types/sync'
import { inList } from '../json-rows'
import { isNamed, ownerKey } from '../key-values'
import { TABLE_NAMES } from '../schema'
import type { Writer } from '../writer'

export interface SentRow {
  id: string
  changed: string
  base: object
  /** When it was changed, for a row from a backup. */
  time?: number
}

/**
 * A push that is under way, kept until it is known whether it arrived. Meanwhile its rows note only
 * what changes after it, so that nothing counts as sent that was not.
 */
export interface SentPush {
  /** Empty for what a restore has brought back: maybe it was sent after the backup. */
  id: string
  /** New and changed rows, with what was noted of them before. */
  rows: ByTable<SentRow>
  deleted: ByTable<string>
}

export const sentPushKey = (owner: string): string => ownerKey(owner, 'sentPush')

/** Those of all owners. */
export const SENT_PUSHES = `SELECT key, value FROM key_values WHERE ${isNamed('sentPush')}`

const idsOf = (rows: readonly { id: string }[]): string => JSON.stringify(rows.map(({ id }) => id))

export async function rememberPush(writer: Writer, owner: string, push: SentPush): Promise<void> {
  for (const table of TABLE_NAMES) {
    const noted = push.rows[table]?.filter(({ changed }) => changed !== '') ?? []
    if (noted.length === 0) continue
    await writer.run(`UPDATE ${table} SET _changed = '', _base = '{}' WHERE id IN ${inList}`, [
      idsOf(noted),
    ])
  }
  await writer.setValue(sentPushKey(owner), push)
}

/** The rows look the same to everybody else, so no change is told. */
export async function settlePush(
  writer: Writer,
  owner: string,
  push: SentPush,
  arrived: boolean,
): Promise<void> {
  await writer.removeValue(sentPushKey(owner))
  for (const table of TABLE_NAMES) {
    const { [table]: rows = [] } = push.rows
    const { [table]: deleted = [] } = push.deleted
    if (!arrived && rows.length > 0) {
      // What was noted before the push is still to be sent, like what was noted since.
      await writer.run(
        `UPDATE ${table} SET _changed = trim(_changed || ',' || (sent.value ->> 'changed'), ','), ` +
          // Of two bases the older one is what the server has.
          "_base = json_patch(_base, coalesce(sent.value -> 'base', '{}')) " +
          `FROM json_each(?) AS sent WHERE ${table}.id = sent.value ->> 'id'`,
        [JSON.stringify(rows)],
      )
    }
    if (arrived && rows.length > 0) {
      await writer.run(
        `UPDATE ${table} SET _status = CASE _changed WHEN '' THEN 'synced' ELSE 'updated' END ` +
          `WHERE _status != 'deleted' AND id IN ${inList}`,
        [idsOf(rows)],
      )
    }
    if (arrived && deleted.length > 0) {
      await writer.run(`DELETE FROM ${table} WHERE _status = 'deleted' AND id IN ${inList}`, [
        JSON.stringify(deleted),
      ])
    }
  }
}

/** Counts the push that is under way as one that did not arrive: its rows are sent again. */
export async function forgetPush(writer: Writer, owner: string): Promise<void> {
  const push = await writer.getValue<SentPush>(sentPushKey(owner))
  if (push) await settlePush(writer, owner, push, false)
}
