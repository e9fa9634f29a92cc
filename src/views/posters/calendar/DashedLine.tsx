import type { StyleProp, ViewStyle } from 'react-native'
import { Line, Svg } from 'react-native-svg'

interface DashedLineProps {
  color: string
  /** In points. */
  thickness: number
  style?: StyleProp<ViewStyle>
}

/** As wide as its place. iPhones draw no dashed border along one side alone. */
export function DashedLine({ color, thickness, style }: DashedLineProps) {
  return (
    <Svg width="100%" height={thickness} style={style} aria-hidden>
      <Line
        x1="0"
        x2="100%"
        y1={thickness / 2}
        y2={thickness / 2}
        stroke={color}
        strokeWidth={thickness}
        strokeDasharray={[thickness * 3, thickness * 2]}
      />
    </Svg>
  )
}
