/*
 * Supplies the poster's data for a chosen week or month: its dates and titles at once, its records
 * after a read from the database. The period becomes a range object, and the identity of that
 * object ties the records to the period they were read for. While the two differ, the caller gets
 * an empty list and loading set to true.
 */
import { useAtomValue } from 'jotai'
import { useEffect, useMemo, useState } from 'react'
import { type Translate, useText } from '@/i18n/i18n'
import { numeral } from '@/i18n/phrases'
import { userSettingAtom } from '@/state/user-setting'
import type { ItemType } from '@/types/item'
import type { CalendarPeriodType } from '@/types/share'
import { formatDateKey } from '@/utils/days'
import { showMsg } from '@/utils/toast'
import { filterCalendarItems, normalizeCalendarTypes } from '@/views/calendar/calendar-types'
import { useDatabase } from '@/views/database-context'
import {
  CALENDAR_WEEK_PERIODS,
  getCalendarMonthRange,
  getCalendarWeekRange,
  type PeriodRange,
} from '@/views/posters/calendar/periods'
import {
  type CalendarShareItem,
  fetchCalendarWeekShareItems,
} from '@/views/posters/calendar/share-items'
import { useNmUser } from '@/views/user-context'

/** A week or a month, so many of them from the present one. */
export interface ShownPeriod {
  view: CalendarPeriodType
  /**
   * 0 is the present period and -1 the one before it.
   */
  offset: number
}

function describe({ view, offset }: ShownPeriod, range: PeriodRange, t: Translate) {
  // Offset -1 reads index 0 and offset 0 index 1. An offset outside the table gives undefined, and
  // the text falls back to the general one.
  const near = CALENDAR_WEEK_PERIODS[offset + 1]
  return {
    startDate: formatDateKey(range.start),
    endDate: formatDateKey(range.end),
    titleText:
      view === 'month'
        ? t('share_calendar_month_title', { month: numeral(range.start.getMonth() + 1) })
        : t('share_calendar_week_title'),
    periodText: t(near ? `share_calendar_${near}_${view}` : 'share_calendar_period'),
    channelText: t('channel'),
    labelText: t('label'),
  }
}

/** What the record tells of a period. Another object for the same period reads it again. */
export function useCalendarPoster(
  period: ShownPeriod,
  types: readonly ItemType[],
): { item: CalendarShareItem; loading: boolean } {
  const t = useText()
  const database = useDatabase()
  const { id: uid } = useNmUser()
  const { weekStartDay = 0 } = useAtomValue(userSettingAtom)
  // Around midnight the days stay those that the user has chosen.
  const range = useMemo(
    () =>
      period.view === 'month'
        ? getCalendarMonthRange(period.offset)
        : getCalendarWeekRange(period.offset, new Date(), weekStartDay),
    [period, weekStartDay],
  )
  const [read, setRead] = useState<{ range: PeriodRange; records: CalendarShareItem['records'] }>()

  // Runs again when any dependency changes its identity, so the caller must keep the same types
  // array between renders; a new one each time would start a read after every result.
  useEffect(() => {
    let wanted = true
    fetchCalendarWeekShareItems(database, String(uid), range.start, range.end)
      .then((records) => filterCalendarItems(records, normalizeCalendarTypes(types)))
      .catch((error: unknown) => {
        console.warn('[calendar poster]:', error)
        if (wanted) showMsg(t('share_failed'))
        // A failed read counts as an empty period, so loading still ends.
        return []
      })
      .then((records) => wanted && setRead({ range, records }))
    // An answer that arrives after a change of period or after unmounting is dropped, and so is
    // its error message.
    return () => {
      wanted = false
    }
  }, [database, uid, range, types, t])

  // Compares objects, not dates. When only the types change, the range stays the same and the
  // former records remain visible until the new ones arrive.
  const loading = read?.range !== range
  const records = loading ? [] : read.records
  return { item: { ...describe(period, range, t), records }, loading }
}
