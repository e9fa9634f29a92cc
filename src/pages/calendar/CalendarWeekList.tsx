/*
 * Turns a year into rows of one fixed height for the scrolling list and fills each with the works
 * of its seven days. As heights are known beforehand, the opening place and that of today are
 * calculated, not measured. The parent calls `goToToday` through the ref: in the present year this
 * scrolls at once, in another it asks for the change of year and leaves the scrolling to the
 * layout effect that follows.
 */
import {
  type Ref,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useAppSize } from '@/theme/useAppSize'
import { formatDateKey } from '@/utils/days'
import type { YearMarks } from '@/views/calendar/calendar-types'
import { useToday } from '@/views/calendar/useToday'
import { type FirstDay, getWeeksForYear } from '@/views/calendar/weeks'
import type { MarkedEvent } from '@/views/calendar/year-data'
import { CalendarWeekRow } from './CalendarWeekRow'
import { FixedList, type FixedListHandle } from './FixedList'
import {
  getEstimatedWeekListHeight,
  getInitialWeekIndex,
  getTodayTargetOffset,
  getWeekRowHeight,
} from './geometry'
import type { CalendarHandle } from './YearCalendar'

interface CalendarWeekListProps {
  year: number
  /** The one that has today's week. */
  presentYear: number
  /** The marks of a year; its last week may reach into the next. */
  marksOf: (year: number) => YearMarks<MarkedEvent>
  onWeekPress: (first: Date, last: Date) => void
  onYearChange: (year: number) => void
  /** The key of the first day of the week that was chosen. */
  selectWeekStart?: string
  firstDay: FirstDay
  titleMode: boolean
  bottomInset?: number
  ref?: Ref<CalendarHandle>
}

/** A year as a list of its weeks. */
export function CalendarWeekList({
  year,
  presentYear,
  marksOf,
  onWeekPress,
  onYearChange,
  selectWeekStart,
  firstDay,
  titleMode,
  bottomInset = 0,
  ref,
}: CalendarWeekListProps) {
  const today = useToday()
  const isCurrentYear = year === presentYear
  const rowHeight = getWeekRowHeight()
  // The identity of this array matters: a new one makes the list start over with what is in sight,
  // and new `days` make each week row draw again. With rows 80 high the third week has index 2 and
  // offset 160.
  const weeks = useMemo(
    () =>
      getWeeksForYear(year, firstDay).map((days, index) => ({
        days,
        keys: days.map(formatDateKey),
        offset: index * rowHeight,
        height: rowHeight,
      })),
    [year, firstDay, rowHeight],
  )
  const { height: windowHeight } = useAppSize()
  // The index is -1 when today is not among these weeks.
  const place = {
    weeksCount: weeks.length,
    todayWeekIndex: isCurrentYear ? weeks.findIndex(({ keys }) => keys.includes(today)) : -1,
    rowHeight,
    bottomInset,
  }

  const list = useRef<FixedListHandle>(null)
  const scrollToToday = (animated: boolean) => {
    // The list answers 0 until it is laid out, and then the estimate from the window steps in.
    const height = list.current?.height() || getEstimatedWeekListHeight(windowHeight)
    const offset = getTodayTargetOffset({ ...place, listHeight: height })
    list.current?.scrollTo(offset, animated)
  }

  const [glides, setGlides] = useState(false)
  useImperativeHandle(ref, () => ({
    goToToday() {
      if (isCurrentYear) {
        scrollToToday(true)
      } else {
        // The rows of the present year are not there yet, so a scroll now would move the wrong
        // ones. The flag keeps the wish until they are, and tells the list not to jump ahead.
        setGlides(true)
        onYearChange(presentYear)
      }
    },
  }))

  // Equal to `year` at first, so the effect does nothing on mounting and the list's own opening
  // stands.
  const shownYear = useRef(year)
  // Reads the latest `glides` and rows without being a reason for the effect to run again. The
  // flag is cleared only after the scroll has used it.
  const follow = useEffectEvent(() => {
    if (shownYear.current === year) return
    shownYear.current = year
    scrollToToday(glides)
    setGlides(false)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: each year opens at its own place
  useLayoutEffect(() => follow(), [year])

  // The marks are looked up by the year of each day, not that of the list: the week from 29
  // December 2025 takes three days from 2025 and four from 2026. Days without marks add nothing,
  // and a work on two days comes twice.
  const worksOf = ({ days, keys }: (typeof weeks)[number]): MarkedEvent[] =>
    days.flatMap((day, i) => marksOf(day.getFullYear())[day.getMonth() + 1]?.[keys[i]]?.items ?? [])
  return (
    <FixedList
      ref={list}
      rows={weeks}
      renderRow={(week, index) => (
        <CalendarWeekRow
          // Each begins with its first works.
          key={week.keys[0]}
          weekDates={week.days}
          works={worksOf(week)}
          weekIndex={index + 1}
          hasToday={week.keys.includes(today)}
          isSelected={week.keys[0] === selectWeekStart}
          titleMode={titleMode}
          onPress={onWeekPress}
        />
      )}
      opening={
        rowHeight *
        getInitialWeekIndex({
          ...place,
          isCurrentYear,
          listHeight: getEstimatedWeekListHeight(windowHeight),
        })
      }
      subject={year}
      glides={glides}
      onReady={() => scrollToToday(false)}
      bottomInset={bottomInset}
      testID="week-list"
    />
  )
}
