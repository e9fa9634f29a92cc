import { useEffect, useRef, useState } from 'react'

/** Counts seconds down to 0, by the clock, so that a pause of the app does not stop it. */
export function useCountdown() {
  const [left, setLeft] = useState(0)
  const timer = useRef<ReturnType<typeof setInterval>>(undefined)
  useEffect(() => () => clearInterval(timer.current), [])

  const start = (seconds: number, onEnd?: () => void) => {
    const end = Date.now() + seconds * 1000
    const tick = () => {
      const rest = Math.max(0, Math.round((end - Date.now()) / 1000))
      setLeft(rest)
      if (rest > 0) return
      clearInterval(timer.current)
      onEnd?.()
    }
    clearInterval(timer.current)
    timer.current = setInterval(tick, 1000)
    setLeft(seconds)
  }
  return { left, start }
}
