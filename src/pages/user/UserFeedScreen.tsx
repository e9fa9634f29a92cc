import { type RouteProp, useRoute } from '@react-navigation/native'
import { View } from 'react-native'
import { CommonHeader } from '@/kit/CommonHeader'
import { HeaderAction } from '@/kit/HeaderAction'
import { byNumber, idOf } from '@/kit/lists/pages'
import { UserAvatar } from '@/kit/UserAvatar'
import { getFeedsByUser } from '@/services/feeds'
import { deletedNotesAtom } from '@/state/community'
import { store } from '@/state/store'
import { createStyles } from '@/theme/styles'
import type { RootParams } from '@/types/routes'
import { navigation } from '@/utils/navigation'
import { UserNotes } from './UserNotes'

const PAGE = 10

const askNotes = (user: string) =>
  byNumber(
    PAGE,
    idOf,
    async (page, size) => {
      const { feeds } = await getFeedsByUser(user, page, size)
      return { list: feeds, hasMore: feeds.length === size }
    },
    ({ id }) => !store.get(deletedNotesAtom).has(id),
  )

/** A user's public notes. */
export function UserFeedScreen() {
  const styles = useStyles()
  const {
    objectId: id,
    avatar,
    nickname,
  } = useRoute<RouteProp<RootParams, 'UserFeed'>>().params.item
  return (
    <View style={styles.page} testID="user-feed">
      <View style={styles.bar}>
        <CommonHeader
          title={nickname}
          centerComponent={<UserAvatar avatar={avatar} nickname={nickname} size={35} />}
          rightComponent={
            <HeaderAction
              title="TA的记录"
              onPress={() => navigation.navigate('UserInfo', { id, info: { avatar } })}
              testID="user-feed-works"
            />
          }
        />
      </View>
      <UserNotes key={id} ask={askNotes(id)} emptyText="正在酝酿中～" />
    </View>
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.background },
  bar: { borderBottomWidth: 1, borderBottomColor: colors.border },
}))
