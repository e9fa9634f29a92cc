import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { scale } from '@/theme/scale'
import { createStyles, useTheme } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import { HeatmapTiles } from './HeatmapTiles'
import { resolveHeatmapColors } from './heatmap-colors'
import { getCardLayout } from './heatmap-layout'
import { getCardOrderedWeekdays } from './months'
import { type HeatmapMonth, useHeatmapMonth } from './useHeatmapMonth'
import { getThemeColorsForSurface } from './widget-look'

/** What lies behind the tiles. */
const GROUNDS = {
  light: {
    today: '#15192D',
    weekday: '#585D68',
    emptyPast: '#DFE4EC',
    emptyFuture: '#F2F4F8',
    emptyFutureBorder: 'rgba(15, 23, 42, 0.15)',
  },
  dark: {
    today: '#FFFFFF',
    weekday: '#B0B2BA',
    emptyPast: 'rgba(255, 255, 255, 0.14)',
    emptyFuture: 'rgba(255, 255, 255, 0.05)',
    emptyFutureBorder: 'rgba(255, 255, 255, 0.2)',
  },
  picture: {
    today: '#FFFFFF',
    weekday: '#FFFFFF',
    emptyPast: 'rgba(255, 255, 255, 0.3)',
    emptyFuture: 'rgba(255, 255, 255, 0.1)',
    emptyFutureBorder: 'rgba(255, 255, 255, 0.5)',
  },
}

interface Props extends HeatmapMonth {
  /** That of the app's theme without it. */
  ground?: keyof typeof GROUNDS
}

/** A month within a card, whose ground it shows and whose touches it leaves alone. */
export function MonthlyHeatmap({ ground, ...month }: Props) {
  const styles = useStyles()
  const t = useText()
  const { dark } = useTheme()
  const window = useAppSize()
  const [measured, setMeasured] = useState(0)
  const { grid, firstDay, theme, spoken } = useHeatmapMonth(month)
  const behind = ground ?? (dark ? 'dark' : 'light')
  const { today, weekday, ...empty } = GROUNDS[behind]
  const colors =
    behind === 'light' ? getThemeColorsForSurface(theme, { lightSurface: true }) : theme
  // The first guess is that of a card as wide as the window.
  const width = measured || Math.max(240, Math.min(window.width - 40, 476) - 36)
  return (
    <View
      style={styles.month}
      pointerEvents="none"
      accessible
      role="img"
      accessibilityLabel={spoken}
    >
      <View
        style={styles.room}
        onLayout={({ nativeEvent }) => setMeasured(Math.floor(nativeEvent.layout.width))}
      >
        <HeatmapTiles
          grid={grid}
          layout={getCardLayout(width, grid.weeks.length)}
          colors={{ ...resolveHeatmapColors(colors), ...empty }}
          todayColor={today}
          weekdays={getCardOrderedWeekdays(firstDay, t)}
          weekdayStyle={[styles.weekday, { color: weekday }]}
          gap={6}
        />
      </View>
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  month: { paddingHorizontal: scale(18), overflow: 'hidden' },
  room: { alignItems: 'center' },
  weekday: { ...fonts.content, lineHeight: Math.max(14, fonts.content.lineHeight) },
}))
