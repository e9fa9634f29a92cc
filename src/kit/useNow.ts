import { useSyncExternalStore } from 'react'
import { onForegroundChange } from '@/platform/app-state'

const MINUTE_MS = 60_000

const presentMinute = (): number => Math.floor(Date.now() / MINUTE_MS)

const listeners = new Set<() => void>()
let stop = () => {}

function tellAll(): void {
  for (const tell of [...listeners]) tell()
}

/** Timers stand still while the app is away, so its return counts as a minute too. */
function startClock(): () => void {
  let timer: ReturnType<typeof setTimeout>
  const wait = () => {
    timer = setTimeout(
      () => {
        tellAll()
        wait()
      },
      MINUTE_MS - (Date.now() % MINUTE_MS),
    )
  }
  wait()
  const stopListening = onForegroundChange(tellAll)
  return () => {
    clearTimeout(timer)
    stopListening()
  }
}

/** Tells of each new minute; hundreds of texts share one clock. */
export function followMinutes(tell: () => void): () => void {
  listeners.add(tell)
  if (listeners.size === 1) stop = startClock()
  return () => {
    listeners.delete(tell)
    if (listeners.size === 0) stop()
  }
}

/** The present minute: what shows it is drawn anew with the next one. */
export const useNow = (): Date =>
  new Date(useSyncExternalStore(followMinutes, presentMinute) * MINUTE_MS)
