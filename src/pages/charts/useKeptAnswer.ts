import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { TableName } from '@/db/schema'
import { useDatabase } from '@/views/database-context'

/**
 * What `read` answers, also after each change of the tables. `key` names what it depends on: with
 * another one the last answer stays until the next is there.
 */
export function useKeptAnswer<T>(
  key: string,
  tables: readonly TableName[],
  read: () => Promise<T>,
): { answer?: T; isLate: boolean } {
  const database = useDatabase()
  const [kept, setKept] = useState<{ key: string; answer: T }>()
  const [failure, setFailure] = useState<unknown>(null)
  const latest = useRef(0)

  const load = useEffectEvent(async () => {
    const request = ++latest.current
    try {
      const answer = await read()
      if (request === latest.current) setKept({ key, answer })
    } catch (error) {
      // A database that was closed has a successor.
      if (request !== latest.current || database.closed) return
      if (kept?.key === key) console.warn('[charts]:', error)
      else setFailure(error)
    }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: another key asks anew
  useEffect(() => {
    void load()
    return database.onChange(tables, () => void load())
  }, [database, key])

  // The nearest error screen tells the user.
  if (failure) throw failure
  return { answer: kept?.answer, isLate: kept?.key !== key }
}
