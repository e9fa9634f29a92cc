import type { FlashListRef } from '@shopify/flash-list'
import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from 'react'

/**
 * Turned, a wall has another number of columns and its tickets hang elsewhere: this brings back the
 * one that was at the top. To be told of every scroll.
 */
export function useTurning<T>(
  list: RefObject<FlashListRef<T> | null>,
  columnCount: number,
): (offset: number) => void {
  const place = useRef({ index: 0, offset: 0 })

  const bringBack = useEffectEvent(async () => {
    const { index } = place.current
    if (index === 0) return
    await list.current?.scrollToIndex({ index, animated: false })
    place.current = { index, offset: list.current?.getAbsoluteLastScrollOffset() ?? 0 }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: only other columns move the tickets
  useLayoutEffect(() => {
    bringBack()
  }, [columnCount])

  return (offset) => {
    // Where it was brought back to, another one may be the first of its row.
    if (Math.abs(offset - place.current.offset) < 1) return
    place.current = { index: list.current?.getFirstVisibleIndex() ?? 0, offset }
  }
}
