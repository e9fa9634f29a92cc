import { useMemo } from 'react'
import { COUNTED_COLUMNS, type CountedWork, countedWork } from '@/views/statistics/counted-work'
import { useLive } from '@/views/useLive'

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
  const { answer: rows } = useLive<readonly CountedRow[]>(
    (database, uid, observer) =>
      database
        .get('user_items')
        .queryColumns(COUNTED_COLUMNS, (query) => query.where('owner', '=', uid))
        .observeWithColumns(COUNTED_COLUMNS, observer),
    '',
    wanted,
  )
  return useMemo(() => rows?.map(workOf), [rows])
}
