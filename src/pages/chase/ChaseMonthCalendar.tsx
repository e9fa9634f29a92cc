/*
 * Draws the release calendar of a series as a scrolling list of months, each a grid of seven
 * columns. The list hands its shared props to every month, and a month hands them on to its days,
 * which look themselves up in the map by date key. A day shows its number, a short label of its
 * episodes and, today, the hour of release. Whether days can be pressed depends on onPressDate
 * alone.
 */
import type { ReactElement } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { builtKey, type Translate, useText } from '@/i18n/i18n'
import { RowList } from '@/kit/lists/RowList'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import type { ChaseCalendarDay, DateKey } from '@/types/chase'
import { clamp } from '@/utils/numbers'
import { dayText, weekdayKey } from './chase-texts'
import { weeksOfMonth } from './month-grid'

interface Props {
  /** "YYYY-MM" */
  months: readonly string[]
  /**
   * Keyed by "YYYY-MM-DD"; a date that is missing here is drawn as a bare number.
   */
  days: ReadonlyMap<DateKey, ChaseCalendarDay>
  today: DateKey
  /** 0 Sunday, 1 Monday */
  firstDay?: 0 | 1
  /**
   * Shown under the label of today alone, and only while its episodes are neither released nor
   * removed.
   */
  releaseTime?: string
  /** Without it the days take no touch. */
  onPressDate?: (date: DateKey) => void
}

interface ListProps extends Props {
  /** Stand over the first month and under the last one. */
  head: ReactElement
  foot?: ReactElement
}

/** With more months the present one would be far down, and what stands over them far up. */
const FEW_MONTHS = 12

/** The episodes of a series on the days on which they come out; some series run for decades. */
export function ChaseMonthCalendar({ months, head, foot, ...props }: ListProps) {
  const styles = useStyles()
  const { bottom } = useSafeAreaInsets()
  // A long list keeps the head fixed above it and opens at the present month; a short one scrolls
  // the head along. The key differs between the two, so crossing the limit mounts a new list,
  // which then starts from its own initial index.
  const isLong = months.length > FEW_MONTHS
  // "2024-05-17" gives "2024-05". The result is -1 when the present month is not in the list and 0
  // when it is the first; neither needs a scroll, hence the test for more than 0 below.
  const present = months.indexOf(props.today.slice(0, 7))
  return (
    <>
      {isLong && <View style={styles.head}>{head}</View>}
      <RowList
        key={isLong ? 'long' : 'short'}
        data={months}
        keyExtractor={(month) => month}
        renderItem={({ item }) => <Month month={item} {...props} />}
        extraData={props}
        initialScrollIndex={isLong && present > 0 ? present : undefined}
        ListHeaderComponent={isLong ? undefined : head}
        ListFooterComponent={foot}
        contentContainerStyle={{ paddingHorizontal: MARGIN, paddingBottom: bottom + 24 }}
      />
    </>
  )
}

/**
 * The row of weekday names and weeksOfMonth must get the same firstDay, or the dates would stand
 * under the wrong names. With firstDay 1 the names run 1, 2, 3, 4, 5, 6, 0.
 */
function Month({ month, firstDay = 0, ...props }: Omit<Props, 'months'> & { month: string }) {
  const styles = useStyles()
  const t = useText()
  // Number drops the leading zero: "2024-05" becomes 2024 and 5, and the text key is month_5.
  const [year, number] = month.split('-').map(Number)
  const title = t('chase_month_title', {
    year,
    month: number,
    monthName: t(builtKey(`month_${number}`)),
  })
  // Places of a week without a date still get an empty cell. All cells share the width by flex, so
  // without it the remaining days would spread out and leave their columns.
  return (
    <View style={styles.month} testID={`chase-month-${month}`}>
      <Text style={styles.title} accessibilityRole="header">
        {title}
      </Text>
      <View style={styles.week}>
        {Array.from({ length: 7 }, (_, i) => (i + firstDay) % 7).map((weekday) => (
          <Text key={weekday} style={styles.weekday}>
            {t(builtKey(`chase_weekday_short_${weekday}`))}
          </Text>
        ))}
      </View>
      {weeksOfMonth(month, firstDay).map((week, row) => (
        <View key={row} style={styles.week}>
          {week.map((date, column) =>
            date ? (
              <Day key={date} date={date} {...props} />
            ) : (
              <View key={column} style={styles.cell} />
            ),
          )}
        </View>
      ))}
    </View>
  )
}

