import type { Database } from '@/db/database'
import { setUserItemStatusById } from '@/db/user-items'
import { t } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import type { ItemStatus } from '@/types/item'
import { showMsg } from '@/utils/toast'

/** Archives a work, gives it up or takes it up again. The page follows the store; a failure is told. */
export async function changeStatus(
  database: Database,
  item: { id: string },
  status: ItemStatus,
): Promise<void> {
  const answer = await setUserItemStatusById(database, item, status)
  if (answer === true) return
  console.warn('[status]:', answer)
  showMsg(t(knownReason(answer) ?? 'record_update_failed'))
}
