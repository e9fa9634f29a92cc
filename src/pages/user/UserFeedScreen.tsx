import { View } from 'react-native'
import { CommonHeader } from '@/kit/CommonHeader'
import { HeaderAction } from '@/kit/HeaderAction'
import { Screen } from '@/kit/Screen'
import { UserAvatar } from '@/kit/UserAvatar'
import { useParams } from '@/kit/useParams'
import { getFeedsByUser } from '@/services/feeds'
import { createStyles } from '@/theme/styles'
import { navigation } from '@/utils/navigation'
import { notesByNumber } from '@/views/notes/notes-by-number'
import { UserNotes } from './UserNotes'

/** A user's public notes. */
export function UserFeedScreen() {
  const styles = useStyles()
  const { objectId: id, avatar, nickname } = useParams('UserFeed').item
  return (
    <Screen
      ground="cards"
      header={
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
      }
      testID="user-feed"
    >
      <UserNotes
        key={id}
        ask={notesByNumber((page, size) => getFeedsByUser(id, page, size))}
        emptyText="正在酝酿中～"
      />
    </Screen>
  )
}

const useStyles = createStyles(({ colors }) => ({
  bar: { borderBottomWidth: 1, borderBottomColor: colors.border },
}))
