import { useEffect } from 'react'
import Animated, {
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated'
import { createStyles, useTheme } from '@/theme/styles'
import { Press } from './Press'

const ON_COLOR = '#3F618F'
const TRACK = { width: 48, height: 28 }
const MARGIN = 2
const TRAVEL = TRACK.width - TRACK.height

interface SwitchProps {
  value: boolean
  onValueChange?: (value: boolean) => void
  onColor?: string
  offColor?: string
  disabled?: boolean
  accessibilityLabel?: string
  testID?: string
}

export function Switch({
  value,
  onValueChange,
  onColor = ON_COLOR,
  offColor,
  disabled,
  testID = 'switch',
  ...props
}: SwitchProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const off = offColor ?? colors.subText
  const place = useSharedValue(value ? 1 : 0)
  useEffect(() => {
    place.set(withTiming(value ? 1 : 0, { duration: 160 }))
  }, [value, place])
  const track = useAnimatedStyle(() => ({
    backgroundColor: interpolateColor(place.get(), [0, 1], [off, onColor]),
  }))
  const knob = useAnimatedStyle(() => ({ transform: [{ translateX: place.get() * TRAVEL }] }))

  return (
    <Press
      {...props}
      style={styles.target}
      onPress={() => onValueChange?.(!value)}
      disabled={disabled}
      accessibilityRole="switch"
      aria-checked={value}
      testID={testID}
    >
      <Animated.View style={[styles.track, track]}>
        <Animated.View style={[styles.knob, knob]} />
      </Animated.View>
    </Press>
  )
}

const useStyles = createStyles(() => ({
  target: { height: 44, justifyContent: 'center' },
  track: {
    width: TRACK.width,
    height: TRACK.height,
    borderRadius: TRACK.height / 2,
    padding: MARGIN,
  },
  knob: {
    width: TRACK.height - 2 * MARGIN,
    height: TRACK.height - 2 * MARGIN,
    borderRadius: TRACK.height / 2,
    backgroundColor: '#fff',
    boxShadow: '0 1px 3px rgba(0,0,0,0.25)',
  },
}))
