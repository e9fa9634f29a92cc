import { View } from 'react-native'
import { Svg } from 'react-native-svg'
import { type Dot, type DotMetrics, groupDots } from './dot-grid'
import { FilledShapes } from './FilledShapes'

interface DotSurfaceProps extends Pick<DotMetrics, 'svgWidth' | 'svgHeight'> {
  dots: readonly Dot[]
}

/** Dots in their places, without words. */
export function DotSurface({ dots, svgWidth, svgHeight }: DotSurfaceProps) {
  return (
    // In a browser a bare picture would lie under every view that covers its parent.
    <View>
      <Svg width={svgWidth} height={svgHeight} aria-hidden>
        <FilledShapes fills={groupDots(dots)} gradientEnd={LOWER_RIGHT} />
      </Svg>
    </View>
  )
}

const LOWER_RIGHT = { x: 1, y: 1 }
