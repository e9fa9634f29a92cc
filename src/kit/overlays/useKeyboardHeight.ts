import { useEffect } from 'react'
import { type SharedValue, useSharedValue, withTiming } from 'react-native-reanimated'
import { onKeyboardMove } from '@/platform/keyboard'

/** How much of the window the keyboard covers, moving with it. */
export function useKeyboardHeight(): SharedValue<number> {
  const covered = useSharedValue(0)
  useEffect(
    () =>
      onKeyboardMove(({ show, height, duration }) =>
        covered.set(withTiming(show ? height : 0, { duration })),
      ),
    [covered],
  )
  return covered
}
