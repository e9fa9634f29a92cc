import { isSameWork, type WorkIdentity } from '@/utils/same-work'
import type { Database } from './database'
import type { UserItems } from './models/user-items'
import { isOneOf } from './sql-builder'
import { ownItems } from './user-item-queries'

/** The columns that tell of which work a record is. */
export const IDENTITY = ['did', 'origin', 'type', 'tickets'] as const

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
  const found = await ownItems(database, (query) => query.where(isOneOf('did', dids)))
  return found.filter((record) => numbers.some((work) => isSameWork(record, work)))
}