/**
 * Removal goes before the numbers, so a removed day shows no episodes. Otherwise from 3 to 3 reads
 * as a single episode and from 3 to 5 as a range.
 */
function cellText({ removed, from, to }: ChaseCalendarDay, t: Translate): string {
  if (removed) return t('chase_cell_removed')
  return t(from === to ? 'chase_cell_single' : 'chase_cell_range', { from, to })
}

/** Beside the seven columns of a window lie the margins of the page and its card. */
const MARGINS = 60
/**
 * The least share of the normal size to which a label shrinks. What is still too wide then is cut
 * off by numberOfLines.
 */
const SMALLEST = 0.7
/** How wide a text is at size 1: Latin letters and digits take about half of a Chinese character. */
const widthOf = (text: string): number =>
  [...text].reduce((sum, sign) => sum + (sign > '\u2e80' ? 1 : 0.58), 0)

interface DayProps extends Pick<Props, 'days' | 'today' | 'releaseTime' | 'onPressDate'> {
  date: DateKey
}

function Day({ date, days, today, releaseTime, onPressDate }: DayProps) {
  const styles = useStyles()
  const { fonts } = useTheme()
  const t = useText()
  // The estimated width of one column: in a window 390 wide it is (390 - 60) / 7, about 47.
  const room = (useAppSize().width - MARGINS) / 7
  const day = days.get(date)
  const isToday = date === today
  const text = day && cellText(day, t)
  const size = fonts.content.fontSize ?? 0
  // The size at which the label just fills the column, kept between 70% and 100% of the normal
  // one. Two Chinese characters and five digits measure 2 + 5 × 0.58 = 4.9, so a column of 47
  // gives about 9.6, which stands if the normal size is 12, as the limits are then 8.4 and 12.
  const fitting = text ? clamp(room / widthOf(text), size * SMALLEST, size) : size
  const content = (
    <>
      <View style={[styles.number, isToday && styles.today]}>
        <Text style={[styles.numberText, day && styles.marked, isToday && styles.todayText]}>
          {Number(date.slice(8))}
        </Text>
      </View>
      {day && (
        <Text
          style={[
            styles.label,
            day.released && styles.released,
            day.removed && styles.removed,
            { fontSize: fitting },
          ]}
          numberOfLines={1}
        >
          {text}
        </Text>
      )}
      {isToday && day && !day.removed && !day.released && releaseTime && (
        <Text style={styles.label} numberOfLines={1}>
          {releaseTime}
        </Text>
      )}
    </>
  )
  const testID = `chase-day-${date}`
  // The same cell without a Press, so that it is not offered as a button either. The testID stays
  // the same in both forms.
  if (!onPressDate) {
    return (
      <View style={styles.cell} testID={testID}>
        {content}
      </View>
    )
  }
  // The cell shows only a number and a short label, so the spoken text gives the full date, the
  // weekday and the long text of the day. Empty parts are dropped before joining.
  return (
    <Press
      style={styles.cell}
      onPress={() => onPressDate(date)}
      accessibilityLabel={[date, t(weekdayKey(date)), dayText(day, t)].filter(Boolean).join(' ')}
      testID={testID}
    >
      {content}
    </Press>
  )
}

/**
 * Used both by the list and by the fixed head, which stands outside the padding of the list and
 * needs the same margin to line up with the months.
 */
const MARGIN = 12

const useStyles = createStyles(({ colors, fonts, dark }) => ({
  head: { paddingHorizontal: MARGIN },
  month: {
    // Each reaches over the edge of the one above, which would shine through between them.
    marginTop: -1,
    paddingTop: 1,
    paddingHorizontal: 12,
    paddingBottom: 16,
    backgroundColor: dark ? colors.card : colors.entryInner,
  },
  title: { ...fonts.title, fontWeight: '600', marginBottom: 8 },
  week: { flexDirection: 'row' },
  weekday: { ...fonts.body, flex: 1, textAlign: 'center', color: colors.quietText },
  cell: { flex: 1, minHeight: 56, alignItems: 'center', paddingTop: 6 },
  number: {
    minWidth: 26,
    height: 26,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
  },
  today: { backgroundColor: colors.brand },
  numberText: { ...fonts.subtitle, color: colors.quietText, fontVariant: ['tabular-nums'] },
  marked: { color: colors.text, fontWeight: '600' },
  todayText: { color: colors.onBrand, fontWeight: '600' },
  label: { ...fonts.content, marginTop: 2, color: colors.quietText },
  released: { color: colors.text },
  removed: { textDecorationLine: 'line-through' },
}))
