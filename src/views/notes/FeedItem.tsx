/*
 * Shows a note as a card in a list and opens its own screen on a tap. The listed note first passes
 * through `useWrittenNote`, and the result feeds the like button, the counts and the card. With a
 * header, author and time stand on top; without one, the time moves to the foot, where the user's
 * own notes also get an edit button. `openFeed` is exported, so a note can be opened without its
 * card.
 */
import { useAtomValue } from 'jotai'
import { memo } from 'react'
import { View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Text } from '@/kit/Text'
import { pressed } from '@/platform/spoken'
import { commentCountsAtom } from '@/state/community'
import { userInfoAtom } from '@/state/user-info'
import { createStyles, useTheme } from '@/theme/styles'
import type { ServerFeed } from '@/types/server'
import { navigation } from '@/utils/navigation'
import { ItemHeader } from './ItemHeader'
import { MovieItemInfo } from './MovieItemInfo'
import { NoteCard, NoteTime } from './NoteCard'
import { useNoteActions } from './note-actions'
import { useLike } from './useLike'
import { useWrittenNote } from './useWrittenNote'

interface FeedItemProps {
  item: ServerFeed
  /** Who has written it; without that the card tells the time, and lets authors edit. */
  showHeader?: boolean
  hideItem?: boolean
  /** Told after the note was deleted from its card. */
  onDelete?: () => void
}

/**
 * Splits the flat note into the two parameters of the screen. The work's part takes its `id` from
 * the note's `item` field and also carries the author; the rest, with the note's own `id`, becomes
 * `feed`, without `time`.
 */
export function openFeed({
  item,
  title,
  owner,
  avatar,
  nickname,
  thumb,
  info,
  influence,
  ...note
}: ServerFeed) {
  const { time: _, ...feed } = note
  const author = { owner, avatar, nickname, thumb }
  navigation.navigate('Feed', { item: { id: item, title, ...author, info, influence }, feed })
}

/** A note of any user in a list. */
export const FeedItem = memo(function FeedItem({
  item: listed,
  showHeader = true,
  hideItem = false,
  onDelete,
}: FeedItemProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  const { uid } = useAtomValue(userInfoAtom)
  // Use `item` below, not `listed`, so that the text, the like and the counts belong to the same
  // state of the note.
  const item = useWrittenNote(listed)
  const { liked, count, toggle } = useLike(item)
  // A count in the shared state goes before the one that came with the list. `??` lets a shared 0
  // stand, where `||` would fall back to the older number.
  const comments = useAtomValue(commentCountsAtom)[item.id] ?? item.comments_count
  const showActions = useNoteActions()

  // The edit button needs both a hidden header and the user's own note. Influence is left out at
  // 0, while likes and comments show their zero.
  const foot = (
    <>
      {!showHeader && <NoteTime time={item.feedTime} feedType={item.feedType} />}
      {!showHeader && item.owner === uid && (
        <Press
          style={styles.edit}
          onPress={() => showActions(item.id, onDelete)}
          hitSlop={HIT_SLOP}
          testID="note-edit"
        >
          <Text style={styles.small}>{` · ${t('edit')}`}</Text>
        </Press>
      )}
      <View style={styles.counts}>
        {item.influence > 0 && (
          <View style={styles.count}>
            <Icon name="broadcast" size={16} color={colors.quietText} />
            <Text style={styles.small}>{item.influence}</Text>
          </View>
        )}
        <Press
          style={styles.count}
          onPress={toggle}
          hitSlop={HIT_SLOP}
          accessibilityLabel={`${t('like')} ${count}`}
          {...pressed(liked)}
          testID="note-like"
        >
          <Icon
            name={liked ? 'cards-heart' : 'cards-heart-outline'}
            size={16}
            color={liked ? LIKED : colors.quietText}
          />
          <Text style={styles.small}>{count}</Text>
        </Press>
        <View
          style={styles.count}
          accessible
          role="img"
          accessibilityLabel={t('note_comments', { count: comments })}
        >
          <Icon name="chat-outline" size={16} color={colors.quietText} />
          <Text style={styles.small}>{comments}</Text>
        </View>
      </View>
    </>
  )
  return (
    <NoteCard
      text={item.content}
      labels={item.labelInfo}
      foot={foot}
      onPress={() => openFeed(item)}
      testID={`feed-${item.id}`}
    >
      {showHeader && <ItemHeader userInfo={item} itemInfo={{ createdAt: item.feedTime }} />}
      {!hideItem && <MovieItemInfo info={item} itemId={item.item} feedId={item.id} />}
    </NoteCard>
  )
})

const LIKED = '#d84b34'
/**
 * Brings the small buttons to a touch size of 44: a minimum height of 28 with 8 above and below,
 * and for the like button a minimum width of 32 with 6 on each side.
 */
const HIT_SLOP = { top: 8, bottom: 8, left: 6, right: 6 }

const useStyles = createStyles(({ colors, fonts }) => ({
  edit: { minHeight: 28, justifyContent: 'center' },
  counts: { flexDirection: 'row', gap: 14, marginLeft: 'auto' },
  count: { flexDirection: 'row', alignItems: 'center', gap: 4, minWidth: 32, minHeight: 28 },
  small: { ...fonts.body, color: colors.quietText },
}))
