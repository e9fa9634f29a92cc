import { useAtomValue } from 'jotai'
import { useMemo, useRef, useState } from 'react'
import { View } from 'react-native'
import { Button } from '@/components/Button'
import { LazyPlaceholder } from '@/components/lists/LazyPlaceholder'
import type { RecordListRef } from '@/components/record-view/EntryList'
import { RecordGridView } from '@/components/record-view/RecordGridView'
import { RecordListView } from '@/components/record-view/RecordListView'
import { matchRecordFilter } from '@/components/record-view/record-match'
import { type GroupType, sectionItem } from '@/db/sections'
import { useLanguage, useText } from '@/i18n/i18n'
import { statisticAtom } from '@/state/statistics'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import { hasRoute, navigation } from '@/utils/navigation'
import { Chips } from './Chips'
import type { TabEntry } from './head-tabs'
import { labelChips, matchOptions, sectionsOf, statusChips, withLabel } from './home-list'
import { useTabRecords } from './useTabRecords'

/** One tab of Home: its works, live, in sections. */
export function HomeListScreen({ tab }: { tab: TabEntry }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const language = useLanguage()
  const list = useRef<RecordListRef>(null)
  const { uid } = useAtomValue(userInfoAtom)
  const { syncStatus } = useAtomValue(userConfigAtom)
  const statistic = useAtomValue(statisticAtom)
  const {
    viewMode = 1,
    isTypeMode,
    typeMode,
    isLabelMode,
    labelMode,
    groupMode,
    doingSort,
    sectionOrder,
  } = useAtomValue(userSettingAtom)
  const [pickedStatus, setPickedStatus] = useState<GroupType | null>(null)
  const [pickedLabel, setPickedLabel] = useState<string | null>(null)

  const statuses = isTypeMode ? statusChips(typeMode, tab, statistic, t) : []
  const labels = isLabelMode ? labelChips(labelMode, tab.key) : []
  const status = isTypeMode
    ? ((statuses.find(({ key }) => key === pickedStatus) ?? statuses[0])?.key ?? 'doing')
    : null
  const label = labels.find(({ key }) => key === pickedLabel)?.key ?? null

  const records = useTabRecords(tab)
  const matching = useMemo(() => {
    if (!records || !tab.filter) return records ?? []
    const options = matchOptions(tab.filter, status)
    return records.filter((record) => matchRecordFilter(sectionItem(record), options))
  }, [records, tab.filter, status])
  // biome-ignore lint/correctness/useExhaustiveDependencies: the sections' titles follow the language
  const grouped = useMemo(
    () => sectionsOf(matching, tab, status, { groupMode, doingSort, sectionOrder }),
    [matching, tab, status, groupMode, doingSort, sectionOrder, language],
  )
  const sections = useMemo(() => withLabel(grouped, label), [grouped, label])

  const syncing = syncStatus === 1
  const view = {
    ref: list,
    sections,
    hideSectionHeader: status !== null && status !== 'done',
    refreshing: uid !== '' && syncing,
    emptyAction: uid !== '' && hasRoute('Search') && (
      <Button
        title={t('record_add_title')}
        icon="plus"
        onPress={() => navigation.navigate('Search')}
        testID="add-record"
      />
    ),
    emptyText: uid ? t(syncing ? 'person_sync_doing' : 'loading_empty') : t('login_tip'),
  }
  return (
    <View style={styles.page}>
      {statuses.length > 0 && (
        <Chips
          chips={statuses}
          chosen={status}
          onChoose={(key) => {
            setPickedStatus(key)
            list.current?.scrollToTop()
          }}
          testID="status"
        />
      )}
      {labels.length > 0 && (
        <Chips
          chips={labels}
          chosen={label}
          onChoose={(key) => {
            setPickedLabel(key === label ? null : key)
            list.current?.scrollToTop()
          }}
          testID="label"
        />
      )}
      {uid && !records ? (
        <LazyPlaceholder />
      ) : viewMode === 1 || viewMode === 4 ? (
        <RecordListView key={viewMode} {...view} fadeBackground={colors.pageBackground} />
      ) : (
        <RecordGridView key={viewMode} {...view} />
      )}
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
}))
