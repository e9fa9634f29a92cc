/*
 * Draws a week as its number and a strip that scrolls sideways, made of covers or, in title mode,
 * of columns of title pills. The works are first put into slots of equal width, so the strip has
 * its full length from the start although only some slots are drawn. Scrolling raises the count of
 * stretches, which sets how many slots are drawn. A press anywhere on the works reports the first
 * and last day of the week.
 */
import { memo, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { device } from '@/platform/device'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { formatDateKey } from '@/utils/days'
import type { MarkedEvent } from '@/views/calendar/year-data'
import { CalendarCover } from './CalendarCover'
import { coverSize } from './covers'
import {
  getWeekRowHeight,
  WEEK_ROW_BORDER_BOTTOM_WIDTH,
  WEEK_ROW_CONTENT_HEIGHT,
  WEEK_ROW_PADDING_VERTICAL,
} from './geometry'
import { TitlePill } from './TitlePill'

interface CalendarWeekRowProps {
  /**
   * Must not be empty, for its ends are the days that are shown and reported. The memo compares it
   * by identity, so an equal copy draws the row again.
   */
  weekDates: readonly Date[]
  /** The works of its days, one after the other. */
  works: readonly MarkedEvent[]
  /** The number of the week. */
  weekIndex: number
  hasToday: boolean
  isSelected: boolean
  titleMode: boolean
  onPress: (first: Date, last: Date) => void
}

const COLUMN_TITLES = 3
const GAP = scale(6)
const HEIGHT = scale(WEEK_ROW_CONTENT_HEIGHT)

/** At least so many are drawn at first, and with each stretch that the user scrolls on. */
const STRETCH = { covers: 9, columns: 7 }

/**
 * Seven works make three columns of 3, 3 and 1; no works make no column.
 */
const columnsOf = (works: readonly MarkedEvent[]): MarkedEvent[][] =>
  Array.from({ length: Math.ceil(works.length / COLUMN_TITLES) }, (_, i) =>
    works.slice(i * COLUMN_TITLES, (i + 1) * COLUMN_TITLES),
  )

function WeekRow({
  weekDates,
  works,
  weekIndex,
  hasToday,
  isSelected,
  titleMode,
  onPress,
}: CalendarWeekRowProps) {
  const styles = useStyles()
  const [first, last] = [weekDates[0], weekDates[weekDates.length - 1]]
  // The room of one slot with its gap; a column of titles has the gap inside as padding. It has to
  // agree with the styles below, because the length of the strip and the scroll limits are
  // multiples of it.
  const slot = titleMode ? COLUMN_WIDTH : coverSize.width + GAP
  // A wide window has room for more.
  const inSight = Math.ceil(useAppSize().width / slot)
  // In a window 800 wide with slots of 50, 16 are in sight, which outdoes the 9 covers.
  const step = Math.max(titleMode ? STRETCH.columns : STRETCH.covers, inSight)
  // A cover is a list of one, so both modes share the slicing and the widths.
  const slots = titleMode ? columnsOf(works) : works.map((work) => [work])
  const [stretches, setStretches] = useState(1)
  const drawn = stretches * step
  const days = `${formatDateKey(first)} – ${formatDateKey(last)}`
  // Made from all works, not only the drawn ones, and the set keeps a title that comes on several
  // days from being read out again.
  const spoken = [days, ...new Set(works.map(({ title }) => title))]
  return (
    <View style={[styles.row, isSelected && styles.selected]} testID={`week-${weekIndex}`}>
      <View style={[styles.bar, hasToday && styles.today]} />
      <Text
        style={[styles.number, hasToday && styles.todayNumber]}
        numberOfLines={1}
        aria-current={hasToday ? 'date' : undefined}
      >
        W{weekIndex}
      </Text>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        style={styles.strip}
        scrollEventThrottle={50}
        onScroll={({ nativeEvent: { contentOffset } }) => {
          // One stretch is kept ready beyond the one scrolled to. With 9 slots of 50 a stretch is
          // 450 wide: the first movement gives 0 + 2 = 2 stretches, passing 450 gives 3, and a
          // leap to 1000 gives 4 at once. The condition lets the count only grow, and it stops
          // once all slots are drawn.
          if (drawn < slots.length && contentOffset.x > (stretches - 1) * step * slot) {
            setStretches(Math.floor(contentOffset.x / (step * slot)) + 2)
          }
        }}
      >
        {works.length > 0 && (
          <Press
            style={[styles.works, { width: slots.length * slot }, !titleMode && styles.covers]}
            onPress={() => onPress(first, last)}
            accessibilityLabel={spoken.join(', ')}
            testID={`week-works-${weekIndex}`}
          >
            {slots.slice(0, drawn).map((column, place) =>
              titleMode ? (
                <View key={place} style={styles.column}>
                  {column.map((work, line) => (
                    <TitlePill key={line} title={work.title} color={work.color} />
                  ))}
                </View>
              ) : (
                <CalendarCover
                  key={`${column[0].did || column[0].id}_${place}`}
                  work={column[0]}
                  style={styles.cover}
                />
              ),
            )}
          </Press>
        )}
      </ScrollView>
    </View>
  )
}

/**
 * The list of works is put together anew whenever the weeks are drawn, so its own identity tells
 * nothing. The works in it are compared by identity.
 */
const sameWorks = (a: CalendarWeekRowProps['works'], b: CalendarWeekRowProps['works']): boolean =>
  a.length === b.length && a.every((work, i) => work === b[i])

/** A week as the strip of what happened in it. */
export const CalendarWeekRow = memo(
  WeekRow,
  (before, next) =>
    before.weekDates === next.weekDates &&
    before.hasToday === next.hasToday &&
    before.isSelected === next.isSelected &&
    before.titleMode === next.titleMode &&
    before.onPress === next.onPress &&
    sameWorks(before.works, next.works),
)

/**
 * Taken once when the module loads, so columns keep their width when the window changes; `inSight`
 * then makes up for it with more of them.
 */
const COLUMN_WIDTH = device.windowWidth / 7

/**
 * The row has to be exactly as high as `getWeekRowHeight` says, since the list places the rows by
 * that number.
 */
const useStyles = createStyles(({ colors, fonts, dark }) => ({
  row: {
    height: getWeekRowHeight(),
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: WEEK_ROW_BORDER_BOTTOM_WIDTH,
    borderColor: 'rgba(128,128,128,0.15)',
  },
  selected: { backgroundColor: dark ? 'rgba(255,255,255,0.05)' : 'rgba(0,0,0,0.04)' },
  bar: { width: 4, alignSelf: 'stretch' },
  today: { backgroundColor: '#3F618F' },
  number: { ...fonts.content, width: 36, textAlign: 'center', color: colors.quietText },
  todayNumber: { ...fonts.faceBold, color: colors.text },
  strip: { flex: 1, paddingVertical: scale(WEEK_ROW_PADDING_VERTICAL) },
  works: { flexDirection: 'row', height: HEIGHT },
  covers: { gap: GAP },
  cover: { width: coverSize.width, height: HEIGHT },
  column: { width: COLUMN_WIDTH, gap: 2, paddingRight: 2 },
}))
