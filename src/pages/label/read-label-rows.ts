/*
 * Reads one owner's label rows of the given kinds from the database as plain data, and skips those
 * with empty content. Kind, owner and content all have to match, and the database does the
 * sorting.
 */
import type { Database } from '@/db/database'
import { ofKind } from '@/db/of-kind'
import type { UserLabel } from '@/types/record'
import type { LabelRowKind } from '@/utils/label-kinds'

/** The owner's named rows of these kinds, newest first. */
export async function readLabelRows(
  database: Database,
  owner: string,
  ...kinds: LabelRowKind[]
): Promise<UserLabel[]> {
  const rows = await database
    .get('user_labels')
    .query((query) =>
      ofKind(query, ...kinds)
        .where('owner', '=', owner)
        .where('content', '!=', '')
        .orderBy('created_at', 'desc'),
    )
    .fetch()
  return rows.map((row) => row.toPureData())
}
