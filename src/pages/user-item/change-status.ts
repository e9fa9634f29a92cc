import type { Database } from '@/db/database'
import { setUserItemStatusById } from '@/db/user-items'
import { tellFailure } from '@/i18n/tell-failure'
import type { ItemStatus } from '@/types/item'

/** Archives a work, gives it up or takes it up again. The page follows the store; a failure is told. */
export async function changeStatus(
  database: Database,
  item: { id: string },
  status: ItemStatus,
): Promise<void> {
  const answer = await setUserItemStatusById(database, item, status)
  if (answer === true) return
  tellFailure('status', answer, 'record_update_failed')
}
