import { kvStore } from '@/platform/kv-store'
import { notifyCalendarWidgetFilterChanged } from '@/state/widget-feed'
import { readJson } from '@/utils/json'
import { type CalendarTypes, normalizeCalendarTypes } from './calendar-types'

/** The calendar widget shows the same types as the tab. */
const KEY = 'homeCalendarTypes'

export async function readCalendarTypes(): Promise<CalendarTypes> {
  return normalizeCalendarTypes(readJson((await kvStore.get(KEY)) ?? ''))
}

export async function keepCalendarTypes(types: CalendarTypes): Promise<void> {
  await kvStore.set(KEY, JSON.stringify(types))
  notifyCalendarWidgetFilterChanged()
}
