import { useFocusEffect, useNavigation } from '@react-navigation/native'
import { useAtom } from 'jotai'
import { type ReactNode, useCallback, useState } from 'react'
import { ScrollView, View } from 'react-native'
import { Button } from '@/components/Button'
import { IconButton } from '@/components/IconButton'
import { ItemTag } from '@/components/ItemTag'
import { BottomSheet } from '@/components/overlays/BottomSheet'
import { SettingGroup } from '@/components/SettingGroup'
import { SettingRow } from '@/components/SettingRow'
import { Text } from '@/components/Text'
import { useText } from '@/i18n/i18n'
import { useOwnWords, type Words } from '@/i18n/own-words'
import { selectedFilterAtom, selectedLabelByTabAtom } from '@/state/selected-filter'
import { store } from '@/state/store'
import { userSettingAtom } from '@/state/user-setting'
import { points } from '@/theme/scale'
import { createStyles } from '@/theme/styles'
import { hasRoute } from '@/utils/navigation'
import { showMsg } from '@/utils/toast'
import { buildTabs } from '../head-tabs'
import { TabTitles } from '../TabTitles'
import { ArrangeList } from './ArrangeList'
import { SettingPage } from './SettingPage'
import { ViewPicker } from './ViewPicker'
import { draftOf, putTab, removeTab, statusName, toggleEntry, type ViewDraft } from './view-draft'

const HOME_TABS: Words = { en: 'Home tabs', zh_cn: '首页分类', zh_tw: '首頁分類' }
const HIDE: Words = { en: 'Hide', zh_cn: '隐藏', zh_tw: '隱藏' }
const ORDER: Words = { en: 'Order', zh_cn: '排序', zh_tw: '排序' }

const refuse = () => showMsg('必须保留一个')

