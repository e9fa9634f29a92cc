/*
 * Draws the weekday names above a list of months and looks after where that list is scrolled. The
 * places of the months are worked out before drawing, so a day's offset can be computed without
 * measuring its month. Scrolling starts from three sides: the list being ready, a call of
 * goToToday, and a layout effect that runs when the rows change. That effect opens a different
 * year at today or at the top, and keeps the reader's place when the same year is laid out anew.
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
import { View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { YearMarks } from '@/views/calendar/calendar-types'
import type { FirstDay } from '@/views/calendar/weeks'
import type { MarkedEvent } from '@/views/calendar/year-data'
import { CalendarMonth } from './CalendarMonth'
import { FixedList, type FixedListHandle } from './FixedList'
import { getMonthRows, keepPlace, offsetOfDay, weeksBetween } from './month-rows'
import { useToday } from './useToday'

export interface CalendarHandle {
  /** Shows today, in another year after a change to today's. */
  goToToday(): void
}

interface YearCalendarProps {
  year: number
  presentYear: number
  markedByMonth: YearMarks<MarkedEvent>
  onDayPress: (day: Date) => void
  onYearChange: (year: number) => void
  firstDay: FirstDay
  titleMode: boolean
  multiCover: boolean
  bottomInset?: number
  ref?: Ref<CalendarHandle>
}

/** A year as twelve months, one under the other. */
export function YearCalendar({
  year,
  presentYear,
  markedByMonth,
  onDayPress,
  onYearChange,
  firstDay,
  titleMode,
  multiCover,
  bottomInset = 0,
  ref,
}: YearCalendarProps) {
  const styles = useStyles()
  const t = useText()
  const { fonts } = useTheme()
  const today = useToday()
  // Counted from 1: '2024-03-09' gives 3, which is why the row of this month is found at
  // todayMonth - 1.
  const todayMonth = Number(today.slice(5, 7))
  // The effect below compares rows by identity, so without the memo each render would count as a
  // new layout and move the list.
  const rows = useMemo(
    () => getMonthRows(year, { firstDay, titleMode, fonts }),
    [year, firstDay, titleMode, fonts],
  )

  const list = useRef<FixedListHandle>(null)
  /** Today's week is in sight also where a window is too low for the whole month. */
  const scrollToOpening = (animated: boolean) => {
    const visible = (list.current?.height() ?? 0) - bottomInset
    // With a time but no zone the string is read as local time; the bare date would be read as UTC
    // and could fall on the day before.
    const day = new Date(`${today}T00:00`)
    const offset = year === presentYear ? offsetOfDay(rows, day, firstDay, visible) : 0
    list.current?.scrollTo(offset, animated)
  }

  // Remembers that a change of year came from goToToday, so that the scroll after it is animated;
  // a year that changes in another way is jumped to.
  const [glides, setGlides] = useState(false)
  useImperativeHandle(ref, () => ({
    goToToday() {
      if (year === presentYear) {
        scrollToOpening(true)
      } else {
        setGlides(true)
        // No scroll here, because the rows still belong to the old year. The effect does it once
        // those of the present year have arrived.
        onYearChange(presentYear)
      }
    },
  }))

  // The year and rows of the last run of the effect, needed to tell a new year from a new layout
  // of the same one.
  const shown = useRef({ year, rows })
  // Reads the latest year and glides although the effect depends on rows alone. That is enough,
  // since another year makes other rows as well. As a layout effect it corrects the scroll before
  // the new rows are painted.
  const follow = useEffectEvent(() => {
    const before = shown.current
    shown.current = { year, rows }
    if (before.year !== year) {
      scrollToOpening(glides)
      setGlides(false)
    } else if (before.rows !== rows) {
      const offset = list.current?.offset() ?? 0
      list.current?.scrollTo(keepPlace(offset, before.rows, rows), false)
    }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows move the places of the months
  useLayoutEffect(() => follow(), [rows])

  // Numbered from 0 and turned to begin at firstDay: 1 gives 1, 2, 3, 4, 5, 6, 0.
  const weekdays = Array.from({ length: 7 }, (_, i) => (i + firstDay) % 7)
  return (
    <View style={styles.page} testID="year-calendar">
      <View style={styles.weekdays}>
        {weekdays.map((day) => (
          <Text key={day} style={styles.weekday} numberOfLines={1}>
            {t(builtKey(`chase_weekday_${day}`))}
          </Text>
        ))}
      </View>
      <FixedList
        ref={list}
        rows={rows}
        renderRow={(row, _, top, bottom) => {
          const { month } = row
          const [firstDrawn, endDrawn] = weeksBetween(row, top, bottom)
          return (
            <CalendarMonth
              year={year}
              month={month}
              monthLabel={t(builtKey(`month_${month}`))}
              markedDates={markedByMonth[month]}
              today={year === presentYear && month === todayMonth ? today : undefined}
              firstDay={firstDay}
              firstDrawn={firstDrawn}
              endDrawn={endDrawn}
              titleMode={titleMode}
              multiCover={multiCover}
              onDayPress={onDayPress}
            />
          )
        }}
        opening={year === presentYear ? rows[todayMonth - 1].offset : 0}
        subject={year}
        glides={glides}
        onReady={() => scrollToOpening(false)}
        bottomInset={bottomInset}
        testID="month-list"
      />
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  page: { flex: 1 },
  weekdays: { flexDirection: 'row', paddingVertical: 6 },
  weekday: { ...fonts.content, flex: 1, textAlign: 'center', color: colors.quietText },
}))
