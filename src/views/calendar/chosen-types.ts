import { kvStore } from '@/platform/kv-store'
import { notifyCalendarWidgetFilterChanged } from '@/state/widget-feed'
import { ALL_CALENDAR_TYPES, type CalendarTypes, normalizeCalendarTypes } from './calendar-types'

/** The calendar widget shows the same types as the tab. */
const KEY = 'homeCalendarTypes'

export async function readCalendarTypes(): Promise<CalendarTypes> {
  const text = await kvStore.get(KEY)
  try {
    return normalizeCalendarTypes(JSON.parse(text ?? 'null'))
  } catch {
    return ALL_CALENDAR_TYPES
  }
}

export async function keepCalendarTypes(types: CalendarTypes): Promise<void> {
  await kvStore.set(KEY, JSON.stringify(types))
  notifyCalendarWidgetFilterChanged()
}
