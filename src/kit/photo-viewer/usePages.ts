import { useState } from 'react'
import { useSharedValue, withTiming } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'
import { beyondEnds, closesPreview, restingPage } from '@/kit/zoom/zoom'
import { clamp } from '@/utils/numbers'

const MOVE = { duration: 240 }

interface PagesOptions {
  count: number
  initIndex: number
  /** The width of a page. */
  width: number
  close: () => void
}

export type Pages = ReturnType<typeof usePages>

/** A strip of pages that a finger turns, and draws down to close it. */
export function usePages({ count, initIndex, width, close }: PagesOptions) {
  /** Which page is on screen, or on its way there. */
  const [index, setIndex] = useState(() => clamp(initIndex, 0, count - 1))
  /** What is in the middle of the window, with fractions while the pages move. */
  const page = useSharedValue(index)
  /** Where the finger took the strip, which may still have been moving. */
  const start = useSharedValue(index)
  /** How far the page is drawn down, in points. */
  const drawn = useSharedValue(0)

  const turnBy = (pages: number) => {
    const next = clamp(index + pages, 0, count - 1)
    if (next === index) return
    page.set(withTiming(next, MOVE))
    setIndex(next)
  }

  const hold = () => {
    'worklet'
    start.set(page.get())
  }
  const follow = (across: number) => {
    'worklet'
    page.set(beyondEnds(start.get() - across / width, count))
  }
  /** Turns the page, or lets it spring back; without success it always does. */
  const letGo = (speed: number, success: boolean) => {
    'worklet'
    const rest = success ? restingPage(index, page.get() - start.get(), speed, count) : index
    page.set(withTiming(rest, MOVE))
    if (rest !== index) scheduleOnRN(setIndex, rest)
  }

  const draw = (down: number) => {
    'worklet'
    drawn.set(down)
  }
  const letFall = (speed: number, success: boolean) => {
    'worklet'
    if (success && closesPreview(drawn.get(), speed)) scheduleOnRN(close)
    else drawn.set(withTiming(0, MOVE))
  }

  return { index, page, drawn, turnBy, hold, follow, letGo, draw, letFall }
}
