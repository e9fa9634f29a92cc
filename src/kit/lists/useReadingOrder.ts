import { type RefObject, useEffect } from 'react'
import { onDomEvent } from '@/platform/dom-events'
import { sortByPlace } from '@/platform/reading-order'
import { debounce } from '@/utils/timing'

/** The list draws other rows until a moment after its last move. */
const REST_MS = 400

/**
 * Lets a browser go through recycled rows from top to bottom, once the list has come to rest; also
 * after its data have changed, when they are given.
 */
export function useReadingOrder(
  list: RefObject<{ getScrollableNode(): unknown } | null>,
  data?: unknown,
): void {
  useEffect(() => {
    const view = list.current?.getScrollableNode()
    return onDomEvent(
      view,
      'scroll',
      debounce(() => sortByPlace(view), REST_MS),
    )
  }, [list])
  useEffect(() => {
    if (data === undefined) return
    const timer = setTimeout(() => sortByPlace(list.current?.getScrollableNode()), REST_MS)
    return () => clearTimeout(timer)
  }, [list, data])
}
