import { setUserItemTimeById } from '@/db/user-items'
import { type TextKey, useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import type { ChangeRounds } from '@/utils/rounds'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'

/** Changes the rounds of a record, tells how it went and answers it. The lists follow the store. */
export function useRecordUpdate(
  done: TextKey = 'record_update_success',
  failed: TextKey = 'record_update_failed',
): (item: { id: string }, change: ChangeRounds) => Promise<boolean> {
  const database = useDatabase()
  const t = useText()
  return async ({ id }, change) => {
    try {
      await setUserItemTimeById(database, id, change)
      showMsg(t(done))
      return true
    } catch (error) {
      tellFailure('rounds', error, failed)
      return false
    }
  }
}
