/*
 * Ranks the members by their progress through all works of a list and draws one row for each in a
 * dialog. The caller hands over the works, the members and the progress map; sortMembersByOverall
 * turns them into ordered pairs of a member and their totals. The rows only display these totals
 * and keep no state.
 */
import { ScrollView, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Dialog } from '@/kit/overlays/Dialog'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { SharedListItem, SharedListMember } from '@/types/shared-list'
import { ProgressBar } from '@/views/shared-lists/ProgressBar'
import {
  type MemberOverall,
  type SharedListProgressMap,
  sortMembersByOverall,
} from '@/views/shared-lists/progress'
import { MemberAvatar } from './MemberAvatar'
import { nameOfMember, roleKeyOf } from './members'

/**
 * Apart from visible and onClose, these are the props of the dialog as well, so the rest of its
 * props can be spread onto the content unchanged.
 */
interface ContentProps {
  items: readonly SharedListItem[]
  members: readonly SharedListMember[]
  progressMap: SharedListProgressMap
  currentUid: string
  ownerId: string
}

interface Props extends ContentProps {
  visible: boolean
  onClose: () => void
}

/** How far each member is with the whole list, the best first. */
export function SharedListOverallModal({ visible, onClose, ...content }: Props) {
  const t = useText()
  return (
    <Dialog
      visible={visible}
      bottom
      width="95%"
      onDismiss={onClose}
      accessibilityLabel={t('shared_list_members')}
      testID="overall-dialog"
    >
      <Content {...content} />
    </Dialog>
  )
}

/**
 * The order is worked out anew on each render, so a change in the works, the members or the
 * progress can move rows. Keys made from the user ids let React move a row along with its member.
 */
function Content({ items, members, progressMap, currentUid, ownerId }: ContentProps) {
  const styles = useStyles()
  return (
    <ScrollView style={styles.list} contentContainerStyle={styles.rows}>
      {sortMembersByOverall(members, items, progressMap).map(({ member, overall }) => (
        <Row
          key={member.userId}
          member={member}
          overall={overall}
          isUser={member.userId === currentUid}
          ownerId={ownerId}
        />
      ))}
    </ScrollView>
  )
}

interface RowProps {
  member: SharedListMember
  overall: MemberOverall
  isUser: boolean
  ownerId: string
}

/**
 * The same totals appear twice: with done 3 and total 12 the text reads 3/12, while the bar gets
 * the percent that came with them and nothing is calculated here.
 */
function Row({ member, overall: { done, total, percent }, isUser, ownerId }: RowProps) {
  const styles = useStyles()
  const t = useText()
  // The key can be missing for a member, and then no tag is drawn beside the name.
  const role = roleKeyOf(member, ownerId)
  return (
    <View style={styles.row} testID="member-overall">
      <MemberAvatar member={member} />
      <View style={styles.texts}>
        <View style={styles.line}>
          <Text style={[styles.name, isUser && styles.user]} numberOfLines={1}>
            {nameOfMember(member, t)}
          </Text>
          {role && (
            <View style={styles.tag}>
              <Text style={styles.tagText} numberOfLines={1}>
                {t(role)}
              </Text>
            </View>
          )}
          <Text style={styles.numbers}>{`${done}/${total}`}</Text>
        </View>
        <ProgressBar percent={percent} />
      </View>
    </View>
  )
}

/**
 * In a narrow line only the name gives way, since the tag and the numbers must not shrink. The
 * numbers take the spare width and align right, and digits of equal width keep them in line from
 * row to row. The list takes the height of its rows but may shrink, and then it scrolls.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  list: { flexGrow: 0, flexShrink: 1 },
  rows: { paddingHorizontal: 16 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 64 },
  texts: { flex: 1, gap: 8 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1 },
  user: { fontWeight: '700' },
  tag: {
    flexShrink: 0,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 6,
    backgroundColor: colors.entryInner,
  },
  tagText: { ...fonts.content, color: colors.quietText },
  numbers: {
    ...fonts.subtitle,
    flexGrow: 1,
    flexShrink: 0,
    textAlign: 'right',
    color: colors.quietText,
    fontVariant: ['tabular-nums'],
  },
}))
