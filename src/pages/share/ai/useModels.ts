/*
 * Keeps the reading of a user's models as a promise in a ref, so that calls of read for the same
 * uid share one request. Another uid starts a new reading, and a save puts its result in the place
 * of the old one.
 */
import { useRef } from 'react'
import { getCalendarWeekAiConfig, saveCalendarWeekAiConfig } from '@/services/image-models/config'
import type { CalendarWeekAiConfig } from '@/services/image-models/models'

/** The user's models. Whoever needs them waits for them, and asks again when they could not be read. */
export function useModels(uid: string) {
  const reading = useRef<{ uid: string; config: Promise<CalendarWeekAiConfig> }>(undefined)
  const read = (): Promise<CalendarWeekAiConfig> => {
    if (reading.current?.uid !== uid) {
      const config = getCalendarWeekAiConfig(uid)
      reading.current = { uid, config }
      // Forgetting the promise lets the next read try again. The caller still gets the rejection,
      // since this handler sits on a branch of its own.
      config.catch((error: unknown) => {
        console.warn('[image models]:', error)
        reading.current = undefined
      })
    }
    return reading.current.config
  }
  const save = async (next: CalendarWeekAiConfig, before: CalendarWeekAiConfig): Promise<void> => {
    const config = await saveCalendarWeekAiConfig(uid, next, before)
    reading.current = { uid, config: Promise.resolve(config) }
  }
  return { read, save }
}
