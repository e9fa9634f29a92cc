import type { ByTable } from '@/types/sync'
import { TABLE_NAMES } from '../schema'
import { batches, placeholders, type Writer } from '../writer'

/**
 * A push that is under way, kept until it is known whether it arrived. Meanwhile its rows note only
 * what changes after it, so that nothing counts as sent that was not.
 */
export interface SentPush {
  id: string
  /** New and changed rows, with the columns that were noted before. */
  rows: ByTable<{ id: string; changed: string }>
  deleted: ByTable<string>
}

export const sentPushKey = (owner: string): string => `user_${owner}_sentPush`

export async function rememberPush(writer: Writer, owner: string, push: SentPush): Promise<void> {
  for (const table of TABLE_NAMES) {
    for (const rows of batches(push.rows[table] ?? [])) {
      await writer.run(
        `UPDATE ${table} SET _changed = '' WHERE _changed != '' AND id IN (${placeholders(rows.length)})`,
        rows.map(({ id }) => id),
      )
    }
  }
  await writer.setValue(sentPushKey(owner), push)
}

/** Nobody sees a difference in the rows, so no change is told. */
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
    if (!arrived) {
      for (const { id, changed } of rows) {
        if (changed === '') continue
        await writer.run(
          `UPDATE ${table} SET _changed = trim(_changed || ',' || ?, ',') WHERE id = ?`,
          [changed, id],
        )
      }
      continue
    }
    for (const batch of batches(rows)) {
      await writer.run(
        `UPDATE ${table} SET _status = CASE _changed WHEN '' THEN 'synced' ELSE 'updated' END ` +
          `WHERE _status != 'deleted' AND id IN (${placeholders(batch.length)})`,
        batch.map(({ id }) => id),
      )
    }
    for (const ids of batches(deleted)) {
      await writer.run(
        `DELETE FROM ${table} WHERE _status = 'deleted' AND id IN (${placeholders(ids.length)})`,
        ids,
      )
    }
  }
}
