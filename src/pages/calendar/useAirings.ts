/*
 * Turns the tracked series of the user into episode dates for the calendar. Rows from the store
 * become plain items, these become airings as of the present time, and the airings answer two
 * questions: the marks of a year and the rows of a period. Each step is memoized on the one
 * before, so the returned functions change only with the data, the time or the colours.
 */
import { useIsFocused } from '@react-navigation/native'
import { useCallback, useMemo } from 'react'
import { COMMON } from '@/constants/common'
import type { UserItems } from '@/db/models/user-items'
import { containsValue } from '@/db/sql-builder'
import { useNow } from '@/kit/useNow'
import type { UserItem } from '@/types/record'
import { buildChaseEvents } from '@/utils/chase/tracking'
import type { YearMarks } from '@/views/calendar/calendar-types'
import type { Period } from '@/views/calendar/period'
import type { MarkedEvent } from '@/views/calendar/year-data'
import { useLive } from '@/views/useLive'
import { airingsOf, markAirings } from './airings'
import { useTypeColors } from './useYears'

/**
 * Shared, because a new empty array on each render would count as a change and build the airings
 * again.
 */
const NONE: readonly UserItem[] = []
const NOTHING: YearMarks<MarkedEvent> = {}

const WATCHED = ['time_info', 'extra', 'title', 'image', 'custom_image'] as const

/** The tracked series, live while they are seen. */
function useTracked(shown: boolean): readonly UserItem[] {
  const focused = useIsFocused()
  const { answer: rows } = useLive<readonly UserItems[]>(
    (database, uid, observer) =>
      database
        .get('user_items')
        .query((query) => query.where('owner', '=', uid).where(containsValue('time_info', 'chase')))
        .observeWithColumns(WATCHED, observer),
    '',
    shown && focused,
  )
  const tracked = useMemo(() => rows?.map((row) => row.toPureData()) ?? NONE, [rows])
  // Hiding the airings empties marks and rows at once, whatever rows are still held.
  return shown ? tracked : NONE
}

/** When the episodes of the tracked series come out, as the calendar shows it. */
export function useAirings(shown: boolean) {
  const tracked = useTracked(shown)
  const now = useNow()
  const colorOf = useTypeColors()
  const airings = useMemo(() => buildChaseEvents(tracked, now), [tracked, now])
  const marks = useMemo(() => markAirings(airings, colorOf(COMMON.MOVIE)), [airings, colorOf])
  // A year without airings gets the same object each time, so its marks do not look changed.
  const marksOf = useCallback((year: number) => marks.get(year) ?? NOTHING, [marks])
  const rowsOf = useCallback((period: Period) => airingsOf(airings, period), [airings])
  return { marksOf, rowsOf }
}
