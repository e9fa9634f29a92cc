import { useIsFocused, useScrollToTop } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { type ComponentType, useRef, useState } from 'react'
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { CommonHeader } from '@/kit/CommonHeader'
import { EmptyView } from '@/kit/lists/EmptyView'
import type { RecordListRef } from '@/kit/lists/useListTop'
import { TabPager } from '@/kit/TabPager'
import { TabTitles } from '@/kit/TabTitles'
import { discoverModeAtom } from '@/state/community'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { createStyles } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import type { CommunityPageProps } from './CommunityPage'
import { DiscoverScreen } from './discover/DiscoverScreen'
import { FollowTimelineScreen } from './follow/FollowTimelineScreen'

interface CommunityTab {
  key: string
  title: TextKey
  Page: ComponentType<CommunityPageProps>
  /** On the right of the header while the page is shown. */
  Action?: ComponentType
}

const FOLLOW: CommunityTab = {
  key: 'follow',
  title: 'community_follow',
  Page: FollowTimelineScreen,
}
const DISCOVER: CommunityTab = {
  key: 'discover',
  title: 'community_discover',
  Page: DiscoverScreen,
  Action: ManageAccounts,
}

const TABS = [FOLLOW, DISCOVER]
const PRIVATE_TABS = TABS.filter((tab) => tab !== FOLLOW)

/** What others write and recommend. */
export function CommunityScreen() {
  const styles = useStyles()
  const t = useText()
  const focused = useIsFocused()
  const { uid } = useAtomValue(userInfoAtom)
  const { privacy } = useAtomValue(userSettingAtom)
  const [picked, setPicked] = useState(FOLLOW)
  const list = useRef<RecordListRef>(null)
  useScrollToTop(list)

  const tabs = privacy ? PRIVATE_TABS : TABS
  const chosen = Math.max(0, tabs.indexOf(picked))
  const shown = tabs[chosen] ?? DISCOVER
  // It stays when the other one comes back.
  if (shown !== picked) setPicked(shown)

  const choose = (index: number) => {
    if (index === chosen) list.current?.scrollToTop()
    else setPicked(tabs[index] ?? shown)
  }
  return (
    <View style={styles.page} testID="community">
      <CommonHeader
        leftComponent={null}
        centerFill
        centerComponent={
          <TabTitles
            tabs={tabs.map(({ key, title }) => ({ key, title: t(title) }))}
            chosen={chosen}
            onChoose={choose}
          />
        }
        rightComponent={uid !== '' && shown.Action && <shown.Action />}
      />
      <TabPager
        pages={tabs}
        chosen={chosen}
        onChoose={(index) => setPicked(tabs[index] ?? shown)}
        renderPage={(tab) =>
          uid === '' ? (
            <EmptyView text={t('login_tip')} />
          ) : (
            <tab.Page
              // Nothing of one user is kept for the next.
              key={uid}
              inSight={focused && tab === shown}
              ref={tab === shown ? list : undefined}
            />
          )
        }
      />
    </View>
  )
}

function ManageAccounts() {
  const t = useText()
  const mode = useAtomValue(discoverModeAtom)
  if (mode !== 'feed') return null
  return (
    <Button
      kind="plain"
      title={t('platform_manage')}
      onPress={() => navigation.navigate('DiscoverAccounts')}
      testID="manage-accounts"
    />
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.background },
}))
