/*
 * Draws a year's twelve months as bars, either of finished works, which can be filtered by type,
 * or of notes. The choice lives in the parent: the segments, chips and bars all report a complete
 * new TrendChoice through onChoose, and the next render derives everything from it. One summary of
 * the shown values supplies the focused month, the maximum and the sentence above the bars, so
 * Summary and Bars always speak of the same numbers.
 */
import { useAtomValue } from 'jotai'
import { ScrollView, StyleSheet, View } from 'react-native'
import { COMMON } from '@/constants/common'
import { builtKey, useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { Segments } from '@/kit/Segments'
import { Text } from '@/kit/Text'
import { useQuickTap } from '@/kit/useQuickTap'
import { pressed } from '@/platform/spoken'
import { widgetDataAtom } from '@/state/statistics'
import { createStyles, useTheme } from '@/theme/styles'
import type { TypeKey } from '@/types/item'
import { getContrastRatio, withColorAlpha } from '@/utils/contrast'
import { getEnglishShortMonth } from '@/views/statistics/months'
import { READABLE } from '@/views/statistics/widget-look'
import {
  getMonthlyTrendSummary,
  getYearlyMonthlyRecords,
  type MonthlyTrendSummary,
  type YearlyFeedCounts,
} from '@/views/statistics/year-figures'
import { ChartCard } from './ChartCard'
import { useChartColors } from './useChartColors'

type TrendFilter = 'total' | TypeKey

type Tab = 'record' | 'feed'

/** What the user has chosen in the trend. Another year keeps the filter alone. */
export interface TrendChoice {
  /**
   * Kept across tabs and years, though it has no effect while notes are shown.
   */
  filter: TrendFilter
  year: number
  /**
   * When absent, the tab follows from the data: records, or notes in a year without records.
   */
  tab?: Tab
  /**
   * From 1 to 12. When absent, the summary is asked with null and settles the focus itself.
   */
  month?: number
}

interface Props {
  year: number
  notes: YearlyFeedCounts
  choice: TrendChoice
  onChoose: (choice: TrendChoice) => void
}

/** How much was finished, or noted down, in each month of a year. */
export function Trend({ year, notes, choice, onChoose }: Props) {
  const t = useText()
  const { types, accent } = useChartColors()
  const records = getYearlyMonthlyRecords(useAtomValue(widgetDataAtom), year)
  const isQuickTap = useQuickTap()
  // Both kinds must be empty for the card to go; a year with notes alone still has something to
  // show. It comes after the hooks, as their order may not change between renders.
  if (records.totalCount === 0 && notes.totalCount === 0) return null

  const { filter } = choice
  // A choice made in 2023 with a tab and month 5 becomes just its filter when 2024 is shown. The
  // next onChoose then stores it under the new year.
  const chosen: TrendChoice = choice.year === year ? choice : { filter, year }
  const tab = chosen.tab ?? (records.totalCount === 0 ? 'feed' : 'record')
  // Worked out even on the notes tab, where it goes unused.
  const ofType = filter === 'total' ? records.total : records.byCategory[filter]
  const values = tab === 'feed' ? notes.monthly : ofType
  const summary = getMonthlyTrendSummary(values, chosen.month ?? null)
  const { focusedMonth, isPeakMode } = summary
  // Notes have no type, so a filter left over from the records must not colour them.
  const color = tab === 'feed' || filter === 'total' ? accent : types[filter]

  // Emptiness is checked first, as there is no peak to name when the total is 0. After that a
  // month picked by the user gets its own sentence, and otherwise the peak is named.
  const words = () => {
    if (summary.total === 0) {
      return t(tab === 'feed' ? 'statistic_trend_empty_feed' : 'statistic_trend_empty_category')
    }
    // Carries the month both as a number and as a short English name for the texts to use. The 0
    // stands in when there is no focused month.
    const month = { month: focusedMonth, monthShort: getEnglishShortMonth(focusedMonth ?? 0) }
    if (!isPeakMode) return t('statistic_trend_selected_month', month)
    return t(tab === 'feed' ? 'statistic_trend_peak_feed' : 'statistic_trend_peak_record', month)
  }
  // Pressing another month selects it; pressing the selected one again returns to the peak, unless
  // the tap was quick, so a double tap doesn't select and at once deselect. The peak itself
  // doesn't respond while it is in focus by default. The tap is registered first, on every press,
  // whichever branch follows.
  const pressMonth = (month: number) => {
    const isQuick = isQuickTap()
    if (month !== focusedMonth) onChoose({ ...chosen, month })
    else if (!isPeakMode && !isQuick) onChoose({ ...chosen, month: undefined })
  }

  // Changing the tab or the filter drops the month, so the new values start from their own peak
  // instead of a month picked among others.
  return (
    <ChartCard title={t('statistic_monthly_trend')} testID="trend">
      <Segments
        segments={[
          { value: 'record', label: t('statistic_trend_record', { count: records.totalCount }) },
          { value: 'feed', label: t('statistic_trend_feed', { count: notes.totalCount }) },
        ]}
        value={tab}
        onChange={(next) => onChoose({ filter, year, tab: next })}
        accessibilityLabel={t('statistic_monthly_trend')}
        testID="trend"
      />
      {tab === 'record' && (
        <Filters
          value={filter}
          onChange={(next) => onChoose({ ...chosen, filter: next, month: undefined })}
        />
      )}
      <Summary text={words()} />
      <Bars values={values} summary={summary} color={color} onPress={pressMonth} />
    </ChartCard>
  )
}

function Summary({ text }: { text: string }) {
  const styles = useStyles()
  return (
    <Text style={styles.summary} testID="trend-summary">
      {text}
    </Text>
  )
}

interface FiltersProps {
  value: TrendFilter
  onChange: (filter: TrendFilter) => void
}

/**
 * A scrolling row of radio chips, "total" first and then one for each tab.
 */
function Filters({ value, onChange }: FiltersProps) {
  const styles = useStyles()
  const t = useText()
  const { dark } = useTheme()
  const { types, accent } = useChartColors()
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.filters}
      contentContainerStyle={styles.chips}
      role="radiogroup"
      accessibilityLabel={t('statistic_media')}
    >
      {(['total', ...COMMON.TABS] as const).map((key) => {
        const chosen = key === value
        const color = key === 'total' ? accent : types[key]
        // Put on the chosen chip alone, and stronger in the dark theme.
        const tint = {
          backgroundColor: withColorAlpha(color, dark ? 0.2 : 0.14),
          borderColor: withColorAlpha(color, dark ? 0.45 : 0.35),
        }
        // The 6 above and below bring the 32 high chip to a touch height of 44. "Total" stands for
        // no single type and has no dot.
        return (
          <Press
            key={key}
            style={[styles.chip, chosen && tint]}
            onPress={() => onChange(key)}
            hitSlop={{ top: 6, bottom: 6 }}
            accessibilityRole="radio"
            aria-checked={chosen}
            testID={`trend-filter-${key}`}
          >
            {key !== 'total' && <View style={[styles.dot, { backgroundColor: color }]} />}
            <Text style={chosen ? styles.chosenChip : styles.chipText}>
              {key === 'total' ? t('all') : t(builtKey(`statistic_short_${key}`))}
            </Text>
          </Press>
        )
      })}
    </ScrollView>
  )
}

