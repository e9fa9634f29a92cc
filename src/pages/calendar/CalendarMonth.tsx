/*
 * Lays out a month as a title and rows of seven cells, and finds the marks of each day by its date
 * key. Rows outside the drawn range keep their height but stay empty, so the month is equally high
 * whatever is drawn. A cell that gets the focus reports its key, which is kept here and goes into
 * the choice of the one cell where the Tab key stops.
 */
import { memo, useEffect, useRef, useState } from 'react'
import { View } from 'react-native'
import { Text } from '@/kit/Text'
import { moveInGrid } from '@/platform/grid-keys'
import { createStyles, useTheme } from '@/theme/styles'
import { formatDateKey } from '@/utils/days'
import type { MonthMarks } from '@/views/calendar/calendar-types'
import { type FirstDay, getWeeksOfMonth } from '@/views/calendar/weeks'
import type { MarkedEvent } from '@/views/calendar/year-data'
import { CalendarDay, type DayState } from './CalendarDay'
import { monthMargins, weekHeight } from './month-rows'

interface CalendarMonthProps {
  year: number
  /** 1 to 12. */
  month: number
  monthLabel: string
  markedDates?: MonthMarks<MarkedEvent>
  /** The key of the present day when it lies in this month. */
  today?: string
  firstDay: FirstDay
  /** Only the weeks from this one to before `endDrawn` have their days. */
  firstDrawn: number
  endDrawn: number
  titleMode: boolean
  multiCover: boolean
  onDayPress: (day: Date) => void
}

const WEEK_DAYS = 7

/** The day at which the Tab key enters the month: the first of the wanted ones that is drawn. */
function stopIn(drawn: Date[], month: number, wanted: (string | undefined)[]): string | undefined {
  // Neighbouring days are among the keys, but the fallback is a day of this month. If the focused
  // day is in week 5 and only weeks 1 and 2 are drawn, today is tried next, then the first drawn
  // day of the month. With no such day `first` is -1, the lookup gives undefined and no cell is a
  // stop.
  const keys = drawn.map(formatDateKey)
  const first = drawn.findIndex((day) => day.getMonth() + 1 === month)
  return wanted.find((key) => key && keys.includes(key)) ?? keys[first]
}

/** One month of the year's grid. */
export const CalendarMonth = memo(function CalendarMonth({
  year,
  month,
  monthLabel,
  markedDates = {},
  today,
  firstDay,
  firstDrawn,
  endDrawn,
  onDayPress,
  ...modes
}: CalendarMonthProps) {
  const styles = useStyles()
  const height = weekHeight(modes.titleMode, useTheme().fonts)
  // The month is compared first, so a day of a neighbouring month is never marked as today here.
  // `getMonth` counts from 0, hence the 1 that is added.
  const stateOf = (day: Date, key: string): DayState => {
    if (day.getMonth() + 1 !== month) return 'noncurrent'
    return key === today ? 'today' : ''
  }
  const weeks = getWeeksOfMonth(year, month, firstDay)
  const grid = useRef<View>(null)
  // Once is enough: the view stays the same while years and drawn weeks change inside it. What
  // `moveInGrid` returns is handed to React as the cleanup.
  useEffect(() => moveInGrid(grid.current, WEEK_DAYS), [])
  const [focused, setFocused] = useState('')
  const stop = stopIn(weeks.slice(firstDrawn, endDrawn).flat(), month, [focused, today])
  return (
    <View ref={grid} testID={`month-${month}`}>
      <Text style={styles.title} accessibilityRole="header">
        {monthLabel}
      </Text>
      {weeks.map((week, row) => (
        // Another year fills the same cells.
        <View key={row} style={[styles.week, { height }]}>
          {row >= firstDrawn &&
            row < endDrawn &&
            week.map((day, column) => {
              const key = formatDateKey(day)
              return (
                <CalendarDay
                  key={column}
                  {...modes}
                  day={day}
                  state={stateOf(day, key)}
                  marking={markedDates[key]}
                  isStop={key === stop}
                  onFocus={setFocused}
                  onPress={onDayPress}
                />
              )
            })}
        </View>
      ))}
    </View>
  )
})

/**
 * The space before the month and the space above its title are one margin of the title.
 */
const useStyles = createStyles(({ fonts }) => ({
  title: {
    ...fonts.h3,
    ...fonts.faceBold,
    marginTop: monthMargins.month + monthMargins.title,
    marginBottom: monthMargins.title,
    marginLeft: 16,
  },
  week: { flexDirection: 'row' },
}))
