import type { ItemType } from '@/types/item'
import type { UserItemWithInfo } from '@/types/record'
import { rangeOfYear } from '@/utils/days'
import { batches } from '@/utils/lists'
import { convertRecordToUserItem } from './conversions'
import type { Database } from './database'
import type { UserItems } from './models/user-items'
import { contains, containsInJson, type TableQuery } from './sql-builder'
import { ownerOf } from './user-record'

type ItemQuery = TableQuery<'user_items'>

/** The signed-in user's records; fails with code 401 when nobody is signed in. */
export async function ownItems(
  database: Database,
  build: (query: ItemQuery) => ItemQuery = (query) => query,
): Promise<UserItems[]> {
  const owner = await ownerOf(database)
  const own = (query: ItemQuery) => build(query.where('owner', '=', owner))
  return database.get('user_items').query(own).fetch()
}

/** Ids that are not found are missing from the answer. */
export async function getUserItemsByIds(
  database: Database,
  ids: readonly string[],
): Promise<UserItemWithInfo[]> {
  const found: UserItems[] = []
  for (const batch of batches(ids)) {
    found.push(...(await ownItems(database, (query) => query.where('id', 'in', batch))))
  }
  return found.map(convertRecordToUserItem)
}

async function search(
  database: Database,
  text: string,
  { type, most }: { type?: ItemType; most?: number },
): Promise<UserItemWithInfo[]> {
  const found = await ownItems(database, (query) => {
    const matching = query.where((is) =>
      is.or([contains('title', text), containsInJson('author', text), contains('publisher', text)]),
    )
    const typed = type ? matching.where('type', '=', type) : matching
    const sorted = typed.orderBy('created_at', 'desc')
    return most ? sorted.limit(most) : sorted
  })
  return found.map(convertRecordToUserItem)
}

/** Records of one type with the text in the title, an author or the publisher, newest first. */
export const searchUserItems = (
  database: Database,
  text: string,
  type: ItemType,
): Promise<UserItemWithInfo[]> => search(database, text, { type })

/** The same of all types; `most` keeps a long record quick where a few will do. */
export const searchAllUserItems = (
  database: Database,
  text: string,
  most?: number,
): Promise<UserItemWithInfo[]> => search(database, text, { most })

export interface RecommendedItem {
  id: string
  image: string
  type: ItemType
  title: string
  custom_image: string
}

/** The year's works with five stars. */
export async function getUserRecommendItems(
  database: Database,
  year: number,
): Promise<RecommendedItem[]> {
  const [start, end] = rangeOfYear(year)
  return database.raw<RecommendedItem>(
    `SELECT id, image, type, title, custom_image FROM user_items
     WHERE owner = ? AND status = 0 AND _status != 'deleted' AND thumb IN (2, 50)
       AND (stime BETWEEN ? AND ? OR etime BETWEEN ? AND ?)`,
    [await ownerOf(database), start, end, start, end],
  )
}
