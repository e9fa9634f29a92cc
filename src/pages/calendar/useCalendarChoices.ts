/*
 * Keeps the display and the item types of the calendar in state and in storage. Defaults stand
 * until both stored values are read, and each later choice is shown at once and then written.
 */
import { useEffect, useState } from 'react'
import { ALL_CALENDAR_TYPES, type CalendarTypes } from '@/views/calendar/calendar-types'
import { keepCalendarTypes, readCalendarTypes } from '@/views/calendar/chosen-types'
import { type Display, keepDisplay, readDisplay } from './displays'

interface Choices {
  display: Display
  types: CalendarTypes
}

export interface CalendarChoices extends Choices {
  /** Nothing can be chosen until the stored choices are here. */
  ready: boolean
  chooseDisplay: (display: Display) => void
  chooseTypes: (types: CalendarTypes) => void
}

const warn = (error: unknown): void => console.warn('[calendar choices]:', error)

/** What the tab shows, as it was chosen last. */
export function useCalendarChoices(): CalendarChoices {
  const [choices, setChoices] = useState<Choices>({
    display: 'calendar',
    types: ALL_CALENDAR_TYPES,
  })
  // Choices made earlier would be overwritten when the stored ones arrive.
  const [ready, setReady] = useState(false)
  useEffect(() => {
    // One failed read leaves both defaults in place; `warn` handles the error, and `ready` is set
    // all the same.
    Promise.all([readDisplay(), readCalendarTypes()])
      .then(([display, types]) => setChoices({ display, types }), warn)
      .finally(() => setReady(true))
  }, [])
  return {
    ...choices,
    ready,
    chooseDisplay: (display) => {
      setChoices({ ...choices, display })
      keepDisplay(display).catch(warn)
    },
    chooseTypes: (types) => {
      setChoices({ ...choices, types })
      keepCalendarTypes(types).catch(warn)
    },
  }
}
