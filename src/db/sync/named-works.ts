import { readMembers } from '../entries'
import { forgetDeleted } from '../imported-rows'
import { inList } from '../json-rows'
import type { Writer } from '../writer'
import { handOver } from './twins'

// One device refuses to delete a work that a note or a list names. Two can do both at once: then the work
// stays, for a note without one could never get any again.

/** Those among the works that a note or a list names. */
export async function namedAmong(
  writer: Writer,
  owner: string,
  ids: readonly string[],
): Promise<string[]> {
  if (ids.length === 0) return []
  const noted = await writer.all<{ id: string }>(
    `SELECT DISTINCT user_item_id AS id FROM feeds
     WHERE user_item_id IN ${inList} AND owner = ? AND _status != 'deleted'`,
    [JSON.stringify(ids), owner],
  )
  const lists = await writer.all<{ items: string }>(
    "SELECT items FROM user_labels WHERE owner = ? AND _status != 'deleted' AND items != '[]'",
    [owner],
  )
  const listed = lists.flatMap(({ items }) => readMembers(items))
  const named = new Set([...noted, ...listed].map(({ id }) => id))
  return ids.filter((id) => named.has(id))
}

/** The same, unless another record of the work takes that over. */
export async function worksToKeep(
  writer: Writer,
  owner: string,
  ids: readonly string[],
): Promise<string[]> {
  const named = await namedAmong(writer, owner, ids)
  const taken = await handOver(writer, 'user_items', owner, named)
  return named.filter((id) => !taken.has(id))
}

/** Works that were deleted here while another device has named them are there again. */
export async function reviveNamed(writer: Writer, owner: string): Promise<void> {
  const deleted = await writer.all<{ id: string }>(
    "SELECT id FROM user_items WHERE +owner = ? AND _status = 'deleted'",
    [owner],
  )
  const ids = await worksToKeep(
    writer,
    owner,
    deleted.map(({ id }) => id),
  )
  if (ids.length === 0) return
  // The server says so when it does not have them any more.
  await writer.run(
    `UPDATE user_items SET _status = 'updated' WHERE id IN ${inList}`,
    [JSON.stringify(ids)],
    { table: 'user_items', ids },
  )
  await forgetDeleted(writer, owner, ids)
}
