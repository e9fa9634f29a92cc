/*
 * Draws a two-way switch whose thumb slides between two words. The value belongs to the parent: a
 * press merely reports the opposite value, and the thumb moves once the new value comes back as a
 * prop. A single shared number, 0 for the left and 1 for the right, drives the slide and the
 * fading of all four word layers, so they can't drift apart. Both words are drawn twice, dimmed on
 * the track and plain on the thumb.
 */
import { useEffect } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import Animated, {
  Easing,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated'
import { Press, type PressProps } from '@/kit/Press'
import { Text } from '@/kit/Text'
import type { Fonts } from '@/theme/fonts'
import { scale } from '@/theme/scale'
import { createStyles } from '@/theme/styles'

const MARGIN = 2
const HEIGHT = scale(41)
const MOVE = { duration: 220, easing: Easing.bezier(0.77, 0, 0.175, 1) }

/** For who measures the labels. */
export const SWITCH_TEXT = (fonts: Fonts) => ({
  ...fonts.subtitle,
  fontWeight: '600' as const,
  textAlign: 'center' as const,
})

/**
 * The press handler is left out because the switch sets its own.
 */
interface Props extends Omit<PressProps, 'children' | 'onPress'> {
  value: boolean
  /** Told the other value; the switch itself stays until it gets it. */
  onValueChange?: (value: boolean) => void
  /** On the left. */
  falseText: string
  trueText: string
  /** Of one half. */
  itemWidth?: number
  thumbStyle?: StyleProp<ViewStyle>
}

/** Two words side by side, of which the thumb lies on one. */
export function SegmentSwitch({
  value,
  onValueChange,
  falseText,
  trueText,
  itemWidth = scale(48),
  thumbStyle,
  disabled,
  ...props
}: Props) {
  const styles = useStyles()
  // Starts at the current value, so the thumb is in place on the first render instead of sliding
  // there.
  const place = useSharedValue(value ? 1 : 0)
  useEffect(() => {
    place.set(withTiming(value ? 1 : 0, MOVE))
  }, [value, place])
  // With halves 48 wide, a place of 0.5 moves the thumb by 24.
  const thumb = useAnimatedStyle(() => ({ transform: [{ translateX: place.get() * itemWidth }] }))
  // Each word is dimmed on the track until the thumb has come half of its way.
  const inFirstHalf = useAnimatedStyle(() => ({
    opacity: interpolate(place.get(), [0, 0.5, 1], [1, 0, 0]),
  }))
  // The left word's dimmed copy appears as the thumb leaves it: still hidden at 0.5, half visible
  // at 0.75.
  const inSecondHalf = useAnimatedStyle(() => ({
    opacity: interpolate(place.get(), [0, 0.5, 1], [0, 0, 1]),
  }))
  // The word being left stays full up to the middle and then fades, to 0.5 at 0.75.
  const falseOnThumb = useAnimatedStyle(() => ({
    opacity: interpolate(place.get(), [0, 0.5, 1], [1, 1, 0]),
  }))
  // The mirror of the one above: half visible at 0.25 and full from the middle on.
  const trueOnThumb = useAnimatedStyle(() => ({
    opacity: interpolate(place.get(), [0, 0.5, 1], [0, 1, 1]),
  }))
  const half = { width: itemWidth }
  // The order of the props matters: a caller may replace the label or hitSlop, but disabled and
  // onPress come after the spread and always hold. Without onValueChange the switch is disabled.
  // At a height of 41 the hitSlop adds 1.5 on both sides, making 44.
  return (
    <Press
      accessibilityRole="switch"
      aria-checked={value}
      accessibilityLabel={trueText}
      hitSlop={(44 - HEIGHT) / 2}
      {...props}
      disabled={disabled || !onValueChange}
      onPress={() => onValueChange?.(!value)}
    >
      <View style={[styles.track, { width: 2 * itemWidth + 2 * MARGIN }]}>
        <Animated.View style={[styles.place, styles.left, half, inSecondHalf]}>
          <Text style={[styles.text, styles.dimmed]} numberOfLines={1}>
            {falseText}
          </Text>
        </Animated.View>
        <Animated.View style={[styles.place, { left: MARGIN + itemWidth }, half, inFirstHalf]}>
          <Text style={[styles.text, styles.dimmed]} numberOfLines={1}>
            {trueText}
          </Text>
        </Animated.View>
        <Animated.View style={[styles.place, styles.left, styles.thumb, half, thumb, thumbStyle]}>
          <Animated.View style={[styles.label, falseOnThumb]}>
            <Text style={styles.text} numberOfLines={1}>
              {falseText}
            </Text>
          </Animated.View>
          <Animated.View style={[styles.label, trueOnThumb]}>
            <Text style={styles.text} numberOfLines={1}>
              {trueText}
            </Text>
          </Animated.View>
        </Animated.View>
      </View>
    </Press>
  )
}

/**
 * The thumb's radius is the track's less the margin, so the two curves run parallel. The labels
 * are absolute so that both words lie over each other on the thumb.
 */
const useStyles = createStyles(({ colors, dark, fonts }) => ({
  track: {
    height: HEIGHT,
    borderRadius: HEIGHT / 2,
    backgroundColor: dark ? 'rgba(255,255,255,0.10)' : 'rgba(0,0,0,0.04)',
  },
  place: { position: 'absolute', top: MARGIN, bottom: MARGIN, justifyContent: 'center' },
  left: { left: MARGIN },
  thumb: {
    borderRadius: HEIGHT / 2 - MARGIN,
    backgroundColor: dark ? '#3A3A3C' : '#FFFFFF',
    boxShadow: '0 1px 3px rgba(0,0,0,0.12)',
  },
  label: { position: 'absolute', left: 0, right: 0 },
  text: SWITCH_TEXT(fonts),
  dimmed: { color: colors.quietText },
}))
