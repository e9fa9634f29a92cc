/*
 * Shows the tabs built from the user's settings, with their titles in the header and one list page
 * for each. The index of the picked tab is the only state held here. Titles and pager both read it
 * and both set it, so a choice made in either moves the other. The key of the chosen tab is also
 * handed to the search through SearchContext.
 */
import { useAtomValue } from 'jotai'
import { useEffect, useMemo, useState } from 'react'
import { useText } from '@/i18n/i18n'
import { IconButton } from '@/kit/IconButton'
import { Screen } from '@/kit/Screen'
import { Spinner } from '@/kit/Spinner'
import { TabPager } from '@/kit/TabPager'
import { TabTitles } from '@/kit/TabTitles'
import { SearchContext } from '@/state/hand-over'
import { userConfigAtom } from '@/state/user-config'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles, useTheme } from '@/theme/styles'
import { getModeByKey } from '@/utils/item-types'
import { navigation } from '@/utils/navigation'
import { HomeListScreen } from './HomeListScreen'
import { buildTabs } from './head-tabs'

/** The user's record: a tab for each type, and those that the user made. */
export function HomeScreen() {
  const t = useText()
  const { headTabs } = useAtomValue(userSettingAtom)
  const tabs = useMemo(() => buildTabs(headTabs, t), [headTabs, t])
  const [picked, setPicked] = useState(0)
  // The settings can shorten the list while an index is kept: with picked at 4 and three tabs
  // left, the first tab shows.
  const chosen = picked < tabs.length ? picked : 0
  const chosenKey = tabs[chosen]?.key

  // Depends on the key, not the index: when the tabs are put in another order, the same index can
  // mean another type.
  useEffect(() => {
    // A search begins with the type that is on screen.
    SearchContext.current = getModeByKey(chosenKey)
  }, [chosenKey])

  return (
    <Screen
      leftComponent={null}
      centerFill
      centerComponent={<TabTitles tabs={tabs} chosen={chosen} onChoose={setPicked} />}
      rightComponent={<RecordButton />}
    >
      <TabPager
        pages={tabs}
        chosen={chosen}
        onChoose={setPicked}
        renderPage={(tab) => <HomeListScreen tab={tab} />}
      />
    </Screen>
  )
}

/** Leads to the list of all works; while they synchronise, it says so. */
function RecordButton() {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { syncStatus } = useAtomValue(userConfigAtom)
  // Only status 1 puts the spinner in the button's place, so the list of works cannot be opened
  // from here until the status changes.
  if (syncStatus === 1) {
    return (
      <Spinner
        style={styles.syncing}
        accessibilityLabel={t('person_sync_doing')}
        testID="syncing"
      />
    )
  }
  return (
    <IconButton
      name="archive-outline"
      color={colors.activeColor}
      onPress={() => navigation.navigate('PersonItem')}
      accessibilityLabel={t('record')}
      testID="person-item"
    />
  )
}

const useStyles = createStyles(() => ({
  syncing: { width: 44, height: 44 },
}))
