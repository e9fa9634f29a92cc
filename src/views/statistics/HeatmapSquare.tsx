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
import { getWidgetBackgroundLook, type WidgetBackgroundLook } from './widget-look'

interface Props extends HeatmapMonth {
  size: number
  background?: WidgetBackgroundLook
}

/** A month as the home screen shows it. */
export function HeatmapSquare({
  size,
  background = getWidgetBackgroundLook(undefined),
  ...shown
}: Props) {
  const styles = useStyles()
  const t = useText()
  const [broken, setBroken] = useState('')
  const { widgetBgImage: picture, isLightBg, primaryTextColor, secondaryTextColor } = background
  const onLight = isLightBg && { color: secondaryTextColor }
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
      <Gradient
        colors={background.widgetBgColors}
        towards="bottom"
        style={StyleSheet.absoluteFill}
      />
      {picture !== '' && picture !== broken && (
        <>
          <Image
            source={{ uri: picture }}
            style={[StyleSheet.absoluteFill, styles.picture]}
            onError={() => setBroken(picture)}
          />
          <View style={[StyleSheet.absoluteFill, styles.veil]} />
        </>
      )}
      <View>
        <View style={[styles.header, { marginBottom: layout.headerGap }]}>
          <Text
            style={[
              styles.title,
              { color: primaryTextColor },
              lineOf(layout.titleSize, layout.headerHeight),
            ]}
          >
            {title}
          </Text>
          <Text style={[styles.days, onLight, lineOf(layout.daysSize, layout.headerHeight)]}>
            {t('statistic_heatmap_days', { count: grid.activeDays })}
          </Text>
        </View>
        <HeatmapTiles
          grid={grid}
          layout={layout}
          colors={resolveHeatmapColors(theme, isLightBg)}
          todayColor={primaryTextColor}
          weekdays={getWidgetOrderedWeekdays(firstDay, t)}
          weekdayStyle={[styles.weekday, onLight, lineOf(layout.weekdaySize, layout.weekdayHeight)]}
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
  },
  picture: { backgroundColor: 'transparent' },
  veil: { backgroundColor: 'rgba(0, 0, 0, 0.2)' },
  header: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'baseline' },
  title: { ...fonts.faceBold },
  days: { color: 'rgba(255, 255, 255, 0.78)' },
  weekday: { color: 'rgba(255, 255, 255, 0.65)' },
}))
