import { useId } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { Defs, LinearGradient, Rect, Stop, Svg } from 'react-native-svg'

interface Props {
  /** Spread evenly from the left to the right. */
  colors: readonly string[]
  /** The colours' places from 0 to 1, in place of the even spread. */
  locations?: readonly number[]
  /** The side at which it ends; "diagonal" leads to the corner at the bottom right. */
  towards?: 'right' | 'bottom' | 'diagonal'
  /** Begins clear. */
  fadeIn?: boolean
  /** The colours' opacities from 0 to 1; phones leave out those that the colours themselves name. */
  opacities?: readonly number[]
  style?: StyleProp<ViewStyle>
}

/** A box filled with a colour gradient. */
export function Gradient({
  colors,
  locations,
  towards = 'right',
  fadeIn = false,
  opacities = fadeIn ? [0] : [],
  style,
}: Props) {
  const id = useId()
  return (
    <View style={[{ overflow: 'hidden' }, style]} pointerEvents="none">
      <Svg width="100%" height="100%" viewBox="0 0 1 1" preserveAspectRatio="none" aria-hidden>
        <Defs>
          <LinearGradient
            id={id}
            x1={0}
            y1={0}
            x2={towards === 'bottom' ? 0 : 1}
            y2={towards === 'right' ? 0 : 1}
          >
            {colors.map((color, index) => (
              <Stop
                key={index}
                offset={locations?.[index] ?? index / Math.max(1, colors.length - 1)}
                stopColor={color}
                stopOpacity={opacities[index] ?? 1}
              />
            ))}
          </LinearGradient>
        </Defs>
        <Rect width={1} height={1} fill={`url(#${id})`} />
      </Svg>
    </View>
  )
}