interface BarsProps {
  /** Of the twelve months. */
  values: readonly number[]
  /**
   * Must be made from the same values, since the bars are scaled by its maximum.
   */
  summary: MonthlyTrendSummary
  /** Of the month in focus. */
  color: string
  onPress: (month: number) => void
}

function Bars({ values, summary, color, onPress }: BarsProps) {
  const styles = useStyles()
  const t = useText()
  const { dark, colors } = useTheme()
  const { card } = useChartColors()
  const { focusedMonth, isPeakMode, maxValue } = summary
  // Measured against the card, not the page, and used twice: for the bar's edge and for whether
  // the number above it may take the bar's colour.
  const contrast = getContrastRatio(color, card)
  // Applies to the focused bar; the others keep the neutral colour of the style.
  const active = [{ backgroundColor: color }, !dark && contrast < FAINT && styles.edge]
  return (
    <View style={styles.bars}>
      {values.map((value, i) => {
        const month = i + 1
        const focused = month === focusedMonth
        // With a maximum of 40, a value of 10 gives 20.5, rounded to 21, while 1 would give 2 and
        // is raised to 8 so it stays visible. A zero takes the stub without dividing, so a year of
        // zeros doesn't divide by a zero maximum.
        const height = value > 0 ? Math.max(LEAST, Math.round((value / maxValue) * HIGHEST)) : STUB
        // The number stands above the focused bar alone. A zero is shown if the user picked that
        // month, but not in peak mode.
        return (
          <Press
            key={month}
            style={styles.column}
            onPress={() => onPress(month)}
            accessibilityLabel={`${t(builtKey(`month_${month}`))} ${value}`}
            {...pressed(focused)}
            testID={`trend-month-${month}`}
          >
            <View style={styles.area}>
              {focused && (value > 0 || !isPeakMode) && (
                <Text style={[styles.value, { color: contrast >= READABLE ? color : colors.text }]}>
                  {value}
                </Text>
              )}
              <View style={[styles.bar, { height }, focused && active]} />
            </View>
            <Text style={focused ? styles.focusedMonth : styles.month}>{month}</Text>
          </Press>
        )
      })}
    </View>
  )
}

/**
 * Leaves 22 above the tallest bar for its number. These constants may stand below the components
 * because they are read while rendering, after the module has loaded.
 */
const AREA = 104
const HIGHEST = 82
/**
 * Clearly taller than the stub, so that a small count can't be taken for none.
 */
const LEAST = 8
const STUB = 2
/** A bar that stands out less from a light card has an edge. */
const FAINT = 2.2

/**
 * The area aligns its content to the bottom, so all bars grow from the same hairline whatever
 * their height.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  summary: { ...fonts.subtitle, color: colors.quietText },
  // The chips scroll under the edges of the card.
  filters: { flexGrow: 0, marginHorizontal: -16 },
  chips: { gap: 8, paddingHorizontal: 16 },
  chip: {
    minHeight: 32,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 12,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: 'transparent',
    backgroundColor: colors.entryInner,
  },
  dot: { width: 8, height: 8, borderRadius: 4 },
  chipText: { ...fonts.subtitle, color: colors.quietText },
  chosenChip: { ...fonts.subtitle, fontWeight: '600' },
  bars: { flexDirection: 'row' },
  column: { flex: 1, gap: 6 },
  area: {
    height: AREA,
    alignItems: 'center',
    justifyContent: 'flex-end',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.entryLine,
  },
  value: {
    ...fonts.body,
    // Wider than its column.
    marginHorizontal: -12,
    marginBottom: 3,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
    textAlign: 'center',
  },
  bar: {
    width: '56%',
    maxWidth: 20,
    borderTopLeftRadius: 4,
    borderTopRightRadius: 4,
    backgroundColor: colors.entryLine,
  },
  edge: { borderWidth: StyleSheet.hairlineWidth, borderColor: 'rgba(0,0,0,0.3)' },
  month: { ...fonts.content, textAlign: 'center', color: colors.quietText },
  focusedMonth: { ...fonts.content, textAlign: 'center', fontWeight: '700' },
}))
