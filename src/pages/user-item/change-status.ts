import type { Database } from '@/db/database'
import { setUserItemStatusById } from '@/db/user-items'
import { tellFailure } from '@/i18n/tell-failure'
import type { ItemStatus } from '@/types/item'

/** Archives a work, gives it up or takes it up again. The page follows the store; a failure is told. */
export async function changeStatus(
  database: Database,
  id: string,
  status: ItemStatus,
): Promise<void> {
  try {
    await setUserItemStatusById(database, id, status)
  } catch (error) {
    tellFailure('status', error, 'record_update_failed')
  }
}
