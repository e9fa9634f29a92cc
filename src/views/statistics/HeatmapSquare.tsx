import { StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Gradient } from '@/kit/Gradient'
import { Image } from '@/kit/Image'
import { Text } from '@/kit/Text'
import { useFailure } from '@/kit/useFailure'
import { createStyles } from '@/theme/styles'
import { HeatmapTiles } from './HeatmapTiles'
import { resolveHeatmapColors } from './heatmap-colors'
import { getSquareLayout } from './heatmap-layout'
import { getWidgetOrderedWeekdays } from './months'
import { type HeatmapMonth, useHeatmapMonth } from './useHeatmapMonth'
import { getWidgetBackgroundLook, type WidgetBackgroundLook } from './widget-look'

interface Props extends HeatmapMonth {
  size: number
  /** The default one without it. */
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
  const { widgetBgImage, widgetBgColors, isLightBg, primaryTextColor, secondaryTextColor } =
    background
  const [broken, onError] = useFailure(widgetBgImage)
  const { grid, firstDay, theme, title, spoken } = useHeatmapMonth(shown)
  const layout = getSquareLayout(size, grid.weeks.length)
  const line = (color: string, fontSize: number, lineHeight: number) => ({
    color,
    fontSize,
    lineHeight,
  })
  return (
    <View
      style={[styles.square, { width: size, height: size, padding: layout.padding }]}
      pointerEvents="none"
      accessible
      role="img"
      accessibilityLabel={spoken}
    >
      <Gradient colors={widgetBgColors} towards="bottom" style={StyleSheet.absoluteFill} />
      {widgetBgImage !== '' && !broken && (
        <>
          <Image
            source={{ uri: widgetBgImage }}
            style={[StyleSheet.absoluteFill, styles.picture]}
            onError={onError}
          />
          <View style={[StyleSheet.absoluteFill, styles.veil]} />
        </>
      )}
      <View>
        <View style={[styles.header, { marginBottom: layout.headerGap }]}>
          <Text
            style={[styles.title, line(primaryTextColor, layout.titleSize, layout.headerHeight)]}
          >
            {title}
          </Text>
          <Text style={line(secondaryTextColor, layout.daysSize, layout.headerHeight)}>
            {t('statistic_heatmap_days', { count: grid.activeDays })}
          </Text>
        </View>
        <HeatmapTiles
          grid={grid}
          layout={layout}
          colors={resolveHeatmapColors(theme, isLightBg)}
          todayColor={primaryTextColor}
          weekdays={getWidgetOrderedWeekdays(firstDay, t)}
          weekdayStyle={line(secondaryTextColor, layout.weekdaySize, layout.weekdayHeight)}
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
  title: fonts.faceBold,
}))
