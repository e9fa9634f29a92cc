import type { Database } from '@/db/database'
import { syncInTurn } from '@/db/sync'
import { createSharedList } from '@/services/shared-lists'
import type { UserLabel } from '@/types/record'
import { coverForOthers } from '../cover'
import { readWorks } from '../read-works'

/** Makes a shared list of an own one, which stays as it is. The new list's id, or null after a failure. */
export async function copyToShared(
  database: Database,
  uid: string,
  { content, options, items }: UserLabel,
): Promise<string | null> {
  const works = await readWorks(database, items)
  // The server takes only works whose records it has.
  const sent = await syncInTurn(database, uid)
  if (!sent.success) return null
  const { data: list } = await createSharedList(
    { title: content, cover: coverForOthers(options.img) },
    works.map(({ id }) => ({ userItemId: id })),
  )
  return list?.id || null
}
