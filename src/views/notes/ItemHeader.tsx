/*
 * Shows an author's avatar, name and the age of what they wrote as one button that opens their
 * user page. It reads no state and draws only what it is given.
 */
import { View } from 'react-native'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { TimeAgo } from '@/kit/TimeAgo'
import { UserAvatar } from '@/kit/UserAvatar'
import { createStyles } from '@/theme/styles'
import type { ServerFeed } from '@/types/server'
import { navigation } from '@/utils/navigation'

interface ItemHeaderProps {
  /**
   * Only these three fields are needed, so a whole note can be passed, as FeedItem does.
   */
  userInfo: Pick<ServerFeed, 'owner' | 'avatar' | 'nickname'>
  itemInfo: { createdAt: string }
}

/** Who has written something, and how long ago. */
export function ItemHeader({ userInfo, itemInfo }: ItemHeaderProps) {
  const styles = useStyles()
  const { owner, avatar, nickname } = userInfo
  // The avatar goes along with the id, so the user page has it from the start.
  const open = () => navigation.navigate('UserInfo', { id: owner, info: { avatar } })
  return (
    <Press style={styles.row} onPress={open} accessibilityLabel={nickname} testID="note-author">
      <UserAvatar avatar={avatar} />
      <View style={styles.texts}>
        <Text numberOfLines={1}>{nickname}</Text>
        <TimeAgo style={styles.time} time={itemInfo.createdAt} />
      </View>
    </Press>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 44 },
  texts: { flexShrink: 1, gap: 2 },
  time: { ...fonts.body, color: colors.quietText },
}))
