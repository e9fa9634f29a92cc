import type { Database } from '@/db/database'
import { containsValue } from '@/db/sql-builder'
import type { UserLabel } from '@/types/record'

/** The owner's named rows but for collected rankings: labels, groups, lists and channels, newest first. */
export async function readLabels(database: Database, owner: string): Promise<UserLabel[]> {
  const rows = await database
    .get('user_labels')
    .query((query) =>
      query
        .where('owner', '=', owner)
        .where('content', '!=', '')
        .where(({ not }) => not(containsValue('options', 'favorite')))
        .orderBy('created_at', 'desc'),
    )
    .fetch()
  return rows.map((row) => row.toPureData())
}
