import { useAtomValue } from 'jotai'
import { useEffect, useEffectEvent, useState } from 'react'
import type { Models } from '@/db/database'
import type { Row, TableName } from '@/db/schema'
import type { TableQuery } from '@/db/sql-builder'
import { userInfoAtom } from '@/state/user-info'
import { useDatabase } from './database-context'

interface Answer<T extends TableName> {
  key: string
  rows: readonly Models[T][]
}

/**
 * The signed-in user's rows of a table that meet the conditions, live; undefined until they are read.
 * `key` names what the conditions depend on: a change of it asks anew.
 */
export function useRows<T extends TableName>(
  table: T,
  conditions: (query: TableQuery<T>) => TableQuery<T>,
  key = '',
  watched: readonly (keyof Row<T>)[] | 'all' = 'all',
): readonly Models[T][] | undefined {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [answer, setAnswer] = useState<Answer<T>>()
  const [failure, setFailure] = useState<unknown>(null)
  const asked = `${uid}/${key}`

  const ask = useEffectEvent(() =>
    database
      .get(table)
      .query((query) => conditions(query.where('owner', '=', uid as never)))
      .observeWithColumns(watched, {
        next: (rows) => setAnswer({ key: asked, rows }),
        error: setFailure,
      }),
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for the conditions
  useEffect(() => ask(), [database, table, asked])

  // The nearest error screen tells the user.
  if (failure) throw failure
  return answer?.key === asked ? answer.rows : undefined
}
