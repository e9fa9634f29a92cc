import { convertRecordToUserItem } from '@/db/conversions'
import type { Database } from '@/db/database'
import { findRecordsOf } from '@/db/own-records'
import { searchAllUserItems } from '@/db/user-item-queries'
import type { UserItemWithInfo } from '@/types/record'
import type { SharedListItem } from '@/types/shared-list'

const MOST = 5

/** Own records that may be the work of the list; without words those of the same work go first. */
export async function findCandidates(
  database: Database,
  { did, origin, type, title, info }: Omit<SharedListItem, 'id' | 'image'>,
  words: string,
): Promise<UserItemWithInfo[]> {
  const text = words.trim()
  if (text) return searchAllUserItems(database, text, MOST)
  const { mediaType } = info
  const same = await findRecordsOf(database, { did, origin, type, mediaType })
  if (same.length > 0 || !title) return same.slice(0, MOST).map(convertRecordToUserItem)
  return searchAllUserItems(database, title, MOST)
}
