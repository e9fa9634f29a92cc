import { type StyleProp, type TextStyle, View } from 'react-native'
import { Path, Svg } from 'react-native-svg'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import { FilledShapes } from './FilledShapes'
import type { HeatmapGrid } from './heatmap'
import type { HeatmapColors } from './heatmap-colors'
import { drawHeatmap, type HeatmapLayout } from './heatmap-layout'

interface Props {
  grid: HeatmapGrid
  layout: HeatmapLayout
  colors: HeatmapColors
  todayColor: string
  /** In the order of the columns. */
  weekdays: readonly string[]
  weekdayStyle: StyleProp<TextStyle>
  /** Below the weekdays. */
  gap: number
}

/** The days of a month under the names of their weekdays. */
export function HeatmapTiles({
  grid,
  layout,
  colors,
  todayColor,
  weekdays,
  weekdayStyle,
  gap,
}: Props) {
  const styles = useStyles()
  const { width, height, fills, gradientEnd, future, today } = drawHeatmap(grid, layout, colors)
  return (
    <View style={{ width, gap }}>
      <View style={[styles.weekdays, { gap: layout.columnGap }]}>
        {weekdays.map((weekday, column) => (
          <Text
            key={column}
            style={[weekdayStyle, styles.weekday, { width: layout.tileWidth }]}
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.7}
          >
            {weekday}
          </Text>
        ))}
      </View>
      <Svg width={width} height={height} aria-hidden>
        <FilledShapes fills={fills} gradientEnd={gradientEnd} />
        <Path
          d={future}
          fill="none"
          stroke={colors.emptyFutureBorder}
          strokeWidth={layout.futureLine}
        />
        <Path d={today} fill="none" stroke={todayColor} strokeWidth={layout.todayLine} />
      </Svg>
    </View>
  )
}

const useStyles = createStyles(() => ({
  weekdays: { flexDirection: 'row' },
  weekday: { textAlign: 'center' },
}))
