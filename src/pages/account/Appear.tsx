import { type ReactNode, useEffect } from 'react'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'

/** Fades in what comes into the place of something else; a field in it can have the focus at once. */
export function Appear({ children }: { children: ReactNode }) {
  const shown = useSharedValue(0)
  useEffect(() => {
    shown.set(withTiming(1, { duration: 200 }))
  }, [shown])
  const style = useAnimatedStyle(() => ({ opacity: shown.get() }))
  return <Animated.View style={style}>{children}</Animated.View>
}
