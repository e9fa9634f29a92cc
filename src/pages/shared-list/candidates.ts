import type { Database } from '@/db/database'
import { getUserItemByDid, searchAllUserItems } from '@/db/user-item-queries'
import type { UserItemWithInfo } from '@/types/record'
import type { SharedListItem } from '@/types/shared-list'

const MOST = 5

/** Own records that may be the work of the list; without words those of the same work go first. */
export async function findCandidates(
  database: Database,
  { did, title }: Pick<SharedListItem, 'did' | 'title'>,
  words: string,
): Promise<UserItemWithInfo[]> {
  const text = words.trim()
  if (text) return searchAllUserItems(database, text, MOST)
  const same = did ? await getUserItemByDid(database, did) : []
  if (same.length > 0 || !title) return same.slice(0, MOST)
  return searchAllUserItems(database, title, MOST)
}
