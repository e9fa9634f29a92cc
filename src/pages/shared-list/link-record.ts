import type { Database } from '@/db/database'
import type { RowStatus } from '@/db/schema'
import { syncInTurn } from '@/db/sync'
import { setSharedListMapping } from '@/services/shared-lists'

/** Links a work of the list to one of the user's records. Answers the record's id, or nothing after a failure. */
export async function linkRecord(
  database: Database,
  uid: string,
  { listId, listItemId }: { listId: string; listItemId: string },
  userItemId: string,
): Promise<string | undefined> {
  const [record] = await database.raw<{ _status: RowStatus }>(
    'SELECT _status FROM user_items WHERE id = ?',
    [userItemId],
  )
  // Another device may have added the work, too: then the record gets the id that the server knows.
  if (record?._status === 'created' && !(await syncInTurn(database, uid)).success) return undefined
  const present = database.presentId(userItemId)
  const { error } = await setSharedListMapping(listId, listItemId, present)
  return error ? undefined : present
}
