/*
 * Lists the displays of the tab and keeps the chosen one in the key-value store. The type is
 * derived from the list, so a new entry there is also accepted when read back.
 */
import type { TextKey } from '@/i18n/i18n'
import type { IconName } from '@/kit/icons/Icon'
import { kvStore } from '@/platform/kv-store'

/** What the tab can show, in the order of the options. */
export const DISPLAYS = [
  { key: 'calendar', icon: 'calendar-month-outline', label: 'calendar_tab_records' },
  { key: 'timeline', icon: 'timeline-text-outline', label: 'timeline_title' },
  { key: 'chase', icon: 'play-box-outline', label: 'chase_title' },
] as const satisfies { key: string; icon: IconName; label: TextKey }[]

export type Display = (typeof DISPLAYS)[number]['key']

const KEY = 'homeCalendarTab'

export async function readDisplay(): Promise<Display> {
  const stored = await kvStore.get(KEY)
  // A missing or unknown stored value falls back to 'calendar'.
  return DISPLAYS.find(({ key }) => key === stored)?.key ?? 'calendar'
}

export const keepDisplay = (display: Display): Promise<void> => kvStore.set(KEY, display)
