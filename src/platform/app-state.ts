import { AppState } from 'react-native'

const YEAR_MS = 365 * 86_400_000

/**
 * The phones' engine keeps the offset of each time that it has met, and looks at the phone's time zone
 * only with a new one. Without it, days would be counted as at home after a journey.
 */
function noticeTimeZone(): void {
  new Date(Date.now() + (2 + 8 * Math.random()) * YEAR_MS).getTimezoneOffset()
}

/** Reports each return to the foreground (true) and each leaving of it (false). */
export function onForegroundChange(listener: (active: boolean) => void): () => void {
  let active = AppState.currentState !== 'background'
  const subscription = AppState.addEventListener('change', (state) => {
    const next = state === 'active'
    if (next === active) return
    active = next
    if (active) noticeTimeZone()
    listener(next)
  })
  return () => subscription.remove()
}
