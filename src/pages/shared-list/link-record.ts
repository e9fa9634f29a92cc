import type { Database } from '@/db/database'
import { syncInTurn } from '@/db/sync'
import { setSharedListMapping } from '@/services/shared-lists'

/** Links a work of the list to one of the user's records. Answers the record's id, or nothing after a failure. */
export async function linkRecord(
  database: Database,
  uid: string,
  { listId, listItemId }: { listId: string; listItemId: string },
  userItemId: string,
): Promise<string | undefined> {
  // Another device may have added the work, too: then the record gets the id that the server knows.
  await syncInTurn(database, uid)
  const present = database.presentId(userItemId)
  const { error } = await setSharedListMapping(listId, listItemId, present)
  return error ? undefined : present
}
