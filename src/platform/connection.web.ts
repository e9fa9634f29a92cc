import { onForegroundChange } from './app-state'

export function onReturn(listener: () => void): () => void {
  window.addEventListener('online', listener)
  const stopListening = onForegroundChange((active) => active && listener())
  return () => {
    window.removeEventListener('online', listener)
    stopListening()
  }
}
