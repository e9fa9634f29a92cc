import { AppState } from 'react-native'

/** Reports each return to the foreground (true) and each leaving of it (false). */
export function onForegroundChange(listener: (active: boolean) => void): () => void {
  let active = AppState.currentState !== 'background'
  const subscription = AppState.addEventListener('change', (state) => {
    const next = state === 'active'
    if (next === active) return
    active = next
    listener(next)
  })
  return () => subscription.remove()
}
