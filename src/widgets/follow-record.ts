import type { Database } from '@/db/database'
import { onForegroundChange } from '@/platform/app-state'
import { widgetConfigAtom, widgetDataAtom } from '@/state/statistics'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { registerCalendarWidgetRefresh } from '@/state/widget-feed'
import { scheduleCalendarWidgetSync } from './calendar-feed'
import { scheduleMonthlyHeatmapWidgetSync } from './heatmap-feed'

/** What else the widgets depend on, as one text. */
function circumstances(): string {
  const { languageMode, weekStartDay, calendarContentMode, calendarTitleMode } =
    store.get(userSettingAtom)
  const settings = [languageMode, weekStartDay, calendarContentMode, calendarTitleMode]
  return JSON.stringify([store.get(userInfoAtom).uid, settings, store.get(widgetConfigAtom)])
}

/** Feeds the month and the calendar now and whenever something that they show may have changed. */
export function followRecord(database: Database): () => void {
  const schedule = () => {
    if (database.closed) return
    const { uid } = store.get(userInfoAtom)
    const request = {
      database,
      uid,
      userSetting: store.get(userSettingAtom),
      widgetConfig: store.get(widgetConfigAtom),
    }
    // Nobody else is to see what the last user did.
    const delay = uid ? undefined : 0
    scheduleMonthlyHeatmapWidgetSync(request, delay)
    scheduleCalendarWidgetSync(request, delay)
  }
  let known = circumstances()
  const compare = () => {
    const present = circumstances()
    if (present === known) return
    known = present
    schedule()
  }
  const stops = [
    ...[userInfoAtom, userSettingAtom, widgetConfigAtom].map((cell) => store.sub(cell, compare)),
    // The statistics are computed anew after every change of works and notes.
    store.sub(widgetDataAtom, schedule),
    onForegroundChange((active) => active && schedule()),
    () => registerCalendarWidgetRefresh(null),
  ]
  registerCalendarWidgetRefresh(schedule)
  schedule()
  return () => {
    for (const stop of stops) stop()
  }
}
