import type { Database } from '@/db/database'
import { findRecordsOf } from '@/db/own-records'
import { ownItems } from '@/db/user-item-queries'
import type { UserItem } from '@/types/record'
import type { Work } from '@/types/search'
import { isSameWork } from '@/utils/same-work'

/** The user's own record of a work: the one that the note is about, else the first of that work. */
export async function findOwnRecord(
  database: Database,
  work: Work,
  itemId = '',
): Promise<Pick<UserItem, 'id' | 'type'> | undefined> {
  // Together, for somebody waits.
  const near = await ownItems(database, (query) =>
    query.where((is) => is.or([is('id', '=', itemId), is('did', '=', String(work.did ?? ''))])),
  )
  return (
    near.find(({ id }) => id === itemId) ??
    near.find((record) => isSameWork(record, work)) ??
    (await findRecordsOf(database, work))[0]
  )
}
