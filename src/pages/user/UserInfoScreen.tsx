import { useState } from 'react'
import { View } from 'react-native'
import { type TextKey, useText } from '@/i18n/i18n'
import { TabPager } from '@/kit/TabPager'
import { TabTitles } from '@/kit/TabTitles'
import { useParams } from '@/kit/useParams'
import { createStyles } from '@/theme/styles'
import { ProfileHeader } from './ProfileHeader'
import { UserInfoFeeds } from './UserInfoFeeds'
import { UserInfoItems } from './UserInfoItems'
import { UserInfoRank } from './UserInfoRank'
import { useProfile } from './useProfile'

const TABS = [
  { key: 'item', title: 'record', Page: UserInfoItems },
  { key: 'feed', title: 'user_info_feed', Page: UserInfoFeeds },
  { key: 'rank', title: 'tab_rank', Page: UserInfoRank },
] as const satisfies readonly { key: string; title: TextKey; Page: unknown }[]

/** What a user shows to everybody: their works, notes and lists. */
export function UserInfoScreen() {
  const { id } = useParams('UserInfo')
  return <Profile key={id} id={id} />
}

function Profile({ id }: { id: string }) {
  const styles = useStyles()
  const t = useText()
  const [chosen, setChosen] = useState(0)
  const { catchUp, ...profile } = useProfile(id)
  return (
    <View style={styles.page} testID="profile">
      <ProfileHeader id={id} {...profile} />
      <View style={styles.panel}>
        <View>
          <TabTitles
            tabs={TABS.map(({ key, title }) => ({ key, title: t(title) }))}
            chosen={chosen}
            onChoose={setChosen}
          />
        </View>
        <TabPager
          pages={TABS}
          chosen={chosen}
          onChoose={setChosen}
          renderPage={({ Page }) => <Page id={id} onLoad={catchUp} />}
        />
      </View>
    </View>
  )
}

const CURVE = 20

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.background },
  panel: {
    flex: 1,
    marginTop: -CURVE,
    paddingTop: 6,
    borderTopLeftRadius: CURVE,
    borderTopRightRadius: CURVE,
    backgroundColor: colors.background,
    overflow: 'hidden',
  },
}))
