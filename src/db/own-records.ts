import { isSameWork, type WorkIdentity } from '@/utils/same-work'
import type { Database } from './database'
import type { UserItems } from './models/user-items'
import { isOneOf } from './sql-builder'
import { ownerOf } from './user-record'

/**
 * The signed-in user's records of a work, for which a ranking may give several numbers; fails
 * with code 401 when nobody is signed in.
 */
export async function findRecordsOf(
  database: Database,
  ...numbers: readonly WorkIdentity[]
): Promise<UserItems[]> {
  const dids = numbers.flatMap(({ did }) => (did ? [String(did)] : []))
  if (dids.length === 0) return []
  const owner = await ownerOf(database)
  const found = await database
    .get('user_items')
    .query((query) => query.where('owner', '=', owner).where(isOneOf('did', dids)))
    .fetch()
  return found.filter((record) => numbers.some((work) => isSameWork(record, work)))
}
