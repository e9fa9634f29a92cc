import { useId } from 'react'
import { View } from 'react-native'
import { Defs, LinearGradient, Path, Stop, Svg } from 'react-native-svg'
import { type Dot, type DotMetrics, groupDots } from './dot-grid'

interface DotSurfaceProps extends Pick<DotMetrics, 'svgWidth' | 'svgHeight'> {
  dots: readonly Dot[]
}

/** Dots in their places, without words. */
export function DotSurface({ dots, svgWidth, svgHeight }: DotSurfaceProps) {
  const id = useId()
  const groups = groupDots(dots)
  return (
    // In a browser a bare picture would lie under every view that covers its parent.
    <View>
      <Svg width={svgWidth} height={svgHeight} aria-hidden>
        <Defs>
          {groups.map(
            ({ colors }, group) =>
              colors.length > 1 && (
                <LinearGradient key={group} id={`${id}-${group}`} x1={0} y1={0} x2={1} y2={1}>
                  {colors.map((color, index) => (
                    <Stop key={index} offset={index / (colors.length - 1)} stopColor={color} />
                  ))}
                </LinearGradient>
              ),
          )}
        </Defs>
        {groups.map(({ colors, paths }, group) =>
          paths.map((path) => (
            <Path
              key={path}
              d={path}
              fill={colors.length > 1 ? `url(#${id}-${group})` : colors[0]}
            />
          )),
        )}
      </Svg>
    </View>
  )
}
