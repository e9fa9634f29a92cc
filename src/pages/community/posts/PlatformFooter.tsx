/*
 * Fills a post card's foot with the time of publishing at the left and the source at the right.
 * Where the source comes from depends on the content type: type 1 names the note's owner with an
 * avatar, type 4 names the platform if there is one, and the others show the time alone.
 */
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { TimeAgo } from '@/kit/TimeAgo'
import { UserAvatar } from '@/kit/UserAvatar'
import { createStyles } from '@/theme/styles'
import type { PlatformPost } from '@/types/platform'

export interface PlatformFooterProps {
  item: PlatformPost
  /** Opens the account; without it its name is only told. */
  onPress?: (platform: { id: string; name: string }) => void
}

/** When something was published, and by whom. */
export function PlatformFooter({ item, onPress }: PlatformFooterProps) {
  const styles = useStyles()
  // A fragment, so time and source become direct children of the card's foot and are laid out by
  // it. An empty `createdAt` leaves the time out.
  return (
    <>
      {item.createdAt !== '' && <TimeAgo style={styles.time} time={item.createdAt} />}
      {item.content_type === 1 && (
        <UserAvatar
          id={item.feed_data.owner}
          avatar={item.feed_data.avatar}
          nickname={item.feed_data.nickname}
          size={HEIGHT}
          style={styles.source}
          nameStyle={styles.name}
        />
      )}
      {item.content_type === 4 && item.platform && (
        <PlatformName platform={item.platform} onPress={onPress} />
      )}
    </>
  )
}

function PlatformName({
  platform,
  onPress,
}: {
  platform: { id: string; name: string }
  onPress: PlatformFooterProps['onPress']
}) {
  const styles = useStyles()
  // The same text serves both cases; it takes the link colour only when there is something to
  // press.
  const name = (
    <Text style={[styles.name, onPress && styles.link]} numberOfLines={1}>
      {platform.name}
    </Text>
  )
  if (!onPress) return name
  return (
    <Press
      style={styles.source}
      onPress={() => onPress(platform)}
      hitSlop={HIT_SLOP}
      accessibilityRole="link"
      testID="post-platform"
    >
      {name}
    </Press>
  )
}

const HEIGHT = 22
/**
 * Enlarges the touch area without moving the layout: 22 of height plus 11 above and below makes
 * 44.
 */
const HIT_SLOP = { top: 11, bottom: 11, left: 8, right: 8 }

/**
 * In a row, `marginLeft: 'auto'` takes up the free space and so pushes the source to the right,
 * and `flexShrink` lets a long name give way.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  time: { ...fonts.body, lineHeight: HEIGHT, color: colors.quietText, marginRight: 12 },
  source: { flexShrink: 1, marginLeft: 'auto', minHeight: HEIGHT, justifyContent: 'center' },
  name: { ...fonts.body, color: colors.quietText, marginLeft: 'auto' },
  link: { color: colors.brandText },
}))
