/*
 * Draws a total with its unit, a badge for the difference from the time before, a bar divided by
 * item type and a legend of buttons. Everything comes in through props and no state is kept. Bar
 * and legend go through the same categories in the same order and take their colours from the same
 * map, so a segment matches its dot in the legend. A press hands the type key to the parent.
 */
import { View } from 'react-native'
import { builtKey, useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { createStyles, useTheme } from '@/theme/styles'
import type { TypeKey } from '@/types/item'
import { withColorAlpha } from '@/utils/contrast'
import type { StatsDelta, TypeCount } from '@/views/statistics/month-figures'
import { useChartColors } from './useChartColors'

interface Props {
  total: number
  unit: string
  delta: StatsDelta
  categories: readonly TypeCount[]
  onPressCategory: (key: TypeKey) => void
}

/** What was finished, how that compares with the time before, and of which types it was. */
export function Achievement({ total, unit, delta, categories, onPressCategory }: Props) {
  const styles = useStyles()
  const t = useText()
  const { types } = useChartColors()
  // Segments grow by their counts from a basis of 0: counts of 6, 3 and 1 in a bar 305 wide leave
  // 300 after two gaps of 2.5, which makes 180, 90 and 30. Types with a count of 0 are left out of
  // the bar, where their minimum width would show them as something, but they stay in the legend.
  // With a total of 0 the bar gets a ground colour, as it would otherwise be invisible.
  return (
    <View style={styles.block} testID="achievement">
      <View style={styles.heading}>
        <Text style={styles.total} testID="achievement-total">
          {total}
        </Text>
        <Text style={styles.unit}>{unit}</Text>
        {delta.visible && <Delta {...delta} />}
      </View>
      <View style={[styles.bar, total === 0 && styles.track]} aria-hidden>
        {categories
          .filter(({ count }) => count > 0)
          .map(({ key, count }) => (
            <View
              key={key}
              style={[styles.segment, { flexGrow: count, backgroundColor: types[key] }]}
            />
          ))}
      </View>
      <View style={styles.legend}>
        {categories.map(({ key, count }) => (
          <Press
            key={key}
            style={styles.category}
            onPress={() => onPressCategory(key)}
            accessibilityLabel={`${t(builtKey(`tab_${key}`))} ${count}`}
            testID={`category-${key}`}
          >
            <View style={styles.name}>
              <View style={[styles.dot, { backgroundColor: types[key] }]} />
              <Text style={styles.nameText} numberOfLines={1}>
                {t(builtKey(`statistic_short_${key}`))}
              </Text>
            </View>
            <Text style={styles.count}>{count}</Text>
          </Press>
        ))}
      </View>
    </View>
  )
}

/**
 * The number has no sign, so the arrow and the spoken label carry the direction. `accessible`
 * makes the badge one element, read as a sentence and not as a bare number.
 */
function Delta({ direction, absDelta }: StatsDelta) {
  const styles = useStyles()
  const t = useText()
  const { colors } = useTheme()
  const { accent } = useChartColors()
  // Anything but 'up' is drawn as a decrease, in quiet colours; the parent leaves the badge out
  // when `visible` is false.
  const up = direction === 'up'
  const color = up ? accent : colors.quietText
  return (
    <View
      style={[
        styles.delta,
        { backgroundColor: up ? withColorAlpha(accent, 0.14) : colors.entryLine },
      ]}
      accessible
      role="img"
      accessibilityLabel={t(up ? 'charts_above_before' : 'charts_below_before', {
        count: absDelta,
      })}
      testID="achievement-delta"
    >
      <Icon name={up ? 'arrow-top-right' : 'arrow-bottom-right'} size={14} color={color} />
      <Text style={[styles.deltaText, { color }]}>{absDelta}</Text>
    </View>
  )
}

/**
 * Also the least width of a segment, so that one work among hundreds can still be seen.
 */
const BAR_HEIGHT = 8

const useStyles = createStyles(({ colors, fonts }) => {
  // The total grows with the heading font: an `h1` of 25 gives 48, and a line height of 54.
  const size = Math.round(fonts.h1.fontSize * 1.92)
  // The negative margin of the legend cancels the padding of the block, so its columns use the
  // full width. The badge centres itself because the heading aligns by baseline.
  return {
    block: { gap: 10, paddingHorizontal: 4 },
    heading: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 8 },
    total: {
      ...fonts.h1,
      fontSize: size,
      lineHeight: Math.round(size * 1.125),
      fontWeight: '700',
      fontVariant: ['tabular-nums'],
    },
    unit: { ...fonts.title, color: colors.quietText },
    delta: {
      flexDirection: 'row',
      alignItems: 'center',
      alignSelf: 'center',
      gap: 2,
      paddingVertical: 3,
      paddingLeft: 6,
      paddingRight: 8,
      borderRadius: 20,
    },
    deltaText: { ...fonts.subtitle, fontWeight: '600', fontVariant: ['tabular-nums'] },
    bar: {
      flexDirection: 'row',
      gap: 2.5,
      height: BAR_HEIGHT,
      borderRadius: BAR_HEIGHT / 2,
      overflow: 'hidden',
    },
    track: { backgroundColor: colors.entryLine },
    segment: { flexBasis: 0, minWidth: BAR_HEIGHT },
    legend: { flexDirection: 'row', marginHorizontal: -4 },
    category: {
      flex: 1,
      minHeight: 48,
      alignItems: 'center',
      justifyContent: 'center',
      gap: 2,
    },
    name: { flexDirection: 'row', alignItems: 'center', gap: 4 },
    dot: { width: 8, height: 8, borderRadius: 4 },
    nameText: { ...fonts.body, flexShrink: 1, color: colors.quietText },
    count: { ...fonts.title, fontWeight: '600', fontVariant: ['tabular-nums'] },
  }
})
