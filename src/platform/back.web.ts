import { hasLink } from './links.web'

const listeners: (() => boolean)[] = []

/** One entry of the page's history lies on top, so that the browser's button comes to the app first. */
const GUARD = 'nomra'

function guard(): void {
  if (window.history.state !== GUARD) window.history.pushState(GUARD, '')
}

function takeBack(): void {
  if (window.history.state === GUARD) return
  if (hasLink()) {
    // That was no step back: a link has laid an entry on top, which goes once the link was read.
    window.addEventListener('hashchange', () => window.history.back(), { once: true })
    return
  }
  const taken = [...listeners].reverse().some((listener) => listener())
  if (taken) guard()
  else window.history.back()
}

export function onBack(listener: () => boolean): () => void {
  if (listeners.length === 0) {
    guard()
    window.addEventListener('popstate', takeBack)
  }
  listeners.push(listener)
  return () => {
    listeners.splice(listeners.indexOf(listener), 1)
    if (listeners.length === 0) window.removeEventListener('popstate', takeBack)
  }
}
