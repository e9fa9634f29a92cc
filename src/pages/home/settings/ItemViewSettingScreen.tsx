/*
 * Edits seven display settings in a local draft and writes them together when the page is saved.
 * The stored setting only seeds the draft, with defaults for fields it lacks. Each control reads
 * its value from the draft and puts its change back through one merging function, so leaving
 * without saving changes nothing in the stored setting.
 */
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { useText } from '@/i18n/i18n'
import { OptionRow, type Options } from '@/kit/OptionRow'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { SettingSwitch } from '@/kit/SettingRow'
import { saveSettings } from '@/state/save-settings'
import { userSettingAtom } from '@/state/user-setting'

/**
 * The order here is the order in which the choices are handed to the row. The texts are
 * translation keys, not words to show.
 */
const SECTION_ORDERS: Options<'todo' | 'doing'> = [
  { value: 'todo', text: 'setting_record_section_order_todo' },
  { value: 'doing', text: 'setting_record_section_order_doing' },
]
/**
 * The type lists the allowed values, so a misspelt one does not compile.
 */
const DOING_SORTS: Options<'createdAt' | 'stime' | 'updatedAt'> = [
  { value: 'createdAt', text: 'setting_item_doing_sort_created' },
  { value: 'stime', text: 'setting_item_doing_sort_stime' },
  { value: 'updatedAt', text: 'setting_item_doing_sort_updated' },
]
const GROUP_MODES: Options<'month' | 'year'> = [
  { value: 'month', text: 'setting_record_group_month' },
  { value: 'year', text: 'setting_record_group_year' },
]
const PROGRESS_WIDTHS: Options<'fixed' | 'full'> = [
  { value: 'fixed', text: 'setting_item_progress_width_fixed' },
  { value: 'full', text: 'setting_item_progress_width_full' },
]

/** How works are grouped and sorted in lists, and what their rows show. */
export function ItemViewSettingScreen() {
  const t = useText()
  const setting = useAtomValue(userSettingAtom)
  // These defaults fill in only for undefined. As the draft takes them over, the first save also
  // stores them for fields that had never been set.
  const {
    sectionOrder = 'todo',
    doingSort = 'createdAt',
    groupMode = 'month',
    tagMode = 1,
    channelMode = 1,
    progressBarMode = 1,
    progressBarWidth = 'fixed',
  } = setting
  // Read on the first render only: a later change of the stored setting does not overwrite what
  // the user has chosen here.
  const [draft, setDraft] = useState({
    sectionOrder,
    doingSort,
    groupMode,
    tagMode,
    channelMode,
    progressBarMode,
    progressBarWidth,
  })
  // Merges into the state before it and not into the draft of this render, so two changes in quick
  // succession both last. For example { groupMode: 'year' } replaces that field and leaves the
  // other six.
  const change = (part: Partial<typeof draft>) => setDraft((before) => ({ ...before, ...part }))

  // The three modes are stored as 1 or 0 while a switch speaks in true and false, so each is
  // translated both ways; a value other than 1 shows as off. Hiding the progress bar only disables
  // the choice of its width: the width stays in the draft and is back in force when the bar is
  // shown again.
  return (
    <SettingPage
      title={t('setting_item')}
      onSave={() => saveSettings(draft)}
      testID="item-view-setting"
    >
      <SettingGroup>
        <OptionRow
          title={t('setting_record_section_order')}
          options={SECTION_ORDERS}
          value={draft.sectionOrder}
          onChange={(value) => change({ sectionOrder: value })}
          testID="section-order"
        />
        <OptionRow
          title={t('setting_item_doing_sort')}
          options={DOING_SORTS}
          value={draft.doingSort}
          onChange={(value) => change({ doingSort: value })}
          testID="doing-sort"
        />
        <OptionRow
          title={t('setting_record_group')}
          options={GROUP_MODES}
          value={draft.groupMode}
          onChange={(value) => change({ groupMode: value })}
          testID="group-mode"
        />
        <SettingSwitch
          title={t('setting_item_label_show')}
          value={draft.tagMode === 1}
          onValueChange={(on) => change({ tagMode: on ? 1 : 0 })}
          testID="show-labels"
        />
        <SettingSwitch
          title={t('setting_item_channel_show')}
          value={draft.channelMode === 1}
          onValueChange={(on) => change({ channelMode: on ? 1 : 0 })}
          testID="show-channels"
        />
      </SettingGroup>
      <SettingGroup title={t('setting_item_progress_group')}>
        <SettingSwitch
          title={t('setting_item_progress_show')}
          value={draft.progressBarMode === 1}
          onValueChange={(on) => change({ progressBarMode: on ? 1 : 0 })}
          testID="show-progress"
        />
        <OptionRow
          title={t('setting_item_progress_width')}
          options={PROGRESS_WIDTHS}
          value={draft.progressBarWidth}
          onChange={(value) => change({ progressBarWidth: value })}
          disabled={draft.progressBarMode === 0}
          testID="progress-width"
        />
      </SettingGroup>
    </SettingPage>
  )
}
