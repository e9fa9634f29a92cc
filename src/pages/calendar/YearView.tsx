import { useAtomValue } from 'jotai'
import { useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { userConfigAtom } from '@/state/user-config'
import { userSettingAtom } from '@/state/user-setting'
import { getCalendarContentMode } from '@/utils/calendar-mode'
import {
  type CalendarTypes,
  filterCalendarMarks,
  type YearMarks,
} from '@/views/calendar/calendar-types'
import { type Period, yearsOf } from '@/views/calendar/period'
import { getCalendarViewMode } from '@/views/calendar/view-modes'
import { getCalendarWeek } from '@/views/calendar/weeks'
import type { MarkedEvent } from '@/views/calendar/year-data'
import { formatDateKey } from '@/views/calendar/year-events'
import { CalendarHeader } from './CalendarHeader'
import { CalendarWeekList } from './CalendarWeekList'
import type { Display } from './displays'
import { PeriodSheet } from './PeriodSheet'
import { useAirings } from './useAirings'
import { usePeriodRows } from './usePeriodRows'
import { useToday } from './useToday'
import { useWhileFocused, useYears } from './useYears'
import { type CalendarHandle, YearCalendar } from './YearCalendar'
import { YearPicker, type YearPickerHandle } from './YearPicker'

/** Clear room under the last row, for the tabs that float there. */
const FOOT = 80

const NOTHING: YearMarks<MarkedEvent> = {}

interface YearViewProps {
  /** The item types to show. */
  types: CalendarTypes
  /** While the timeline is shown, the year stays the same and its works at hand. */
  display: Display
}

/** A year as months or weeks: of the user's record, or of what comes out of the tracked series. */
export function YearView({ types, display }: YearViewProps) {
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const setting = useWhileFocused(useAtomValue(userSettingAtom))
  const { syncStatus } = useAtomValue(userConfigAtom)
  const inWeeks = getCalendarViewMode(setting) === 'week'
  const firstDay = setting.weekStartDay ?? 0
  const today = new Date(`${useToday()}T00:00`)
  // The first days of January may lie in a week of the year before.
  const presentYear = inWeeks ? getCalendarWeek(today, firstDay).year : today.getFullYear()
  const [year, setYear] = useState(presentYear)
  const [knownPresent, setKnownPresent] = useState(presentYear)
  const [nextYear, setNextYear] = useState(year)
  const [period, setPeriod] = useState<Period>()
  const [listing, setListing] = useState(false)

  const [settled, setSettled] = useState(false)
  // Once the year is here its neighbours follow: one is a likely next, and weeks reach into the other.
  const yearOf = useYears([
    year,
    nextYear,
    ...(settled ? [year - 1, year + 1] : []),
    ...(period ? yearsOf(period) : []),
  ])
  if (!settled && yearOf(year)) setSettled(true)
  // Its days are worked out while the sheet with the years still closes.
  useEffect(() => {
    if (nextYear !== year) yearOf(nextYear)
  }, [yearOf, nextYear, year])
  const filter = useMemo(() => {
    const filtered = new WeakMap<YearMarks<MarkedEvent>, YearMarks<MarkedEvent>>()
    return (marks: YearMarks<MarkedEvent>) => {
      const kept = filtered.get(marks) ?? filterCalendarMarks(marks, types)
      filtered.set(marks, kept)
      return kept
    }
  }, [types])
  const recordMarksOf = useCallback(
    (wanted: number) => filter(yearOf(wanted)?.marks ?? NOTHING),
    [filter, yearOf],
  )
  const inRecord = display === 'calendar'
  const recordRows = usePeriodRows(inRecord ? period : undefined, yearOf, types)
  const airings = useAirings(display === 'chase')
  const marksOf = inRecord ? recordMarksOf : airings.marksOf
  const rows = inRecord || !period ? recordRows : airings.rowsOf(period)

  const calendar = useRef<CalendarHandle>(null)
  const picker = useRef<YearPickerHandle>(null)
  const changeYear = (next: number) => {
    setYear(next)
    setNextYear(next)
    setPeriod(undefined)
  }
  // The app may stay open over New Year: who has the present year before them keeps it.
  if (knownPresent !== presentYear && !listing) {
    setKnownPresent(presentYear)
    if (year === knownPresent) changeYear(presentYear)
  }
  const openPeriod = useCallback((start: Date, end: Date) => {
    setPeriod({ start, end })
    setListing(true)
  }, [])
  const openDay = useCallback((day: Date) => openPeriod(day, day), [openPeriod])

  if (display === 'timeline') return null
  const contentMode = getCalendarContentMode(setting)
  const common = {
    ref: calendar,
    year,
    presentYear,
    onYearChange: changeYear,
    firstDay,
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
        onPick={setNextYear}
        onConfirm={(next) => next !== year && changeYear(next)}
        onToday={() => calendar.current?.goToToday()}
      />
      <PeriodSheet
        period={period}
        rows={rows}
        emptyText={t(inRecord ? 'calendar_records_empty' : 'calendar_chase_empty')}
        visible={listing}
        close={() => setListing(false)}
      />
    </>
  )
}
