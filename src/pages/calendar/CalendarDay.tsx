/*
 * Draws one day of the month grid as a pressable cell: the number of the day and, if the day has a
 * marking, covers or title pills below it. Day builds the cell from its props alone, and the
 * exported CalendarDay wraps it in a memo that compares dates and markings by value, because equal
 * ones may arrive as new objects. Focus goes up to the parent as a date key, and the parent
 * answers through isStop.
 */
import { memo } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Text } from '@/kit/Text'
import { tabStop } from '@/platform/grid-keys'
import { createStyles } from '@/theme/styles'
import { formatDateKey } from '@/utils/days'
import type { Marking } from '@/views/calendar/calendar-types'
import type { MarkedEvent } from '@/views/calendar/year-data'
import { DayMarking } from './DayMarking'
import { DATE_GAP, dateHeight, MOST_TITLES, monthMargins, TITLE_GAP } from './month-rows'
import { TitlePill } from './TitlePill'

/**
 * Apart from the empty one, each value is also the name of a style below, which `styles[state]`
 * looks up. A further state needs a style of the same name.
 */
export type DayState = '' | 'noncurrent' | 'today'

interface CalendarDayProps {
  day: Date
  /** A day of a neighbouring month is "noncurrent". */
  state: DayState
  marking?: Marking<MarkedEvent>
  titleMode: boolean
  multiCover: boolean
  /** The Tab key stops here. */
  isStop: boolean
  /**
   * The memo below does not compare this one, so a cell may go on calling the function of an
   * earlier render. Pass one that stays the same, such as a state setter.
   */
  onFocus: (key: string) => void
  onPress: (day: Date) => void
}

function Day({
  day,
  state,
  marking,
  titleMode,
  multiCover,
  isStop,
  onFocus,
  onPress,
}: CalendarDayProps) {
  const styles = useStyles()
  const t = useText()
  const key = formatDateKey(day)
  return (
    <Pressable
      style={({ pressed }) => [styles.cell, pressed && PRESSED]}
      hitSlop={5}
      onPress={() => onPress(day)}
      onFocus={() => onFocus(key)}
      tabIndex={tabStop(isStop)}
      accessibilityRole="button"
      accessibilityLabel={
        marking ? `${key}, ${t('calendar_day_works', { count: marking.itemCount })}` : key
      }
      aria-current={state === 'today' ? 'date' : undefined}
      // The same day may fill a week of the neighbouring month.
      testID={state === 'noncurrent' ? `neighbour-${key}` : `day-${key}`}
    >
      <View style={[styles.date, state === 'today' && styles.todayMark]}>
        <Text style={[styles.number, state !== '' && styles[state]]} numberOfLines={1}>
          {day.getDate()}
        </Text>
      </View>
      {marking && !titleMode && <DayMarking {...marking} multiCover={multiCover} />}
      {marking && titleMode && (
        <View style={styles.titles}>
          {marking.items.slice(0, MOST_TITLES).map((item) => (
            <TitlePill key={item.id} title={item.title} color={item.color} />
          ))}
        </View>
      )}
    </Pressable>
  )
}

const PRESSED = { transform: [{ scale: 0.97 }] }

/**
 * `b` is undefined where the other list is shorter. The ids then differ and the chain ends before
 * `b.title` is read.
 */
const looksLike = (a: MarkedEvent, b: MarkedEvent | undefined): boolean =>
  a.id === b?.id &&
  a.title === b.title &&
  a.color === b.color &&
  a.image === b.image &&
  a.customImage === b.customImage

/**
 * Two missing markings are equal by the first line. One against none fails at the counts, say 2
 * against undefined, and otherwise the items are compared place by place, so a new order counts as
 * a change.
 */
function sameMarking(a: CalendarDayProps['marking'], b: CalendarDayProps['marking']): boolean {
  if (a === b) return true
  return (
    a?.itemCount === b?.itemCount && !!a?.items.every((item, i) => looksLike(item, b?.items[i]))
  )
}

/** A cell of the grid. The marks are made anew with every change of the record, mostly alike. */
export const CalendarDay = memo(
  Day,
  ({ marking, day, ...before }, { marking: nextMarking, day: nextDay, ...next }) =>
    day.getTime() === nextDay.getTime() &&
    before.state === next.state &&
    before.titleMode === next.titleMode &&
    before.multiCover === next.multiCover &&
    before.isStop === next.isStop &&
    before.onPress === next.onPress &&
    sameMarking(marking, nextMarking),
)

const useStyles = createStyles(({ colors, fonts }) => {
  // Half of it is the radius, so a mark 24 high gets corners of 12 and is a circle. As the width
  // is only a minimum, a wider number stretches it instead of being cut.
  const markSize = dateHeight(fonts)
  return {
    cell: {
      flex: 1,
      alignItems: 'center',
      gap: DATE_GAP,
      paddingTop: monthMargins.date,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderColor: colors.entryLine,
    },
    date: {
      minWidth: markSize,
      height: markSize,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: markSize / 2,
    },
    number: fonts.title,
    todayMark: { backgroundColor: colors.text },
    today: { ...fonts.faceBold, color: colors.background },
    noncurrent: { color: colors.inactiveColor },
    titles: { alignSelf: 'stretch', gap: TITLE_GAP, marginHorizontal: 2 },
  }
})
