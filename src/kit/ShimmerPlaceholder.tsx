import { type ReactNode, useEffect } from 'react'
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withTiming,
} from 'react-native-reanimated'
import { Gradient } from './Gradient'

interface Props {
  width?: number
  height?: number
  /** The first fills the box; all of them make up the light that sweeps over it. */
  shimmerColors?: readonly string[]
  /** The colours' places in a gradient three times as wide as the light. */
  location?: readonly number[]
  /** Of one sweep and of the wait before it, in milliseconds. */
  duration?: number
  delay?: number
  isReversed?: boolean
  /** The light's share of the width. */
  shimmerWidthPercent?: number
  stopAutoRun?: boolean
  /** Shows the children in the place of the placeholder. */
  visible?: boolean
  style?: StyleProp<ViewStyle>
  /** Only of the placeholder. */
  shimmerStyle?: StyleProp<ViewStyle>
  /** Only of the children once they show. */
  contentStyle?: StyleProp<ViewStyle>
  children?: ReactNode
}

const GREYS = ['#ebebeb', '#c5c5c5', '#ebebeb']
const PLACES = [0.3, 0.5, 0.7]

/** A bar in the place of something that still loads, with a light that sweeps over it. */
export function ShimmerPlaceholder({
  width = 200,
  height = 15,
  shimmerColors = GREYS,
  location = PLACES,
  duration = 1000,
  delay = 0,
  isReversed = false,
  shimmerWidthPercent = 1,
  stopAutoRun = false,
  visible = false,
  style,
  shimmerStyle,
  contentStyle,
  children,
}: Props) {
  const runs = !visible && !stopAutoRun
  /** From -1, left of the box, to 1, right of it. */
  const place = useSharedValue(-1)
  useEffect(() => {
    if (!runs) return
    place.set(-1)
    const sweep = withTiming(1, { duration, easing: Easing.inOut(Easing.ease) })
    place.set(withRepeat(withDelay(delay, sweep), -1))
    return () => cancelAnimation(place)
  }, [runs, duration, delay, place])
  const light = useAnimatedStyle(() => ({
    transform: [{ translateX: (isReversed ? -1 : 1) * place.get() * width }],
  }))

  if (visible) {
    return (
      <View style={style}>
        <View style={contentStyle}>{children}</View>
      </View>
    )
  }
  return (
    <View
      style={[
        style,
        { width, height, overflow: 'hidden', backgroundColor: shimmerColors[0] },
        shimmerStyle,
      ]}
      aria-hidden
    >
      <Animated.View style={[StyleSheet.absoluteFill, light]}>
        <Gradient
          colors={shimmerColors}
          locations={location.map((part) => Math.min(1, Math.max(0, 3 * part - 1)))}
          style={{ width: width * shimmerWidthPercent, height: '100%' }}
        />
      </Animated.View>
      <View style={HIDDEN}>{children}</View>
    </View>
  )
}

const HIDDEN = { width: 0, height: 0, opacity: 0 }
