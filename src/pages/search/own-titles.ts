import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import { ownerOf } from '@/db/user-record'
import type { ItemType } from '@/types/item'

/** How many works of a type the user keeps, without those given up. */
export async function countWorks(database: Database, type: ItemType): Promise<number> {
  const owner = await ownerOf(database)
  return database
    .get('user_items')
    .query((query) =>
      query
        .where('owner', '=', owner)
        .where('type', '=', type)
        .where('status', '!=', COMMON.GIVEUP),
    )
    .count()
}

/** Which of the titles the user has a record of. */
export async function ownTitles(
  database: Database,
  type: ItemType,
  titles: readonly string[],
  withGivenUp: boolean,
): Promise<ReadonlySet<string>> {
  const owner = await ownerOf(database)
  const records = await database
    .get('user_items')
    .query((query) =>
      query.where('owner', '=', owner).where('type', '=', type).where('title', 'in', titles),
    )
    .fetch()
  const counted = records.filter(({ status }) => withGivenUp || status !== COMMON.GIVEUP)
  return new Set(counted.map(({ title }) => title))
}
