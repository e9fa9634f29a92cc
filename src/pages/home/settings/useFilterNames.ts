/*
 * Reads the user's labels and hands them to a component as two lists, plain labels and channels.
 * The query runs in an effect, so the first render gets empty lists and a later one the result. It
 * is a single fetch for each database and user: a label added afterwards does not show until the
 * effect runs again.
 */
import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { useDatabase } from '@/components/database-context'
import type { Database } from '@/db/database'
import { containsValue } from '@/db/sql-builder'
import { userInfoAtom } from '@/state/user-info'
import type { FilterNames } from './filter-text'

const NONE: FilterNames = { labels: [], channels: [] }

async function readNames(database: Database, uid: string): Promise<FilterNames> {
  const rows = await database
    .get('user_labels')
    .query((query) =>
      query
        .where('owner', '=', uid)
        .where('content', '!=', '')
        .where(({ not, or }) =>
          not(
            or(['favorite', 'ranking', 'labelGroup'].map((word) => containsValue('options', word))),
          ),
        )
        .orderBy('created_at', 'desc'),
    )
    .fetch()
  const priority = ({ options }: (typeof rows)[number]) => options.labelPriority ?? 0
  // The sort is stable, so equal priorities keep the query's order, newest first: 0, 2, 0 puts the
  // 2 in front and leaves the two zeros as they came.
  const sorted = [...rows].sort((a, b) => priority(b) - priority(a))
  const named = (channels: boolean) =>
    sorted
      .filter(({ options }) => (options.type === 'channel') === channels)
      .map(({ id, content }) => ({ id, content }))
  return { labels: named(false), channels: named(true) }
}

/** The user's labels and channels; none until they are read. */
export function useFilterNames(): FilterNames {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [names, setNames] = useState(NONE)
  useEffect(() => {
    if (!uid) return
    let wanted = true
    readNames(database, uid).then(
      (read) => wanted && setNames(read),
      (error: unknown) => console.warn('[filter names]:', error),
    )
    return () => {
      // A late answer for the former user must not overwrite the names of the next one.
      wanted = false
      setNames(NONE)
    }
  }, [database, uid])
  return names
}
