import { useId } from 'react'
import { type StyleProp, type TextStyle, View } from 'react-native'
import { Defs, LinearGradient, Path, Stop, Svg } from 'react-native-svg'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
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
  const id = useId()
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
        <Defs>
          {fills.map(
            (fill, look) =>
              fill.colors.length > 1 && (
                <LinearGradient
                  key={look}
                  id={`${id}-${look}`}
                  x1={0}
                  y1={0}
                  x2={gradientEnd.x}
                  y2={gradientEnd.y}
                >
                  {fill.colors.map((color, i) => (
                    <Stop key={i} offset={i / (fill.colors.length - 1)} stopColor={color} />
                  ))}
                </LinearGradient>
              ),
          )}
        </Defs>
        {fills.map((fill, look) =>
          fill.paths.map((path) => (
            <Path
              key={path}
              d={path}
              fill={fill.colors.length > 1 ? `url(#${id}-${look})` : fill.colors[0]}
            />
          )),
        )}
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
