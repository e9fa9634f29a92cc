import { type ReactNode, useEffect, useEffectEvent } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import Animated, { useAnimatedStyle } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { onKeyboard } from '@/platform/keyboard'
import { useKeyboardHeight } from './useKeyboardHeight'

interface KeyboardTrackingViewProps {
  /** The children never lie behind the keyboard, so `height`, what is still covered, is 0. */
  onKeyBoardChange?: (change: { show: boolean; height: number }) => void
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

/**
 * Keeps its children just above the keyboard, and above the safe area while there is none. It
 * stands at the lower end of a page, whose other parts shrink with it.
 */
export function KeyboardTrackingView({
  onKeyBoardChange,
  style,
  children,
}: KeyboardTrackingViewProps) {
  const { bottom } = useSafeAreaInsets()
  const keyboard = useKeyboardHeight()
  const room = useAnimatedStyle(() => ({ paddingBottom: Math.max(bottom, keyboard.get()) }))

  const report = useEffectEvent((show: boolean) => onKeyBoardChange?.({ show, height: 0 }))
  useEffect(() => onKeyboard((show) => report(show)), [])

  return <Animated.View style={[style, room]}>{children}</Animated.View>
}
