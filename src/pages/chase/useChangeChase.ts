import { updateItemChase } from '@/db/chase'
import { tellFailure } from '@/i18n/tell-failure'
import type { ChaseRecord } from '@/types/record'
import { useDatabase } from '@/views/database-context'

/** Changes what is tracked of a series, unless that has been stopped; tells the user of a failure. */
export function useChangeChase(itemId: string) {
  const database = useDatabase()
  return (change: (chase: ChaseRecord) => ChaseRecord | null): Promise<boolean> =>
    updateItemChase(database, itemId, (chase) => chase && change(chase)).then(
      () => true,
      (error: unknown) => {
        tellFailure('chase', error, 'record_update_failed')
        return false
      },
    )
}
