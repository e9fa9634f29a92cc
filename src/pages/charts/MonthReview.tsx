/*
 * Shows a month's counts as two rows of three cells inside a chart card. The figures arrive
 * already counted in stats, so nothing is computed here. Five cells are given a handler and lead
 * to a screen with the entries behind the number; the cell for recorded days has none and stays a
 * plain view. Cell draws both kinds with the same content and picks the outer element by whether a
 * handler is there.
 */
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import type { MonthlyKind, MonthlyStats } from '@/views/statistics/month-figures'
import { formatMonthTitle, getMonthRange } from '@/views/statistics/months'
import { ChartCard } from './ChartCard'
import type { Period } from './period'

/** All that was counted in a month. */
export function MonthReview({ year, month, stats }: Period & { stats: MonthlyStats }) {
  const styles = useStyles()
  const t = useText()
  // Returns a handler instead of navigating itself, because it is called while rendering; with a
  // single arrow the screen would open at once.
  const listOf = (kind: MonthlyKind) => () =>
    navigation.navigate('MonthlyList', { year, month, kind })
  // Notes have a list screen of their own, which takes a date range and a ready title, where the
  // works' list takes year, month and kind.
  const openNotes = () =>
    navigation.navigate('LocalFeedList', {
      ...getMonthRange(year, month),
      title: formatMonthTitle(year, month),
    })
  const unit = t('statistic_unit_count')
  return (
    <ChartCard title={t('statistic_monthly_review')} testID="month-review">
      <View style={styles.row}>
        <Cell
          name={t('statistic_record_days')}
          value={stats.recordDays}
          unit={t('statistic_unit_day')}
          testID="review-days"
        />
        <Cell
          name={t('statistic_new_feeds')}
          value={stats.newFeeds}
          unit={unit}
          open={openNotes}
          testID="review-notes"
        />
        <Cell
          name={t('statistic_done')}
          value={stats.doneCount}
          unit={unit}
          open={listOf('done')}
          testID="review-done"
        />
      </View>
      <View style={styles.row}>
        <Cell
          name={t('statistic_doing')}
          value={stats.doingCount}
          unit={unit}
          open={listOf('doing')}
          testID="review-doing"
        />
        <Cell
          name={t('statistic_progress')}
          value={stats.progressCount}
          unit={unit}
          open={listOf('progress')}
          testID="review-progress"
        />
        <Cell
          name={t('statistic_new')}
          value={stats.newCount}
          unit={unit}
          open={listOf('new')}
          testID="review-new"
        />
      </View>
    </ChartCard>
  )
}

interface CellProps {
  name: string
  value: number
  /**
   * May be empty; the space before it is then left out as well.
   */
  unit: string
  /** Leads to what is counted. */
  open?: () => void
  testID: string
}

function Cell({ name, value, unit, open, testID }: CellProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  // One phrase for screen readers, so that name, number and unit aren't read as separate pieces:
  // "New", 3 and "x" give "New 3x".
  const spoken = `${name} ${value}${unit}`
  const content = (
    <>
      <Text style={styles.name} numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.85}>
        {name}
      </Text>
      <View style={styles.line}>
        <Text style={styles.value} numberOfLines={1}>
          {value}
          {unit !== '' && <Text style={styles.unit}> {unit}</Text>}
        </Text>
        {open && <Icon name="chevron-right" size={16} color={colors.quietText} />}
      </View>
    </>
  )
  // Without a handler there is no chevron and nothing to press, yet the view is still grouped as
  // one accessible element that speaks the whole phrase.
  if (!open) {
    return (
      <View style={styles.cell} accessible accessibilityLabel={spoken} role="img" testID={testID}>
        {content}
      </View>
    )
  }
  return (
    <Press style={styles.cell} onPress={open} accessibilityLabel={spoken} testID={testID}>
      {content}
    </Press>
  )
}

/**
 * The equal flex gives the three cells of a row the same width, and the value may shrink so that a
 * long number leaves room for the chevron.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', gap: 8 },
  cell: {
    flex: 1,
    gap: 4,
    minHeight: 60,
    justifyContent: 'center',
    paddingVertical: 10,
    paddingLeft: 10,
    paddingRight: 6,
    borderRadius: 10,
    backgroundColor: colors.entryInner,
  },
  name: { ...fonts.body, color: colors.quietText },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  value: { ...fonts.h3, flexShrink: 1, fontWeight: '700', fontVariant: ['tabular-nums'] },
  unit: { ...fonts.body, color: colors.quietText },
}))
