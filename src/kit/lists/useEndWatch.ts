import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import type {
  GestureResponderEvent,
  LayoutChangeEvent,
  NativeScrollEvent,
  NativeSyntheticEvent,
} from 'react-native'
import { onDomEvent } from '@/platform/dom-events'
import { isNearEnd } from './refresh'

/** A finger that moves less than this taps. */
const SLOP = 10
const DOWNWARD_KEYS = ['ArrowDown', 'PageDown', 'End']

interface Scroller {
  getScrollableNode(): unknown
}

/**
 * Reports when the user has come near the end of a list. A list that is too short to scroll counts
 * as scrolled once somebody tries to. Hand the answer to the list as props.
 */
export function useEndWatch(list: RefObject<Scroller | null>, rows: number, reportEnd: () => void) {
  const place = useRef({ offset: 0, visible: 0, content: 0 })
  const touchedAt = useRef(0)
  const scrolled = useRef(false)
  /** How many rows there were when the end was last reported. */
  const reportedRows = useRef(0)

  const look = () => {
    const { offset, visible, content } = place.current
    if (!scrolled.current || rows === 0 || !isNearEnd(offset, visible, content)) return
    reportedRows.current = rows
    reportEnd()
  }

  const tryToScroll = () => {
    scrolled.current = true
    look()
  }

  const tryFromOutside = useEffectEvent(tryToScroll)
  useEffect(() => {
    const view = list.current?.getScrollableNode()
    const stops = [
      onDomEvent(view, 'wheel', ({ deltaY }) => {
        if (deltaY > 0) tryFromOutside()
      }),
      onDomEvent(view, 'keydown', ({ key }) => {
        if (DOWNWARD_KEYS.includes(key)) tryFromOutside()
      }),
    ]
    return () => {
      for (const stop of stops) stop()
    }
  }, [list])

  return {
    onScroll({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) {
      const { contentOffset, layoutMeasurement, contentSize } = nativeEvent
      place.current = {
        offset: contentOffset.y,
        visible: layoutMeasurement.height,
        content: contentSize.height,
      }
      tryToScroll()
    },
    onLayout({ nativeEvent }: LayoutChangeEvent) {
      place.current.visible = nativeEvent.layout.height
    },
    onContentSizeChange(_width: number, height: number) {
      place.current.content = height
      // A page that did not fill the screen asks for the next one, an empty or failed one does not.
      if (rows > reportedRows.current) look()
    },
    onTouchStart({ nativeEvent }: GestureResponderEvent) {
      touchedAt.current = nativeEvent.touches[0]?.pageY ?? 0
    },
    onTouchMove({ nativeEvent }: GestureResponderEvent) {
      const at = nativeEvent.touches[0]?.pageY ?? touchedAt.current
      if (touchedAt.current - at > SLOP) tryToScroll()
    },
  }
}