/** Arranges Home: its tabs, the chips above its lists, and how the works are drawn. */
export function RecordViewSettingScreen() {
  const styles = useStyles()
  const t = useText()
  const say = useOwnWords()
  const navigation = useNavigation()
  const [setting, changeSetting] = useAtom(userSettingAtom)
  const [draft, setDraft] = useState(() => draftOf(setting))
  const [picked, setPicked] = useState(0)
  const [sheet, setSheet] = useState<'tabs' | 'statuses' | 'labels' | null>(null)

  const change = (part: Partial<ViewDraft>) => setDraft((before) => ({ ...before, ...part }))

  // What the filter editor and the label picker have left is taken on the return from them.
  useFocusEffect(
    useCallback(() => {
      const tab = store.get(selectedFilterAtom)
      const labels = store.get(selectedLabelByTabAtom)
      store.set(selectedFilterAtom, null)
      store.set(selectedLabelByTabAtom, {})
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

  const save = async () => {
    try {
      await changeSetting(draft)
      navigation.goBack()
    } catch {
      showMsg(t('save_failed'))
    }
  }
  const editTab = (key?: string) => {
    setSheet(null)
    navigation.navigate(
      'RecordFilterScreen',
      draft.headTabs.find((entry) => entry.key === key),
    )
  }
  const pickLabels = () =>
    navigation.navigate('Label', {
      callback: { route: 'RecordViewSetting', selectLabelTab: tab.key, labels },
    })
  const closeSheet = () => setSheet(null)

  return (
    <SettingPage title={t('setting_record')} onSave={save} testID="record-view-setting">
      <SettingGroup>
        <View style={styles.row}>
          <View style={styles.tabs}>
            <TabTitles tabs={tabs} chosen={chosen} onChoose={setPicked} />
          </View>
          <IconButton
            name="circle-edit-outline"
            onPress={() => setSheet('tabs')}
            accessibilityLabel={`${t('edit')} ${say(HOME_TABS)}`}
            testID="record-edit-categories"
          />
        </View>
        {draft.isTypeMode && statuses.length > 0 ? (
          <ChipRow texts={statuses.map(({ key }) => statusName(key, tab, t))} testID="status-chips">
            <IconButton
              name="close-circle-outline"
              onPress={() => change({ isTypeMode: false })}
              accessibilityLabel={`${say(HIDE)} ${t('status')}`}
              testID="status-chips-off"
            />
            <IconButton
              name="swap-vertical"
              onPress={() => setSheet('statuses')}
              accessibilityLabel={`${say(ORDER)} ${t('status')}`}
              testID="status-chips-order"
            />
          </ChipRow>
        ) : (
          <SettingRow
            icon="plus"
            title={t('status')}
            onPress={() => change({ isTypeMode: true })}
            chevron={false}
            testID="status-chips-on"
          />
        )}
        {!hasRoute('Label') ? null : draft.isLabelMode && labels.length > 0 ? (
          <ChipRow texts={labels.map(({ content }) => content)} testID="label-chips">
            <IconButton
              name="close-circle-outline"
              onPress={() =>
                change({ isLabelMode: false, labelMode: { ...draft.labelMode, [tab.key]: [] } })
              }
              accessibilityLabel={`${say(HIDE)} ${t('label')}`}
              testID="label-chips-off"
            />
            <IconButton
              name="circle-edit-outline"
              onPress={pickLabels}
              accessibilityLabel={`${t('edit')} ${t('label')}`}
              testID="label-chips-edit"
            />
            <IconButton
              name="swap-vertical"
              onPress={() => setSheet('labels')}
              accessibilityLabel={`${say(ORDER)} ${t('label')}`}
              testID="label-chips-order"
            />
          </ChipRow>
        ) : (
          <SettingRow
            icon="plus"
            title={t('label')}
            onPress={pickLabels}
            chevron={false}
            testID="label-chips-on"
          />
        )}
      </SettingGroup>

      <ViewPicker value={draft.viewMode} onChange={(viewMode) => change({ viewMode })} />

      <BottomSheet visible={sheet === 'tabs'} close={closeSheet} title={say(HOME_TABS)}>
        <ArrangeList
          entries={draft.headTabs}
          lookOf={(entry) => ({ ...buildTabs([{ ...entry, hidden: false }], t)[0], ...entry })}
          onSort={(headTabs) => change({ headTabs })}
          onToggle={(key) => {
            const headTabs = toggleEntry(draft.headTabs, key)
            if (headTabs) change({ headTabs })
            else refuse()
          }}
          renderEnd={({ key, filter, content }) =>
            filter && (
              <>
                <IconButton
                  name="delete-outline"
                  onPress={() => {
                    const rest = removeTab(draft, key)
                    if (rest) setDraft(rest)
                    else refuse()
                  }}
                  accessibilityLabel={`${t('delete')} ${content}`}
                  testID={`head-tabs-${key}-delete`}
                />
                <IconButton
                  name="circle-edit-outline"
                  onPress={() => editTab(key)}
                  accessibilityLabel={`${t('edit')} ${content}`}
                  testID={`head-tabs-${key}-edit`}
                />
              </>
            )
          }
          testID="head-tabs"
        />
        <Button
          kind="secondary"
          icon="plus"
          title={t('add')}
          onPress={() => editTab()}
          style={styles.add}
          testID="record-add-category"
        />
      </BottomSheet>

      <BottomSheet visible={sheet === 'statuses'} close={closeSheet} title={t('status')}>
        <ArrangeList
          entries={draft.typeMode}
          lookOf={({ key, hidden }) => ({ key, hidden, title: statusName(key, tab, t) })}
          onSort={(typeMode) => change({ typeMode })}
          onToggle={(key) => {
            const typeMode = toggleEntry(draft.typeMode, key)
            if (typeMode) change({ typeMode })
            else refuse()
          }}
          // The one that a list opens with.
          renderEnd={({ key }) => key === statuses[0]?.key && <ItemTag title="选中" />}
          testID="statuses"
        />
      </BottomSheet>

      <BottomSheet visible={sheet === 'labels'} close={closeSheet} title={t('label')}>
        <ArrangeList
          entries={labels}
          lookOf={({ id, content }) => ({ key: id, title: content })}
          onSort={(sorted) => change({ labelMode: { ...draft.labelMode, [tab.key]: sorted } })}
          testID="labels"
        />
      </BottomSheet>
    </SettingPage>
  )
}

/** Chips as Home shows them, and what can be done with them. */
function ChipRow({
  texts,
  testID,
  children,
}: {
  texts: readonly string[]
  testID: string
  children: ReactNode
}) {
  const styles = useStyles()
  return (
    <View style={styles.row} testID={testID}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.chips}
      >
        {texts.map((text, index) => (
          <View key={index} style={styles.chip}>
            <Text style={styles.chipText} numberOfLines={1}>
              {text}
            </Text>
          </View>
        ))}
      </ScrollView>
      {children}
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: {
    minHeight: points(52),
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: points(4),
  },
  tabs: { flex: 1 },
  chips: { alignItems: 'center', gap: 8, paddingHorizontal: points(16) },
  chip: {
    maxWidth: points(180),
    paddingHorizontal: points(12),
    paddingVertical: points(6),
    borderRadius: points(16),
    backgroundColor: colors.entryInner,
  },
  chipText: { ...fonts.subtitle },
  add: { marginHorizontal: points(16), marginTop: points(12) },
}))
