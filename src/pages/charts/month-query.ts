import { sql } from 'kysely'
import { COMMON } from '@/constants/common'
import type { TableQuery } from '@/db/sql-builder'
import { happensIn } from '@/views/calendar/year-data'
import type { MonthlyKind } from '@/views/statistics/month-figures'
import { getMonthRange } from '@/views/statistics/months'

const DECIDING_DATES = { new: 'created_at', doing: 'stime', done: 'etime' } as const

const HAS_EARLIER_ROUNDS = sql<boolean>`CASE WHEN json_valid(time_info) THEN json_array_length(time_info) > 1 END`

/**
 * Leaves out most works that are not in a month's list, so that the others are there at once; their
 * times decide which of them are.
 */
export const mayBeInMonth =
  (year: number, month: number, kind: MonthlyKind) =>
  (query: TableQuery<'user_items'>): TableQuery<'user_items'> => {
    const usual = query.where('status', '=', COMMON.NORMAL)
    if (kind === 'progress') return happensIn(year)(usual)
    const { start, end } = getMonthRange(year, month)
    return usual.where((is) => {
      const isInMonth = is.between(DECIDING_DATES[kind], start, end)
      return kind === 'done' ? is.or([isInMonth, HAS_EARLIER_ROUNDS]) : isInMonth
    })
  }
