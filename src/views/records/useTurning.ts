import type { FlashListRef } from '@shopify/flash-list'
import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from 'react'

/**
 * Turned, a list has other columns or longer rows, and its entries lie elsewhere: this brings back the
 * one that was at the top. To be told of every scroll.
 */
export function useTurning<T>(
  list: RefObject<FlashListRef<T> | null>,
  /** The number of columns, or the width of the rows. */
  room: number,
  /** The number of the entry with which each row begins; left out where every entry is a row. */
  firstOf?: readonly number[],
): (offset: number) => void {
  const place = useRef({ entry: 0, offset: 0 })
  /** The list scrolls by itself on the way there. */
  const returns = useRef(0)

  const bringBack = useEffectEvent(async () => {
    const { entry } = place.current
    if (entry === 0) return
    const index = firstOf ? firstOf.findLastIndex((first) => first <= entry) : entry
    returns.current += 1
    await list.current?.scrollToIndex({ index, animated: false })
    returns.current -= 1
    place.current = { entry, offset: list.current?.getAbsoluteLastScrollOffset() ?? 0 }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another room moves the entries
  useLayoutEffect(() => {
    bringBack()
  }, [room])

  return (offset) => {
    // Where it was brought back to, another one may be the first of its row.
    if (returns.current > 0 || Math.abs(offset - place.current.offset) < 1) return
    const index = list.current?.getFirstVisibleIndex() ?? 0
    place.current = { entry: firstOf?.[index] ?? index, offset }
  }
}
