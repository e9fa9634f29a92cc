import { type Expression, type SqlBool, sql } from 'kysely'
import { isSameWork, type WorkIdentity } from '@/utils/same-work'
import type { Database } from './database'
import type { UserItems } from './models/user-items'
import { isOneOf } from './sql-builder'
import { ownItems } from './user-item-queries'

/** The columns that tell of which work a record is. */
export const IDENTITY = ['did', 'origin', 'type', 'tickets', 'extra'] as const

/**
 * Where `extra` holds the numbers of services that have found a record. Few records have any, and looking
 * for the name, as JSON writes it, takes a fraction of reading the object.
 */
export const OTHER_NUMBERS = [
  { path: 'doubanId', name: '"doubanId"' },
  { path: 'wereadId', name: '"wereadId"' },
  { path: 'letterboxd.tmdbId', name: '"tmdbId"' },
]

/** Whether a record has one of these numbers, be it its own or another service's. */
export function isNumbered(dids: readonly string[]): Expression<SqlBool> {
  const others = OTHER_NUMBERS.map(
    ({ path, name }) => sql<SqlBool>`CASE WHEN instr(extra, ${name}) > 0 AND json_valid(extra)
      THEN extra ->> ${`$.${path}`} IN (SELECT value FROM json_each(${JSON.stringify(dids)})) END`,
  )
  return sql<SqlBool>`(${sql.join([isOneOf('did', dids), ...others], sql` OR `)})`
}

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
  // Only their own numbers are found without a look at all records.
  for (const condition of [isOneOf('did', dids), isNumbered(dids)]) {
    const found = await ownItems(database, (query) => query.where(condition))
    const same = found.filter((record) => numbers.some((work) => isSameWork(record, work)))
    if (same.length > 0) return same
  }
  return []
}
