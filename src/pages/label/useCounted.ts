import { useEffect, useEffectEvent, useState } from 'react'
import type { Database } from '@/db/database'
import type { TableName } from '@/db/schema'
import { useDatabase } from '@/views/database-context'

/** What is counted for a user, and again after each change of the tables; undefined until then. */
export function useCounted<T>(
  uid: string,
  tables: readonly TableName[],
  count: (database: Database, uid: string) => Promise<T>,
): T | undefined {
  const database = useDatabase()
  const [counted, setCounted] = useState<T>()
  const watch = useEffectEvent((run: () => void) => database.onChange(tables, run))
  const ask = useEffectEvent(() => count(database, uid))
  // biome-ignore lint/correctness/useExhaustiveDependencies: another user's counts are others
  useEffect(() => {
    let newest = 0
    const run = () => {
      newest += 1
      const asked = newest
      ask().then(
        (answer) => {
          if (asked === newest) setCounted(answer)
        },
        (error: unknown) => {
          if (asked === newest && !database.closed) console.error('[counts]:', error)
        },
      )
    }
    run()
    const stop = watch(run)
    return () => {
      newest = -1
      stop()
    }
  }, [database, uid])
  return counted
}
