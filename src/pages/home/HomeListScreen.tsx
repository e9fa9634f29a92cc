import { useAtomValue } from 'jotai'
import { useRef, useState } from 'react'
import { View } from 'react-native'
import type { GroupType } from '@/db/sections'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { LazyPlaceholder } from '@/kit/lists/LazyPlaceholder'
import type { RecordListRef } from '@/kit/lists/useListTop'
import { statisticAtom } from '@/state/statistics'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import { RecordView } from '@/views/records/RecordView'
import { Chips } from './Chips'
import { type TabEntry, typeOfTab } from './head-tabs'
import { labelChips, statusChips } from './home-list'
import { useTabSections } from './useTabSections'

/** One tab of Home: choices of status and label where the user has set them up, and the works. */
export function HomeListScreen({ tab }: { tab: TabEntry }) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const list = useRef<RecordListRef>(null)
  const statistic = useAtomValue(statisticAtom)
  const { isTypeMode, typeMode, isLabelMode, labelMode } = useAtomValue(userSettingAtom)
  const [pickedStatus, setPickedStatus] = useState<GroupType | null>(null)
  const [pickedLabel, setPickedLabel] = useState<string | null>(null)

  // Turned on again, the choice begins anew.
  if (!isTypeMode && pickedStatus) setPickedStatus(null)

  const statuses = isTypeMode ? statusChips(typeMode, tab, statistic, t) : []
  const labels = isLabelMode ? labelChips(labelMode, tab.key) : []
  // The settings may have taken away what was picked.
  const chosen = statuses.find(({ key }) => key === pickedStatus) ?? statuses[0]
  const status = isTypeMode ? (chosen?.key ?? 'doing') : null
  const label = labels.find(({ key }) => key === pickedLabel)?.key ?? null

  const sections = useTabSections(tab, status, label)
  const empty = useEmptyState()

  const pickStatus = (key: GroupType) => {
    setPickedStatus(key)
    list.current?.scrollToTop()
  }
  const pickLabel = (key: string) => {
    setPickedLabel(key === label ? null : key)
    list.current?.scrollToTop()
  }
  return (
    <View style={styles.page}>
      {statuses.length > 0 && (
        <Chips chips={statuses} chosen={status} onChoose={pickStatus} testID="status" />
      )}
      {labels.length > 0 && (
        <Chips chips={labels} chosen={label} onChoose={pickLabel} testID="label" />
      )}
      {sections ? (
        <RecordView
          {...empty}
          ref={list}
          type={typeOfTab(tab)}
          sections={sections}
          hideSectionHeader={status !== null && status !== 'done'}
          fadeBackground={colors.pageBackground}
        />
      ) : (
        <LazyPlaceholder />
      )}
    </View>
  )
}

/** What stands in the place of the works: why there are none, and what to do about it. */
function useEmptyState() {
  const t = useText()
  const { uid } = useAtomValue(userInfoAtom)
  const { syncStatus, syncedUid } = useAtomValue(userConfigAtom)
  if (!uid) return { emptyText: t('login_tip') }
  // Only the first sync of a record fills it; the later ones would make an empty tab flicker.
  if (syncStatus !== -1 && syncedUid !== uid)
    return { emptyText: t('person_sync_doing'), refreshing: true }
  return {
    emptyText: t('home_list_empty'),
    emptyAction: (
      <Button
        title={t('record_add_title')}
        icon="plus"
        onPress={() => navigation.navigate('Search')}
        testID="add-record"
      />
    ),
  }
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
}))
