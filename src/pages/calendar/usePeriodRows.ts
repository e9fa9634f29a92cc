import { useAtomValue } from 'jotai'
import { useEffect, useMemo, useState } from 'react'
import { userInfoAtom } from '@/state/user-info'
import type { CalendarTypes } from '@/views/calendar/calendar-types'
import {
  type Period,
  type PeriodNote,
  type PeriodRow,
  readNotes,
  rowsOfPeriod,
} from '@/views/calendar/period'
import type { YearData } from '@/views/calendar/year-data'
import { useDatabase } from '@/views/database-context'

/** What happened in the period, live; undefined while it is being read. */
export function usePeriodRows(
  period: Period | undefined,
  yearOf: (year: number) => YearData | undefined,
  types: CalendarTypes,
): PeriodRow[] | undefined {
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const [answer, setAnswer] = useState<{ period: Period; notes: PeriodNote[] }>()

  useEffect(() => {
    if (!period) return
    let latest = 0
    const read = () => {
      latest += 1
      const mine = latest
      readNotes(database, uid, period).then(
        (notes) => mine === latest && setAnswer({ period, notes }),
        (error: unknown) => console.warn('[calendar notes]:', error),
      )
    }
    read()
    const stop = database.onChange(['feeds', 'user_items'], read)
    return () => {
      latest = 0
      stop()
    }
  }, [database, uid, period])

  return useMemo(
    () =>
      period && answer?.period === period
        ? rowsOfPeriod(period, yearOf, answer.notes, types)
        : undefined,
    [period, answer, yearOf, types],
  )
}
