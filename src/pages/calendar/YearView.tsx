import { useAtomValue } from 'jotai'
import { useCallback, useMemo, useRef, useState } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import {
  type CalendarTypes,
  filterCalendarMarks,
  type YearMarks,
} from '@/components/calendar/calendar-types'
import { getCalendarViewMode } from '@/components/calendar/view-modes'
import { formatDateKey } from '@/components/calendar/year-events'
import { userConfigAtom } from '@/state/user-config'
import { userSettingAtom } from '@/state/user-setting'
import { getCalendarContentMode } from '@/utils/calendar-mode'
import { CalendarHeader } from './CalendarHeader'
import { CalendarWeekList } from './CalendarWeekList'
import { PeriodSheet } from './PeriodSheet'
import { type Period, yearsOf } from './period'
import { usePeriodRows } from './usePeriodRows'
import { useWhileFocused, useYears } from './useYears'
import { type CalendarHandle, YearCalendar } from './YearCalendar'
import { YearPicker, type YearPickerHandle } from './YearPicker'
import type { MarkedEvent } from './year-data'

/** Clear room under the last row, for the tabs that float there. */
const FOOT = 80

const NOTHING: YearMarks<MarkedEvent> = {}

interface YearViewProps {
  /** The item types to show. */
  types: CalendarTypes
  /** While something else is shown, the year stays the same and its works at hand. */
  hidden: boolean
}

/** A year of the user's record as months or weeks. */
export function YearView({ types, hidden }: YearViewProps) {
  const { bottom } = useSafeAreaInsets()
  const setting = useWhileFocused(useAtomValue(userSettingAtom))
  const { syncStatus } = useAtomValue(userConfigAtom)
  const [year, setYear] = useState(() => new Date().getFullYear())
  const [period, setPeriod] = useState<Period>()
  const [listing, setListing] = useState(false)

  const inWeeks = getCalendarViewMode(setting) === 'week'
  const [settled, setSettled] = useState(false)
  // Once the year is here its neighbours follow: one is a likely next, and weeks reach into the other.
  const yearOf = useYears([
    year,
    ...(settled ? [year - 1, year + 1] : []),
    ...(period ? yearsOf(period) : []),
  ])
  if (!settled && yearOf(year)) setSettled(true)
  const filter = useMemo(() => {
    const filtered = new WeakMap<YearMarks<MarkedEvent>, YearMarks<MarkedEvent>>()
    return (marks: YearMarks<MarkedEvent>) => {
      const kept = filtered.get(marks) ?? filterCalendarMarks(marks, types)
      filtered.set(marks, kept)
      return kept
    }
  }, [types])
  const marksOf = useCallback(
    (wanted: number) => filter(yearOf(wanted)?.marks ?? NOTHING),
    [filter, yearOf],
  )
  const rows = usePeriodRows(hidden ? undefined : period, yearOf, types)

  const calendar = useRef<CalendarHandle>(null)
  const picker = useRef<YearPickerHandle>(null)
  const changeYear = (next: number) => {
    setYear(next)
    setPeriod(undefined)
  }
  const openPeriod = useCallback((start: Date, end: Date) => {
    setPeriod({ start, end })
    setListing(true)
  }, [])
  const openDay = useCallback((day: Date) => openPeriod(day, day), [openPeriod])

  if (hidden) return null
  const contentMode = getCalendarContentMode(setting)
  const common = {
    ref: calendar,
    year,
    onYearChange: changeYear,
    firstDay: setting.weekStartDay ?? 0,
    titleMode: contentMode === 'title',
    bottomInset: bottom + FOOT,
  }
  return (
    <>
      <CalendarHeader
        year={year}
        busy={syncStatus === 1 || !yearOf(year)}
        onPress={() => picker.current?.show(year)}
      />
      {inWeeks ? (
        <CalendarWeekList
          {...common}
          marksOf={marksOf}
          onWeekPress={openPeriod}
          selectWeekStart={period && formatDateKey(period.start)}
        />
      ) : (
        <YearCalendar
          {...common}
          markedByMonth={marksOf(year)}
          onDayPress={openDay}
          multiCover={contentMode === 'covers'}
        />
      )}
      <YearPicker
        ref={picker}
        onConfirm={(next) => next !== year && changeYear(next)}
        onToday={() => calendar.current?.goToToday()}
      />
      <PeriodSheet period={period} rows={rows} visible={listing} close={() => setListing(false)} />
    </>
  )
}
