/*
 * Reads the notes of a period and joins them with the works of its years to make its rows.
 */
import { useMemo } from 'react'
import type { CalendarTypes } from '@/views/calendar/calendar-types'
import { type Period, type PeriodRow, readNotes, rowsOfPeriod } from '@/views/calendar/period'
import type { YearData } from '@/views/calendar/year-data'
import { useAnswer } from '@/views/useLive'

/** What happened in the period, live; undefined while it is being read. */
export function usePeriodRows(
  period: Period | undefined,
  yearOf: (year: number) => YearData | undefined,
  types: CalendarTypes,
): PeriodRow[] | undefined {
  const { answer: notes } = useAnswer(
    ['feeds', 'user_items'],
    async (database, uid) => (period ? readNotes(database, uid, period) : []),
    period,
    period !== undefined,
  )
  // A missing period or missing notes give undefined, while an empty list of notes still builds
  // rows. When a year is read, `yearOf` changes and the rows are built again.
  return useMemo(
    () => period && notes && rowsOfPeriod(period, yearOf, notes, types),
    [period, notes, yearOf, types],
  )
}
