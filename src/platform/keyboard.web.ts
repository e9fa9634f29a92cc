import type { KeyboardMove } from './keyboard'

export const writesOnScreen = false

/** Less than this is the browser's own bars. */
const LEAST_HEIGHT = 100

/** What the keyboard covers: the part of the window that the browser no longer shows. */
function coveredHeight(): number {
  const viewport = window.visualViewport
  // A page that is zoomed in shows less of itself, too.
  if (!viewport || viewport.scale > 1.01) return 0
  const covered = window.innerHeight - viewport.height - viewport.offsetTop
  return covered < LEAST_HEIGHT ? 0 : covered
}

export function onKeyboardMove(listener: (move: KeyboardMove) => void): () => void {
  let last = 0
  const look = () => {
    const height = coveredHeight()
    if (height === last) return
    last = height
    // The browser reports it once the keyboard is there, so there is nothing to move along with.
    listener({ show: height > 0, height, duration: 100 })
  }
  look()
  window.visualViewport?.addEventListener('resize', look)
  window.visualViewport?.addEventListener('scroll', look)
  return () => {
    window.visualViewport?.removeEventListener('resize', look)
    window.visualViewport?.removeEventListener('scroll', look)
  }
}

export function onKeyboard(listener: (show: boolean) => void): () => void {
  let shown = false
  return onKeyboardMove(({ show }) => {
    if (show !== shown) listener(show)
    shown = show
  })
}
