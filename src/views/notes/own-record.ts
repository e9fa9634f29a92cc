import type { Database } from '@/db/database'
import { findRecordsOf } from '@/db/own-records'
import { getUserItemsByIds } from '@/db/user-item-queries'
import type { UserItem } from '@/types/record'
import type { Work } from '@/types/search'

/** The user's own record of a work: the one that the note is about, else the first of that work. */
export async function findOwnRecord(
  database: Database,
  work: Work,
  itemId = '',
): Promise<Pick<UserItem, 'id' | 'type'> | undefined> {
  const [noted] = await getUserItemsByIds(database, [itemId])
  return noted ?? (await findRecordsOf(database, work))[0]
}
