import { useSyncExternalStore } from 'react'
import { onForegroundChange } from '@/platform/app-state'

const MINUTE_MS = 60_000

const presentMinute = (): number => Math.floor(Date.now() / MINUTE_MS)

/** Timers stand still while the app is away, so its return counts as a minute too. */
function followMinutes(tell: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>
  const wait = () => {
    timer = setTimeout(
      () => {
        tell()
        wait()
      },
      MINUTE_MS - (Date.now() % MINUTE_MS),
    )
  }
  wait()
  const stopListening = onForegroundChange(tell)
  return () => {
    clearTimeout(timer)
    stopListening()
  }
}

/** The present minute: what shows it is drawn anew with the next one. */
export const useNow = (): Date =>
  new Date(useSyncExternalStore(followMinutes, presentMinute) * MINUTE_MS)
