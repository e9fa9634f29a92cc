import { useEffect, useState } from 'react'
import { onForegroundChange } from '@/platform/app-state'
import { addDays } from '@/views/calendar/weeks'
import { formatDateKey } from '@/views/calendar/year-events'

/** The key of the present day, also after midnight and when the app comes back days later. */
export function useToday(): string {
  const [today, setToday] = useState(() => formatDateKey(Date.now()))
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>
    const check = () => {
      clearTimeout(timer)
      const now = new Date()
      setToday(formatDateKey(now))
      timer = setTimeout(check, addDays(now, 1).getTime() - now.getTime())
    }
    check()
    const stop = onForegroundChange((active) => active && check())
    return () => {
      clearTimeout(timer)
      stop()
    }
  }, [])
  return today
}
