import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Gradient } from '@/kit/Gradient'
import { Image } from '@/kit/Image'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { HeatmapTiles } from './HeatmapTiles'
import { resolveHeatmapColors } from './heatmap-colors'
import { getSquareLayout } from './heatmap-layout'
import { getWidgetOrderedWeekdays } from './months'
import { type HeatmapMonth, useHeatmapMonth } from './useHeatmapMonth'
import { getDefaultWidgetBgColors } from './widget-look'

interface Props extends HeatmapMonth {
  size: number
  /** The address of a picture; it lies over the colours. */
  bgImage?: string
  /** From top to bottom, two at least. */
  bgColors?: readonly string[]
}

/** A month as the home screen shows it. */
export function HeatmapSquare({
  size,
  bgImage = '',
  bgColors = getDefaultWidgetBgColors(),
  ...shown
}: Props) {
  const styles = useStyles()
  const t = useText()
  const [broken, setBroken] = useState('')
  const { grid, firstDay, theme, title, spoken } = useHeatmapMonth(shown)
  const layout = getSquareLayout(size, grid.weeks.length)
  const lineOf = (fontSize: number, lineHeight: number) => ({ fontSize, lineHeight })
  return (
    <View
      style={[styles.square, { width: size, height: size, padding: layout.padding }]}
      pointerEvents="none"
      accessible
      role="img"
      accessibilityLabel={spoken}
    >
      <Gradient colors={bgColors} towards="bottom" style={StyleSheet.absoluteFill} />
      {bgImage !== '' && bgImage !== broken && (
        <>
          <Image
            source={{ uri: bgImage }}
            style={[StyleSheet.absoluteFill, styles.picture]}
            onError={() => setBroken(bgImage)}
          />
          <View style={[StyleSheet.absoluteFill, styles.veil]} />
        </>
      )}
      <View>
        <View style={[styles.header, { marginBottom: layout.headerGap }]}>
          <Text style={[styles.title, lineOf(layout.titleSize, layout.headerHeight)]}>{title}</Text>
          <Text style={[styles.days, lineOf(layout.daysSize, layout.headerHeight)]}>
            {t('statistic_heatmap_days', { count: grid.activeDays })}
          </Text>
        </View>
        <HeatmapTiles
          grid={grid}
          layout={layout}
          colors={resolveHeatmapColors(theme)}
          todayColor="#FFFFFF"
          weekdays={getWidgetOrderedWeekdays(firstDay, t)}
          weekdayStyle={[styles.weekday, lineOf(layout.weekdaySize, layout.weekdayHeight)]}
          gap={layout.weekdayGap}
        />
      </View>
    </View>
  )
}

const useStyles = createStyles(({ fonts }) => ({
  square: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    overflow: 'hidden',
    backgroundColor: 'rgb(16, 32, 48)',
  },
  picture: { backgroundColor: 'transparent' },
  // As on the home screen.
  veil: { backgroundColor: 'rgba(0, 0, 0, 0.45)' },
  header: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline' },
  title: { ...fonts.faceBold, color: '#FFFFFF' },
  days: { color: 'rgba(255, 255, 255, 0.78)' },
  weekday: { color: 'rgba(255, 255, 255, 0.65)' },
}))
