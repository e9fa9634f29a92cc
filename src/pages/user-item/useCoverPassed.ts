import { useRef } from 'react'
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native'

/** Tells when a page is scrolled past its cover, which ends at `end`, and when back to it. */
export function useCoverPassed(end: number, onChange: (passed: boolean) => void) {
  const passed = useRef(false)
  return {
    scrollEventThrottle: 16,
    onScroll: ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
      const next = nativeEvent.contentOffset.y > end
      if (next === passed.current) return
      passed.current = next
      onChange(next)
    },
  }
}
