import { useAtomValue } from 'jotai'
import type { ReactNode } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { widgetConfigAtom, widgetDataAtom } from '@/state/statistics'
import { userInfoAtom } from '@/state/user-info'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { typeColorOf } from '@/theme/type-colors'
import { getContrastRatio } from '@/utils/contrast'
import { dayOfKey } from '@/utils/days'
import { navigation } from '@/utils/navigation'
import { useToday } from '@/views/calendar/useToday'
import { DotSurface } from './DotSurface'
import { calculateDotMetrics, getDotList, WIDGET_INNER_HORIZONTAL_PADDING } from './dot-grid'
import { useWidgetBackground } from './useWidgetBackground'
import { WidgetBackground } from './WidgetBackground'
import { getThemeColorsForSurface, READABLE, type WidgetBackgroundLook } from './widget-look'
import { getFootprintStats } from './year-figures'

interface WidgetPanelProps {
  /** In points. */
  availableWidth: number
  /** The present one by default. */
  year?: number
  /** In place of the year and its numbers. */
  renderHeader?: (background: WidgetBackgroundLook) => ReactNode
  /** A press opens the charts. */
  interactive?: boolean
  /** Shown while the statistics were never computed, in place of a spinner. */
  emptyComponent?: ReactNode
  style?: StyleProp<ViewStyle>
}

/** A year in dots, one for each day, in the colours of what was finished on it. */
export function WidgetPanel({
  availableWidth,
  year: chosenYear,
  renderHeader,
  interactive = true,
  emptyComponent,
  style,
}: WidgetPanelProps) {
  const styles = useStyles()
  const t = useText()
  const today = dayOfKey(useToday())
  const { uid } = useAtomValue(userInfoAtom)
  const data = useAtomValue(widgetDataAtom)
  const { bg, theme, shape } = useAtomValue(widgetConfigAtom)
  const background = useWidgetBackground(bg)

  const year = chosenYear ?? today.getFullYear()
  const metrics = calculateDotMetrics(availableWidth, 2 * scale(WIDGET_INNER_HORIZONTAL_PADDING))
  const colors = getThemeColorsForSurface(theme)
  const dots = getDotList({
    ...metrics,
    year,
    score: data.score,
    shape: shape?.data,
    colors,
    background,
    today,
  })
  const legend = (['book', 'movie'] as const).map((key, type) => ({
    color: typeColorOf(type, colors),
    count: data[`${key}_done`]?.[year] ?? 0,
    name: t(key === 'book' ? 'widget_read' : 'widget_watch'),
  }))

  const card = (
    <WidgetBackground background={background} dimImage style={[styles.card, style]}>
      <View style={[styles.header, { width: metrics.svgWidth }]}>
        {renderHeader?.(background) ?? (
          <>
            <Text
              style={[
                styles.year,
                background.isLightBg && { color: background.secondaryTextColor },
              ]}
            >
              {year}
            </Text>
            <View style={styles.legend}>
              {legend.map((entry) => (
                <LegendItem key={entry.name} {...entry} background={background} />
              ))}
            </View>
          </>
        )}
      </View>
      <DotSurface dots={dots} {...metrics} />
    </WidgetBackground>
  )

  // Whoever is signed out has no statistics to wait for.
  if (uid !== '' && !data.score) {
    return (
      <View style={[styles.waiting, style]} testID="year-waiting">
        {/* It keeps the room that the year will take. */}
        <View style={styles.unseen} aria-hidden>
          {card}
        </View>
        <View style={styles.notice}>{emptyComponent ?? <Spinner />}</View>
      </View>
    )
  }

  const { activeDays, longestStreak } = getFootprintStats(data, year)
  // Nothing within the card is spoken by itself.
  const words = [
    `${year} ${t('statistic_footprint_title')}`,
    t('statistic_footprint_active_days', { count: activeDays }),
    ...(longestStreak > 1 ? [t('statistic_footprint_streak', { count: longestStreak })] : []),
    ...legend.map(({ name, count }) => `${name} ${count}`),
  ].join(', ')
  if (!interactive) {
    return (
      <View accessible role="img" accessibilityLabel={words} testID="year">
        {card}
      </View>
    )
  }
  return (
    <Press
      onPress={() => navigation.navigate('Charts')}
      pressedOpacity={0.9}
      accessibilityLabel={words}
      testID="year"
    >
      {card}
    </Press>
  )
}

interface LegendItemProps {
  color: string
  count: number
  name: string
  background: WidgetBackgroundLook
}

function LegendItem({ color, count, name, background }: LegendItemProps) {
  const styles = useStyles()
  const { isLightBg, bgLuminance, primaryTextColor, secondaryTextColor } = background
  const readable = !isLightBg && getContrastRatio(color, bgLuminance) >= READABLE
  return (
    <View style={styles.legendItem}>
      <View style={[styles.dot, isLightBg && styles.edge, { backgroundColor: color }]} />
      <Text style={[styles.count, { color: readable ? color : primaryTextColor }]}>{count}</Text>
      <Text style={[styles.name, { color: secondaryTextColor }]}>{name}</Text>
    </View>
  )
}

const useStyles = createStyles(({ dark, fonts }) => ({
  card: { alignItems: 'center', gap: 8, paddingTop: 10, paddingBottom: 11, borderRadius: 12 },
  // Large fonts take a second line.
  header: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 8,
  },
  year: {
    ...fonts.h3,
    fontWeight: '700',
    letterSpacing: 0.4,
    fontVariant: ['tabular-nums'],
    color: 'rgba(255,255,255,0.78)',
  },
  legend: { flexDirection: 'row', gap: 12 },
  legendItem: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  dot: { width: 7, height: 7, borderRadius: 4 },
  edge: { borderWidth: StyleSheet.hairlineWidth, borderColor: 'rgba(0,0,0,0.16)' },
  count: { ...fonts.subtitle, fontWeight: '700', fontVariant: ['tabular-nums'] },
  name: { ...fonts.body },
  waiting: { borderRadius: 12, backgroundColor: dark ? 'rgba(255,255,255,0.1)' : '#f4f4f4ee' },
  unseen: { opacity: 0 },
  notice: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: 0,
    right: 0,
    alignItems: 'center',
    justifyContent: 'center',
  },
}))
