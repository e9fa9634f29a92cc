import type { TextKey } from '@/i18n/i18n'

export type CalendarViewMode = 'month' | 'week'

interface ViewSetting {
  /** True shows weeks. */
  calendarViewMode?: boolean
}

export const CALENDAR_VIEW_OPTIONS = [
  { key: 'month', calendarViewMode: false, labelKey: 'share_calendar_view_month' },
  { key: 'week', calendarViewMode: true, labelKey: 'share_calendar_view_week' },
] as const satisfies { key: CalendarViewMode; calendarViewMode: boolean; labelKey: TextKey }[]

export const getCalendarViewMode = ({ calendarViewMode }: ViewSetting): CalendarViewMode =>
  calendarViewMode ? 'week' : 'month'

/** A choice is given by its key or as the settings keep it. */
export const getCalendarViewModePatch = (choice: string | boolean) => ({
  calendarViewMode: choice === 'week' || choice === true,
})

export function resolveCalendarViewModeSelection(choice: string | boolean) {
  const setting = getCalendarViewModePatch(choice)
  return { mode: getCalendarViewMode(setting), ...setting }
}
