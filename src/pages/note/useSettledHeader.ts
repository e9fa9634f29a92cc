import type { FlashListRef } from '@shopify/flash-list'
import { type RefObject, useRef } from 'react'
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native'

const REST_MS = 120

/**
 * A header that closes while a list is scrolled never stays half open. Browsers do not say when a drag
 * or its momentum ends, so the place counts at which the list comes to rest. Hand the answer to the
 * list as props.
 */
export function useSettledHeader<T>(list: RefObject<FlashListRef<T> | null>, height: number) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const touch = useRef({ on: false, dragged: false })
  const place = useRef({ y: 0, most: 0, upwards: false })

  const settle = () => {
    const { y, most, upwards } = place.current
    const { dragged } = touch.current
    touch.current.dragged = false
    // A page that is hardly longer than the screen must let its last lines be read.
    if (y <= 0 || y >= height || most < height) return
    // Wheels and keys move by small steps, which must lead on.
    const offset = dragged || upwards ? 0 : height
    list.current?.scrollToOffset({ offset, animated: true })
  }
  const wait = () => {
    clearTimeout(timer.current)
    if (!touch.current.on) timer.current = setTimeout(settle, REST_MS)
  }
  const release = () => {
    touch.current.on = false
    wait()
  }
  return {
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      const { contentOffset, contentSize, layoutMeasurement } = nativeEvent
      const { y } = contentOffset
      const { y: last, upwards } = place.current
      const most = contentSize.height - layoutMeasurement.height
      // Browsers report the end of a move as a move of nothing.
      place.current = { y, most, upwards: y === last ? upwards : y < last }
      wait()
    },
    onTouchStart() {
      touch.current = { on: true, dragged: true }
    },
    onTouchEnd: release,
    onTouchCancel: release,
  }
}
