import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useState } from 'react'
import type { Database } from '@/db/database'
import type { Observer } from '@/db/query'
import type { TableName } from '@/db/schema'
import { userInfoAtom } from '@/state/user-info'
import { useDatabase } from './database-context'

interface Live<T> {
  /** Undefined until it is known. */
  answer?: T
  /** The same, or what was known before the question was another one. */
  last?: T
}

/**
 * What is observed in the signed-in user's record, as it changes while this is `wanted`. `key` stands
 * for what the question depends on: another one asks anew. The nearest error screen tells of a question
 * that finds no answer; once there is one, it stays when a later reading fails.
 */
export function useLive<T>(
  observe: (database: Database, uid: string, observer: Observer<T>) => () => void,
  key?: unknown,
  wanted = true,
): Live<T> {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [known, setKnown] = useState<{ uid: string; key: unknown; answer: T }>()
  const [failure, setFailure] = useState<{ reason: unknown }>()
  const last = known?.uid === uid ? known : undefined
  const answer = last?.key === key ? last : undefined

  const start = useEffectEvent(observe)
  const fail = useEffectEvent((reason: unknown) => {
    if (answer) console.warn('[live query]:', reason)
    else setFailure({ reason })
  })
  useEffect(() => {
    if (!wanted) return
    return start(database, uid, {
      next: (found) => setKnown({ uid, key, answer: found }),
      error: (reason) => fail(reason),
    })
  }, [database, uid, key, wanted])

  if (failure) throw failure.reason
  return { answer: answer?.answer, last: last?.answer }
}

/** What `read` answers, and answers again after each change of the tables: see `useLive`. */
export const useAnswer = <T>(
  tables: readonly TableName[],
  read: (database: Database, uid: string) => Promise<T>,
  key?: unknown,
  wanted?: boolean,
): Live<T> =>
  useLive(
    (database, uid, observer) => database.observe(tables, () => read(database, uid), observer),
    key,
    wanted,
  )
