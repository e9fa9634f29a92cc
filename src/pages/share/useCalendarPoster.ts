import { useAtomValue } from 'jotai'
import { useEffect, useState } from 'react'
import { builtKey, type Translate, useLanguage, useText } from '@/i18n/i18n'
import { numeral } from '@/i18n/phrases'
import { userSettingAtom } from '@/state/user-setting'
import type { ItemType } from '@/types/item'
import type { CalendarPeriodType } from '@/types/share'
import { formatDateKey } from '@/utils/days'
import { showMsg } from '@/utils/toast'
import { filterCalendarItems, normalizeCalendarTypes } from '@/views/calendar/calendar-types'
import { useDatabase } from '@/views/database-context'
import {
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
  offset: number
}

const NEAR = ['previous', 'current', 'next']

function describe({ view, offset }: ShownPeriod, range: PeriodRange, t: Translate) {
  const near = NEAR[offset + 1]
  return {
    startDate: formatDateKey(range.start),
    endDate: formatDateKey(range.end),
    titleText:
      view === 'month'
        ? t('share_calendar_month_title', { month: numeral(range.start.getMonth() + 1) })
        : t('share_calendar_week_title'),
    periodText: t(near ? builtKey(`share_calendar_${near}_${view}`) : 'share_calendar_period'),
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
  const language = useLanguage()
  const database = useDatabase()
  const { id: uid } = useNmUser()
  const { weekStartDay = 0 } = useAtomValue(userSettingAtom)
  const { view, offset } = period
  const { start, end } =
    view === 'month'
      ? getCalendarMonthRange(offset)
      : getCalendarWeekRange(offset, new Date(), weekStartDay)
  const item = describe(period, { start, end }, t)
  const [read, setRead] = useState<{ period: ShownPeriod; records: CalendarShareItem['records'] }>()

  // biome-ignore lint/correctness/useExhaustiveDependencies: the days are those of the period.
  useEffect(() => {
    let wanted = true
    fetchCalendarWeekShareItems(database, String(uid), start, end)
      .then((records) => filterCalendarItems(records, normalizeCalendarTypes(types)))
      .catch((error: unknown) => {
        console.warn('[calendar poster]:', error)
        if (wanted) showMsg(t('share_failed'))
        return []
      })
      .then((records) => wanted && setRead({ period, records }))
    return () => {
      wanted = false
    }
  }, [database, uid, period, item.startDate, weekStartDay, language, types])

  const loading = read?.period !== period
  return { item: { ...item, records: loading ? [] : read.records }, loading }
}
