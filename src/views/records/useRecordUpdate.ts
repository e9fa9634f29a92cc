import { setUserItemTimeById } from '@/db/user-items'
import { type TextKey, useText } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import type { ChangeRounds } from './quick-sheet'

/** Changes the rounds of a record, tells how it went and answers it. The lists follow the store. */
export function useRecordUpdate(
  done: TextKey = 'record_update_success',
  failed: TextKey = 'record_update_failed',
): (item: { id: string }, change: ChangeRounds) => Promise<boolean> {
  const database = useDatabase()
  const t = useText()
  return async ({ id }, change) => {
    try {
      const written = await setUserItemTimeById(database, id, change)
      showMsg(t(written ? done : failed))
      return written
    } catch (error) {
      showMsg(t(knownReason(error) ?? failed))
      return false
    }
  }
}
