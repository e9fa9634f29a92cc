/*
 * Collects all changes to Home in one draft and writes it to the user setting only on save. The
 * tab picked at the top steers the rest of the page: its type decides which views are offered and
 * how statuses are called, and its key which labels are shown. Sorting and hiding happen in bottom
 * sheets on the same draft. Tabs and labels are edited on other screens, which hand their results
 * back through the route params of this one.
 */
import { useNavigation } from '@react-navigation/native'
import { useAtom } from 'jotai'
import { useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import { IconButton } from '@/kit/IconButton'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { TabTitles } from '@/kit/TabTitles'
import { useHandedBack } from '@/kit/useHandedBack'
import { useParams } from '@/kit/useParams'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import type { HeadTab } from '@/types/head-tab'
import type { LabelRef } from '@/types/record'
import { showMsg } from '@/utils/toast'
import { ItemTag } from '@/views/ItemTag'
import { buildTabs, typeOfTab } from '../head-tabs'
import { ArrangeList } from './ArrangeList'
import { ChipRow } from './ChipRow'
import { HeadTabSheet } from './HeadTabSheet'
import { ViewPicker } from './ViewPicker'
import { draftOf, putTab, statusName, toggleEntry, type ViewDraft } from './view-draft'

/** Arranges Home: its tabs, the chips above its lists, and how the works are drawn. */
export function RecordViewSettingScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const navigation = useNavigation()
  const params = useParams('RecordViewSetting')
  const [setting, changeSetting] = useAtom(userSettingAtom)
  // Copied once, on the first render, so a later change of the stored setting does not undo
  // unsaved edits.
  const [draft, setDraft] = useState(() => draftOf(setting))
  const [picked, setPicked] = useState(0)
  // One value for the three sheets, so two can never be open at once; null means that all are
  // closed.
  const [sheet, setSheet] = useState<'tabs' | 'statuses' | 'labels' | null>(null)

  // Works on the state before it, so edits made ahead of the visit to the filter screen are kept.
  // putTab replaces the tab with the same key or adds a new one at the end.
  useHandedBack('tab', params?.tab, (edited) =>
    setDraft((before) => ({ ...before, headTabs: putTab(before.headTabs, edited) })),
  )
  // The labels come back keyed by tab, so the spread replaces those of the tabs handed back and
  // leaves the others. Choosing labels also switches the row on, which is how the add row turns
  // into chips.
  useHandedBack('labels', params?.labels, (chosenLabels) =>
    setDraft((before) => ({
      ...before,
      isLabelMode: true,
      labelMode: { ...before.labelMode, ...chosenLabels },
    })),
  )

  const tabs = buildTabs(draft.headTabs, t)
  // The list may have become shorter since the tab was picked. With picked at 3 and three tabs
  // left, the index would point past the end, so the first tab is taken; tab is read below without
  // a check.
  const chosen = picked < tabs.length ? picked : 0
  const tab = tabs[chosen]
  // In the user's order and without the hidden ones. The first of them gets the mark in the sheet
  // for statuses.
  const statuses = draft.typeMode.filter(({ hidden }) => !hidden)
  // A tab for which no labels were ever chosen has no entry at all.
  const labels = draft.labelMode[tab.key] ?? []

  /** Null is a change that would leave nothing to show. */
  const change = (part: Partial<ViewDraft> | null) => {
    // Null comes from toggleEntry and removeTab when the last visible entry would go. The draft is
    // then left alone, which is what keeps a tab and a status in sight.
    if (part) setDraft((before) => ({ ...before, ...part }))
    else showMsg('必须保留一个')
  }
  // Builds the whole map anew, because the merge in change goes only one level deep and a map with
  // this tab alone would drop the labels of the others.
  const withLabels = (list: LabelRef[]) => ({ labelMode: { ...draft.labelMode, [tab.key]: list } })
  const closeSheet = () => setSheet(null)

  const save = async () => {
    try {
      // Awaited so that the screen closes only after the write went through. If it fails, the user
      // stays here with the draft intact and can save again.
      await changeSetting(draft)
      // The user may have left meanwhile.
      if (navigation.isFocused()) navigation.goBack()
    } catch (error) {
      // Errors without a known reason fall back to the general text.
      showMsg(t(knownReason(error) ?? 'save_failed'))
    }
  }
  const editTab = (headTab?: HeadTab) => {
    // Closed first, so the sheet is not still open when the user comes back from the filter
    // screen.
    closeSheet()
    // The tab itself serves as the params; undefined makes the filter screen begin a new one.
    navigation.navigate('RecordFilterScreen', headTab)
  }
  // Sends along the key of the tab and the labels it has now, so that the choice can be filed
  // under the right tab on return.
  const pickLabels = () =>
    navigation.navigate('Label', {
      callback: { route: 'RecordViewSetting', selectLabelTab: tab.key, labels },
    })

  return (
    <SettingPage title={t('setting_record')} onSave={save} testID="record-view-setting">
      <SettingGroup>
        <View style={styles.tabRow}>
          <View style={styles.tabs}>
            <TabTitles tabs={tabs} chosen={chosen} onChoose={setPicked} />
          </View>
          <IconButton
            name="circle-edit-outline"
            size={22}
            color={colors.subText}
            onPress={() => setSheet('tabs')}
            accessibilityLabel={`${t('edit')} ${t('home_settings_tabs')}`}
            testID="record-edit-categories"
          />
        </View>
        <ChipRow
          title={t('status')}
          chips={draft.isTypeMode ? statuses.map(({ key }) => statusName(key, tab, t)) : []}
          onAdd={() => change({ isTypeMode: true })}
          onHide={() => change({ isTypeMode: false })}
          onSort={() => setSheet('statuses')}
          testID="status-chips"
        />
        <ChipRow
          title={t('label')}
          chips={draft.isLabelMode ? labels.map(({ content }) => content) : []}
          onAdd={pickLabels}
          onHide={() => change({ isLabelMode: false, ...withLabels([]) })}
          onEdit={pickLabels}
          onSort={() => setSheet('labels')}
          testID="label-chips"
        />
      </SettingGroup>

      <ViewPicker type={typeOfTab(tab)} value={draft} onChange={change} />

      <HeadTabSheet
        visible={sheet === 'tabs'}
        close={closeSheet}
        title={t('home_settings_tabs')}
        draft={draft}
        onChange={change}
        onEdit={editTab}
      />
      <BottomSheet visible={sheet === 'statuses'} close={closeSheet} title={t('status')}>
        <ArrangeList
          entries={draft.typeMode}
          lookOf={({ key, hidden }) => ({ key, hidden, title: statusName(key, tab, t) })}
          onSort={(typeMode) => change({ typeMode })}
          onToggle={({ key }) => {
            const typeMode = toggleEntry(draft.typeMode, key)
            // Null passes through unwrapped, so that change shows its message and does not store
            // it as the list.
            change(typeMode && { typeMode })
          }}
          // The one with which a list opens.
          renderEnd={({ key }) => key === statuses[0]?.key && <ItemTag title="选中" />}
        />
      </BottomSheet>
      <BottomSheet visible={sheet === 'labels'} close={closeSheet} title={t('label')}>
        <ArrangeList
          entries={labels}
          lookOf={({ id, content }) => ({ key: id, title: content })}
          onSort={(sorted) => change(withLabels(sorted))}
        />
      </BottomSheet>
    </SettingPage>
  )
}

const useStyles = createStyles(() => ({
  tabRow: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: 4,
  },
  tabs: { flex: 1 },
}))
