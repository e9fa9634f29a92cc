import type { Database } from '@/db/database'
import type { UserItem } from '@/types/record'

/** The works of these ids in the same order; those that are gone are left out. */
export async function readWorks(
  database: Database,
  refs: readonly { id: string }[],
): Promise<UserItem[]> {
  const found = await database.get('user_items').findAll(refs.map(({ id }) => id).filter(Boolean))
  return refs.flatMap(({ id }) => found.get(id)?.toPureData() ?? [])
}
