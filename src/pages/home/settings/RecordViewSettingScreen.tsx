import { useFocusEffect, useNavigation } from '@react-navigation/native'
import { useAtom } from 'jotai'
import { useCallback, useEffect, useState } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { IconButton } from '@/kit/IconButton'
import { BottomSheet } from '@/kit/overlays/BottomSheet'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingPage } from '@/kit/SettingPage'
import { TabTitles } from '@/kit/TabTitles'
import { selectedFilterAtom, selectedLabelByTabAtom } from '@/state/selected-filter'
import { store } from '@/state/store'
import { type HeadTab, userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import type { LabelRef } from '@/types/record'
import { hasRoute } from '@/utils/navigation'
import { showMsg } from '@/utils/toast'
import { ItemTag } from '@/views/ItemTag'
import { buildTabs, typeOfTab } from '../head-tabs'
import { ArrangeList } from './ArrangeList'
import { ChipRow } from './ChipRow'
import { HeadTabSheet } from './HeadTabSheet'
import { ViewPicker } from './ViewPicker'
import { draftOf, putTab, statusName, toggleEntry, type ViewDraft } from './view-draft'

const HOME_TABS: Words = { en: 'Home tabs', zh_cn: '首页分类', zh_tw: '首頁分類' }

function takeHandBacks() {
  const tab = store.get(selectedFilterAtom)
  const labels = store.get(selectedLabelByTabAtom)
  store.set(selectedFilterAtom, null)
  store.set(selectedLabelByTabAtom, {})
  return { tab, labels }
}

/** Arranges Home: its tabs, the chips above its lists, and how the works are drawn. */
export function RecordViewSettingScreen() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const say = useOwnWords()
  const navigation = useNavigation()
  const [setting, changeSetting] = useAtom(userSettingAtom)
  const [draft, setDraft] = useState(() => draftOf(setting))
  const [picked, setPicked] = useState(0)
  const [sheet, setSheet] = useState<'tabs' | 'statuses' | 'labels' | null>(null)

  // What an earlier visit or another page has left there is not for this one.
  useEffect(() => {
    takeHandBacks()
  }, [])
  // What the filter editor and the label picker have left is taken on the return from them.
  useFocusEffect(
    useCallback(() => {
      const { tab, labels } = takeHandBacks()
      if (tab) setDraft((before) => ({ ...before, headTabs: putTab(before.headTabs, tab) }))
      if (Object.keys(labels).length > 0) {
        setDraft((before) => ({
          ...before,
          isLabelMode: true,
          labelMode: { ...before.labelMode, ...labels },
        }))
      }
    }, []),
  )

  const tabs = buildTabs(draft.headTabs, t)
  const chosen = picked < tabs.length ? picked : 0
  const tab = tabs[chosen]
  const statuses = draft.typeMode.filter(({ hidden }) => !hidden)
  const labels = draft.labelMode[tab.key] ?? []

  /** Null is a change that would leave nothing to show. */
  const change = (part: Partial<ViewDraft> | null) => {
    if (part) setDraft((before) => ({ ...before, ...part }))
    else showMsg('必须保留一个')
  }
  const withLabels = (list: LabelRef[]) => ({ labelMode: { ...draft.labelMode, [tab.key]: list } })
  const closeSheet = () => setSheet(null)

  const save = async () => {
    try {
      await changeSetting(draft)
      // The user may have left meanwhile.
      if (navigation.isFocused()) navigation.goBack()
    } catch {
      showMsg(t('save_failed'))
    }
  }
  const editTab = (headTab?: HeadTab) => {
    closeSheet()
    navigation.navigate('RecordFilterScreen', headTab)
  }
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
            accessibilityLabel={`${t('edit')} ${say(HOME_TABS)}`}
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
        {hasRoute('Label') && (
          <ChipRow
            title={t('label')}
            chips={draft.isLabelMode ? labels.map(({ content }) => content) : []}
            onAdd={pickLabels}
            onHide={() => change({ isLabelMode: false, ...withLabels([]) })}
            onEdit={pickLabels}
            onSort={() => setSheet('labels')}
            testID="label-chips"
          />
        )}
      </SettingGroup>

      <ViewPicker type={typeOfTab(tab)} value={draft} onChange={change} />

      <HeadTabSheet
        visible={sheet === 'tabs'}
        close={closeSheet}
        title={say(HOME_TABS)}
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
