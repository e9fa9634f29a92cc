import type { Database } from '@/db/database'
import { syncInTurn } from '@/db/sync'
import { createSharedList } from '@/services/shared-lists'
import type { UserLabel } from '@/types/record'
import type { SharedListResult } from '@/types/shared-list'
import { coverForOthers } from '../cover'
import { readWorks } from '../read-works'

/** Makes a shared list of an own one, which stays as it is. */
export async function copyToShared(
  database: Database,
  uid: string,
  { content, options, items }: UserLabel,
): Promise<SharedListResult<{ id: string }>> {
  const works = await readWorks(database, items)
  // The server takes only works whose records it has.
  const sent = await syncInTurn(database, uid)
  if (!sent.success) return { error: 'network' }
  return createSharedList(
    { title: content, cover: coverForOthers(options.img) },
    works.map(({ id }) => ({ userItemId: database.presentId(id) })),
  )
}
