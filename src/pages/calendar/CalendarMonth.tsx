import { memo } from 'react'
import { View } from 'react-native'
import type { MonthMarks } from '@/components/calendar/calendar-types'
import { type FirstDay, getWeeksOfMonth } from '@/components/calendar/weeks'
import { formatDateKey } from '@/components/calendar/year-events'
import { Text } from '@/components/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { CalendarDay, type DayState } from './CalendarDay'
import { monthMargins, weekHeight } from './month-rows'
import type { MarkedEvent } from './year-data'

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
  const stateOf = (day: Date, key: string): DayState => {
    if (day.getMonth() + 1 !== month) return 'noncurrent'
    return key === today ? 'today' : ''
  }
  return (
    <View testID={`month-${month}`}>
      <Text style={styles.title} accessibilityRole="header">
        {monthLabel}
      </Text>
      {getWeeksOfMonth(year, month, firstDay).map((week, row) => (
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
                  onPress={onDayPress}
                />
              )
            })}
        </View>
      ))}
    </View>
  )
})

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
