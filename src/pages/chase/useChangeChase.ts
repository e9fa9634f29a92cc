import { updateItemChase } from '@/db/chase'
import { useText } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import type { ChaseRecord } from '@/types/record'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'

/** Changes what is tracked of a series, unless that has been stopped; tells the user of a failure. */
export function useChangeChase(itemId: string) {
  const database = useDatabase()
  const t = useText()
  return (change: (chase: ChaseRecord) => ChaseRecord | null): Promise<boolean> =>
    updateItemChase(database, itemId, (chase) => chase && change(chase)).then(
      () => true,
      (error: unknown) => {
        console.warn('[chase]:', error)
        showMsg(t(knownReason(error) ?? 'record_update_failed'))
        return false
      },
    )
}
