import { type RefObject, useEffect, useEffectEvent, useState } from 'react'
import { onDomEvent } from '@/platform/dom-events'
import { clamp } from '@/utils/numbers'

/** What the indicator comes down by before letting go refreshes, in points, and at most. */
export const FAR_ENOUGH = 60
const FURTHEST = 84

/** A pause after which the next turn of the mouse wheel is a new one. */
const WHEEL_PAUSE_MS = 150
const SHOWN_MS = 2500

/** True when nothing between the touched element and the frame is scrolled down. */
function isAtTop(target: EventTarget | null, frame: Element): boolean {
  let element = target instanceof Element ? target : null
  while (element && element !== frame) {
    if (element.scrollTop > 0) return false
    element = element.parentElement
  }
  return true
}

/** Watches in a browser how a list within a frame is pulled down. */
export function usePull(frame: RefObject<HTMLElement | null>, refresh: () => void) {
  /** How far a finger has drawn the indicator down; null without a finger. */
  const [pull, setPull] = useState<number | null>(null)
  /** A mouse wheel was turned up at the top. */
  const [calledOut, setCalledOut] = useState(false)

  const refreshNow = useEffectEvent(refresh)
  useEffect(() => {
    const view = frame.current
    if (!view) return
    let start: Touch | null = null
    let drawn = 0
    let wheelTurnedAt = 0
    let hiding: ReturnType<typeof setTimeout> | undefined

    const end = () => {
      start = null
      drawn = 0
      setPull(null)
    }
    const stops = [
      onDomEvent(view, 'touchstart', ({ touches, target }) => {
        end()
        if (touches.length === 1 && isAtTop(target, view)) start = touches[0] ?? null
      }),
      onDomEvent(view, 'touchmove', (event) => {
        const finger = event.touches[0]
        if (!start || !finger) return
        const down = finger.clientY - start.clientY
        // Upwards it scrolls, and to the side it may turn a page.
        if (drawn === 0 && down <= Math.abs(finger.clientX - start.clientX)) {
          end()
          return
        }
        if (event.cancelable) event.preventDefault()
        // Half as fast as the finger.
        drawn = clamp(down / 2, 1, FURTHEST)
        setPull(drawn)
      }),
      onDomEvent(view, 'touchend', () => {
        if (drawn >= FAR_ENOUGH) refreshNow()
        end()
      }),
      onDomEvent(view, 'touchcancel', end),
      onDomEvent(view, 'wheel', ({ deltaY, target, timeStamp }) => {
        const newTurn = timeStamp - wheelTurnedAt > WHEEL_PAUSE_MS
        wheelTurnedAt = timeStamp
        if (deltaY > 0) setCalledOut(false)
        if (deltaY >= 0 || !newTurn || !isAtTop(target, view)) return
        clearTimeout(hiding)
        hiding = setTimeout(() => setCalledOut(false), SHOWN_MS)
        setCalledOut(true)
      }),
    ]
    return () => {
      clearTimeout(hiding)
      for (const stop of stops) stop()
    }
  }, [frame])

  return { pull, calledOut }
}
