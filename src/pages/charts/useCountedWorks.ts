import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { userInfoAtom } from '@/state/user-info'
import { useDatabase } from '@/views/database-context'
import { COUNTED_COLUMNS, type CountedWork, countedWork } from '@/views/statistics/counted-work'

type CountedRow = Parameters<typeof countedWork>[0]

/** Rows that did not change are the same objects in the next answer. */
const known = new WeakMap<CountedRow, CountedWork>()

function workOf(row: CountedRow): CountedWork {
  const work = known.get(row) ?? countedWork(row)
  known.set(row, work)
  return work
}

/** All works of the user, live, as months are counted from them; undefined until they are read. */
export function useCountedWorks(wanted: boolean): readonly CountedWork[] | undefined {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [answer, setAnswer] = useState<{ uid: string; works: readonly CountedWork[] }>()
  const [failure, setFailure] = useState<unknown>(null)

  useEffect(() => {
    if (!wanted) return
    return database
      .get('user_items')
      .queryColumns(COUNTED_COLUMNS, (query) => query.where('owner', '=', uid))
      .observeWithColumns(COUNTED_COLUMNS, {
        next: (rows) => setAnswer({ uid, works: rows.map(workOf) }),
        error: setFailure,
      })
  }, [database, uid, wanted])

  // The nearest error screen tells the user.
  if (failure) throw failure
  return answer?.uid === uid ? answer.works : undefined
}
