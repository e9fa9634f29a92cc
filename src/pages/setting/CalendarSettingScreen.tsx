/*
 * Edits three calendar settings as a draft. Each state starts from the stored setting, the option
 * rows change only that local copy, and save hands all three to saveSettings when the page calls
 * onSave.
 */
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { OptionRow, type Options } from '@/kit/OptionRow'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { saveSettings } from '@/state/save-settings'
import { userSettingAtom } from '@/state/user-setting'
import { type CalendarContentMode, getCalendarContentMode } from '@/utils/calendar-mode'
import {
  CALENDAR_VIEW_OPTIONS,
  getCalendarViewMode,
  getCalendarViewModePatch,
} from '@/views/calendar/view-modes'

/**
 * The options carry text keys and not translated words, so these lists can be built once, outside
 * the component.
 */
const VIEWS = CALENDAR_VIEW_OPTIONS.map(({ key, labelKey }) => ({ value: key, text: labelKey }))
const CONTENTS: Options<CalendarContentMode> = [
  { value: 'cover', text: 'calendar_content_cover' },
  { value: 'covers', text: 'calendar_content_covers' },
  { value: 'title', text: 'calendar_content_item' },
]
const FIRST_DAYS: Options<0 | 1> = [
  { value: 0, text: 'setting_record_week_start_sunday' },
  { value: 1, text: 'setting_record_week_start_monday' },
]

/** How the Calendar tab draws the record. */
export function CalendarSettingScreen() {
  const t = useText()
  const setting = useAtomValue(userSettingAtom)
  // The stored setting counts only for the first render; if the atom changes while the screen is
  // open, the draft stays as it is.
  const [view, setView] = useState(getCalendarViewMode(setting))
  const [calendarContentMode, setContent] = useState(getCalendarContentMode(setting))
  // Without a stored choice the week starts at 0, which is Sunday.
  const [weekStartDay, setFirstDay] = useState(setting.weekStartDay ?? 0)

  // The view is turned into a patch of settings by its own helper, while the other two are saved
  // under the names of their variables.
  const save = () =>
    saveSettings({ ...getCalendarViewModePatch(view), calendarContentMode, weekStartDay })

  return (
    <SettingPage title={t('setting_calendar')} onSave={save} testID="calendar-setting">
      <SettingGroup>
        <OptionRow
          title={t('calendar_view')}
          options={VIEWS}
          value={view}
          onChange={setView}
          testID="calendar-view"
        />
        <OptionRow
          title={t('calendar_content')}
          options={CONTENTS}
          value={calendarContentMode}
          onChange={setContent}
          testID="calendar-content"
        />
        <OptionRow
          title={t('setting_record_week_start')}
          options={FIRST_DAYS}
          value={weekStartDay}
          onChange={setFirstDay}
          testID="week-start"
        />
      </SettingGroup>
    </SettingPage>
  )
}
