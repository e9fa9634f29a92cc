/*
 * Lays a row of buttons over the whole of its parent and slides and fades it as `open` changes.
 * The parent owns that state: a press on the free ground or on the close button only calls
 * `onToggle`. The layer itself stays mounted so that it can move both ways, while its buttons
 * exist only when it is open.
 */
import { type ReactNode, useEffect } from 'react'
import { Pressable, StyleSheet } from 'react-native'
import Animated, {
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated'
import { createStyles } from '@/theme/styles'
import { ToolButton } from './ToolButton'

interface Props {
  open: boolean
  onToggle: () => void
  children: ReactNode
  testID: string
}

/** More buttons, which rise over the toolbar. */
export function ToolPanel({ open, onToggle, children, testID }: Props) {
  const styles = useStyles()
  // 1 is hidden and 0 is shown. It starts at 1, so a panel that is mounted open still rises into
  // place.
  const hidden = useSharedValue(1)
  useEffect(() => hidden.set(withTiming(open ? 0 : 1, { duration: 300 })), [open, hidden])
  // The fading is uneven: at 0.4 the panel is only 20 points down, but its opacity is already 0.1.
  const move = useAnimatedStyle(() => ({
    opacity: interpolate(hidden.get(), [0, 0.4, 1], [1, 0.1, 0]),
    transform: [{ translateY: 50 * hidden.get() }],
  }))
  return (
    <Animated.View
      style={[styles.panel, move]}
      pointerEvents={open ? 'auto' : 'none'}
      aria-hidden={!open}
      testID={testID}
    >
      <Pressable style={styles.free} onPress={onToggle} accessible={false} tabIndex={-1} />
      {/* Hidden buttons must not be reached by the keys. */}
      {open && children}
      {open && <ToolButton tool="close" icon="close-circle" size={18} onPress={onToggle} />}
    </Animated.View>
  )
}

const useStyles = createStyles(({ colors, dark }) => ({
  panel: {
    ...StyleSheet.absoluteFill,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: dark ? colors.card : colors.background,
    borderTopWidth: dark ? StyleSheet.hairlineWidth : 0,
    borderTopColor: 'rgba(255,255,255,0.16)',
  },
  free: { ...StyleSheet.absoluteFill },
}))
