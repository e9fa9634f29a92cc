import { setUserItemTimeById } from '@/db/user-items'
import { useText } from '@/i18n/i18n'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import type { UpdateRecord } from './quick-sheet'

/** Stores what the sheet of a long press chose and tells how it went. The lists follow the store. */
export function useRecordUpdate(): UpdateRecord {
  const database = useDatabase()
  const t = useText()
  return async (item, change) => {
    const written = await setUserItemTimeById(database, item, change)
    showMsg(t(written ? 'record_update_success' : 'record_update_failed'))
  }
}
