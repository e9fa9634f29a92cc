/*
 * Measures the waiting views on one shared timer and reports a view once it is near the window.
 * The timer starts with the first view and is cleared when a look or a cancellation leaves the map
 * empty.
 */
import { Dimensions, type View } from 'react-native'

const LOOK_EVERY_MS = 200

const waiting = new Map<View, () => void>()
let timer: ReturnType<typeof setInterval> | undefined

function look(): void {
  const window = Dimensions.get('window')
  for (const [view, report] of waiting) {
    view.measureInWindow((x, y, width, height) => {
      const near =
        x < window.width * 1.5 &&
        x + width > -window.width / 2 &&
        y < window.height * 1.5 &&
        y + height > -window.height / 2
      // Measurements may answer late; delete is false for a view already reported or cancelled, so
      // it gets no second report.
      if (near && waiting.delete(view)) report()
      if (waiting.size === 0) clearInterval(timer)
    })
  }
}

/** Reports once when a view comes within half a window of what is on screen. */
export function onceInView(view: View, report: () => void): () => void {
  if (waiting.size === 0) timer = setInterval(look, LOOK_EVERY_MS)
  waiting.set(view, report)
  return () => {
    waiting.delete(view)
    if (waiting.size === 0) clearInterval(timer)
  }
}
