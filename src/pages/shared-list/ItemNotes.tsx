import { FlatList, StyleSheet, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Icon, type IconName } from '@/kit/icons/Icon'
import { Loading } from '@/kit/Loading'
import { EmptyView } from '@/kit/lists/EmptyView'
import { useCloseDialog } from '@/kit/overlays/Dialog'
import { Press } from '@/kit/Press'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { TimeAgo } from '@/kit/TimeAgo'
import { UserAvatar } from '@/kit/UserAvatar'
import { createStyles, useTheme } from '@/theme/styles'
import type { SharedListMember, SharedListNote } from '@/types/shared-list'
import { navigation } from '@/utils/navigation'
import { excerpt } from '@/utils/text'
import { MemberAvatar } from './MemberAvatar'
import { nameOfMember } from './members'
import type { useItemNotes } from './useItemNotes'

interface Props {
  notes: ReturnType<typeof useItemNotes>
  members: readonly SharedListMember[]
}

/** The members' notes on a work of the list. */
export function ItemNotes({ notes: { state, notes, load }, members }: Props) {
  const styles = useStyles()
  const t = useText()
  const isFirst = notes.length === 0
  if (isFirst && (state === 'new' || state === 'loading')) return <Loading />
  if (isFirst && state === 'failed') {
    return (
      <Press style={styles.retry} onPress={() => void load()} testID="item-notes-retry">
        <Text style={styles.quiet}>{t('shared_list_feed_failed')}</Text>
      </Press>
    )
  }
  return (
    <FlatList
      data={notes}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <NoteCard note={item} member={members.find(({ userId }) => userId === item.userId)} />
      )}
      onEndReached={isFirst ? undefined : () => void load()}
      onEndReachedThreshold={0.3}
      contentContainerStyle={styles.notes}
      ListEmptyComponent={<EmptyView text={t('shared_list_feed_empty')} />}
      ListFooterComponent={state === 'loading' ? <Spinner style={styles.more} /> : null}
      testID="item-notes"
    />
  )
}

interface NoteCardProps {
  note: SharedListNote
  /** Missing when the author has left the list. */
  member: SharedListMember | undefined
}

function NoteCard({ note, member }: NoteCardProps) {
  const styles = useStyles()
  const t = useText()
  const close = useCloseDialog()
  const text = excerpt(note.content.replace(/\r\n|\r|\n/g, ' '))
  const open = () => {
    close()
    navigation.navigate('Feed', { feed: { id: note.id } })
  }
  return (
    <View style={styles.card} testID="item-note">
      <View style={styles.author}>
        {member ? <MemberAvatar member={member} size={28} /> : <UserAvatar size={28} />}
        <Text style={styles.name} numberOfLines={1}>
          {member ? nameOfMember(member, t) : note.userId}
        </Text>
      </View>
      <Press style={styles.body} onPress={open} testID="item-note-open">
        <Text style={!text && styles.quiet} numberOfLines={5}>
          {text || t('shared_list_feed_image_only')}
        </Text>
        <View style={styles.foot}>
          <TimeAgo style={styles.time} numberOfLines={1} time={note.feedTime || note.createdAt} />
          <Count icon="cards-heart-outline" count={note.likes_count} />
          <Count icon="chat-outline" count={note.comments_count} />
        </View>
      </Press>
    </View>
  )
}

function Count({ icon, count }: { icon: IconName; count: number }) {
  const styles = useStyles()
  const { colors } = useTheme()
  return (
    <View style={styles.count}>
      <Icon name={icon} size={16} color={colors.quietText} />
      <Text style={styles.number}>{count}</Text>
    </View>
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  notes: { flexGrow: 1, paddingHorizontal: 16 },
  retry: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24 },
  quiet: { color: colors.quietText },
  card: {
    paddingVertical: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.entryLine,
  },
  author: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { ...fonts.subtitle, flexShrink: 1, fontWeight: '500' },
  body: { gap: 8, paddingTop: 8 },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  time: { ...fonts.body, flex: 1, color: colors.quietText },
  count: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  number: { ...fonts.body, color: colors.quietText },
  more: { height: 50 },
}))
