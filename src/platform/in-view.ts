import type { View } from 'react-native'
import { device } from './device'

const LOOK_EVERY_MS = 200

const waiting = new Map<View, () => void>()
let timer: ReturnType<typeof setInterval> | undefined

function look(): void {
  for (const [view, report] of waiting) {
    view.measureInWindow((x, y, width, height) => {
      const near =
        x < device.windowWidth * 1.5 &&
        x + width > -device.windowWidth / 2 &&
        y < device.windowHeight * 1.5 &&
        y + height > -device.windowHeight / 2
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
