/*
 * Shows the community pages in a pager under their titles and remembers the picked one by its key.
 * The privacy setting takes the follow page away, and the choice is then mapped onto a tab that
 * exists. Without a user, each page is replaced by a login message and the header has no action.
 * One list ref is handed to the page on show, so that a tap on its title or on the bottom tab
 * scrolls the right list.
 */
import { useIsFocused, useScrollToTop } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { type ComponentType, useRef, useState } from 'react'
import { type TextKey, useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import type { RecordListRef } from '@/kit/lists/useListTop'
import { PageMessage } from '@/kit/PageMessage'
import { Screen } from '@/kit/Screen'
import { TabPager } from '@/kit/TabPager'
import { TabTitles } from '@/kit/TabTitles'
import { discoverModeAtom, publicRankAccountIdAtom } from '@/state/community'
import { userInfoAtom } from '@/state/user-info'
import { userSettingAtom } from '@/state/user-setting'
import { navigation } from '@/utils/navigation'
import type { CommunityPageProps } from './CommunityPage'
import { DiscoverScreen } from './discover/DiscoverScreen'
import { FollowTimelineScreen } from './follow/FollowTimelineScreen'
import { SharedListScreen } from './lists/SharedListScreen'

/**
 * The key, not the position, identifies a tab: without the follow page, discover moves from index
 * 1 to 0.
 */
interface CommunityTab {
  key: string
  title: TextKey
  Page: ComponentType<CommunityPageProps>
  /** On the right of the header while the page is shown. */
  Action?: ComponentType
}

/**
 * The two actions are declared further down; that works because function declarations are hoisted,
 * whereas constants would not be ready yet.
 */
const TABS: readonly CommunityTab[] = [
  { key: 'follow', title: 'community_follow', Page: FollowTimelineScreen },
  { key: 'discover', title: 'community_discover', Page: DiscoverScreen, Action: ManageAccounts },
  { key: 'sharedList', title: 'shared_list', Page: SharedListScreen, Action: MoreRankings },
]
/**
 * Filtered once at load, so the pager gets the same array at each render.
 */
const PRIVATE_TABS = TABS.filter(({ key }) => key !== 'follow')

/** What others write and recommend. */
export function CommunityScreen() {
  const t = useText()
  const focused = useIsFocused()
  const { uid } = useAtomValue(userInfoAtom)
  const { privacy } = useAtomValue(userSettingAtom)
  const [picked, setPicked] = useState('follow')
  const list = useRef<RecordListRef>(null)
  // The ref is read when the bottom tab is tapped, so it reaches whichever page holds it at that
  // moment.
  useScrollToTop(list)

  const tabs = privacy ? PRIVATE_TABS : TABS
  // If follow is picked and privacy is switched on, findIndex gives -1; this makes it 0, and
  // discover is shown.
  const chosen = Math.max(
    0,
    tabs.findIndex(({ key }) => key === picked),
  )
  const { key: shown = picked, Action } = tabs[chosen] ?? {}
  // It stays when the other one comes back.
  if (shown !== picked) setPicked(shown)

  // An index outside the tabs keeps the page that is shown.
  const choose = (index: number) => setPicked(tabs[index]?.key ?? shown)
  return (
    <Screen
      leftComponent={null}
      centerFill
      centerComponent={
        <TabTitles
          tabs={tabs.map(({ key, title }) => ({ key, title: t(title) }))}
          chosen={chosen}
          onChoose={(index) => (index === chosen ? list.current?.scrollToTop() : choose(index))}
        />
      }
      rightComponent={uid !== '' && Action && <Action />}
      ground="cards"
      testID="community"
    >
      <TabPager
        pages={tabs}
        chosen={chosen}
        onChoose={choose}
        renderPage={({ key, Page }) =>
          uid === '' ? (
            <PageMessage
              icon="account-outline"
              title={t('login_only')}
              message={t('login_tip')}
              testID="community-guest"
            />
          ) : (
            <Page
              // Nothing of one user is kept for the next.
              key={uid}
              inSight={focused && key === shown}
              ref={key === shown ? list : undefined}
            />
          )
        }
      />
    </Screen>
  )
}

/**
 * The mode is read here and not in the screen, so this subscription renders the button anew
 * without rendering CommunityScreen.
 */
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

function MoreRankings() {
  const t = useText()
  const id = useAtomValue(publicRankAccountIdAtom)
  // The button needs an account to open, so there is none while the id is null.
  if (id === null) return null
  return (
    <Button
      kind="plain"
      title={t('more')}
      onPress={() => navigation.navigate('PlatformAccount', { id })}
      testID="more-rankings"
    />
  )
}
