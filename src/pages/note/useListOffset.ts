import type { FlashListRef } from '@shopify/flash-list'
import { type RefObject, useLayoutEffect } from 'react'
import type { ScrollView } from 'react-native'
import { type SharedValue, useAnimatedRef, useScrollOffset } from 'react-native-reanimated'

/** How far a list is scrolled, for styles that follow without work on the script thread. */
export function useListOffset<T>(list: RefObject<FlashListRef<T> | null>): SharedValue<number> {
  const scroller = useAnimatedRef<ScrollView>()
  // Before the effect that listens to it.
  useLayoutEffect(() => {
    scroller(list.current?.getNativeScrollRef() ?? null)
  }, [list, scroller])
  return useScrollOffset(scroller)
}
