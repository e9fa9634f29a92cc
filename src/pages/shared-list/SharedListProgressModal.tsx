/*
 * Shows one work in a dialog with two tabs: how far each member is, and the notes on the work. The
 * progress arrives ready through the props and is sorted for display, while the notes are loaded
 * by useItemNotes when their tab is first chosen. The notes' state lives above both tabs, so
 * changing tabs doesn't lose it.
 */
import { useState } from 'react'
import { ScrollView, useWindowDimensions, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Dialog } from '@/kit/overlays/Dialog'
import { TabTitles } from '@/kit/TabTitles'
import { Text } from '@/kit/Text'
import { createStyles } from '@/theme/styles'
import type { SharedListItem, SharedListMember } from '@/types/shared-list'
import { ProgressBar } from '@/views/shared-lists/ProgressBar'
import {
  getProgressRatio,
  getProgressStep,
  type Progress,
  type ProgressState,
  sortMembersByProgress,
} from '@/views/shared-lists/progress'
import { ItemNotes } from './ItemNotes'
import { MemberAvatar } from './MemberAvatar'
import { nameOfMember } from './members'
import { useItemNotes } from './useItemNotes'
import { STATE_KEYS } from './WorkRow'

interface Props {
  listId: string
  /** Null while the dialog is closed. */
  item: SharedListItem | null
  members: readonly SharedListMember[]
  progressByUser: Record<string, Progress> | undefined
  onClose: () => void
}

/** How far each member is with one work, and what they have written about it. */
export function SharedListProgressModal({ item, onClose, ...props }: Props) {
  // The content needs only the id of the work. It is unmounted when the item becomes null, so the
  // next opening begins on the first tab.
  return (
    <Dialog
      visible={item !== null}
      bottom
      width="95%"
      onDismiss={onClose}
      accessibilityLabel={item?.title}
      testID="progress-dialog"
    >
      {item && <Content {...props} itemId={item.id} />}
    </Dialog>
  )
}

/**
 * The nullable item is replaced by a plain id, so nothing further down has to deal with a closed
 * dialog.
 */
interface ContentProps extends Omit<Props, 'item' | 'onClose'> {
  itemId: string
}

/**
 * Both tabs get this share of the window's height, so the sheet keeps its size when the tab
 * changes: a window 800 high gives 440. It may still shrink if the dialog has less room.
 */
const SHARE_OF_WINDOW = 0.55

function Content({ listId, itemId, members, progressByUser }: ContentProps) {
  const t = useText()
  const { height } = useWindowDimensions()
  const [tab, setTab] = useState(0)
  // Called here and not in the notes tab, which is unmounted whenever the progress tab is shown.
  const notes = useItemNotes(listId, itemId)
  const tabs = [
    { key: 'progress', title: t('shared_list_tab_progress') },
    { key: 'feeds', title: t('shared_list_tab_feeds') },
  ]
  // Loads only while the notes are in the state 'new'. Coming back to the tab after that shows
  // what is there and sends no second request from here.
  const choose = (index: number) => {
    setTab(index)
    if (index === 1 && notes.state === 'new') void notes.load()
  }
  return (
    <>
      <View>
        <TabTitles tabs={tabs} chosen={tab} onChoose={choose} />
      </View>
      <View style={{ height: Math.round(height * SHARE_OF_WINDOW), flexShrink: 1 }}>
        {tab === 0 ? (
          <States members={members} progressByUser={progressByUser} />
        ) : (
          <ItemNotes notes={notes} members={members} />
        )}
      </View>
    </>
  )
}

/**
 * The state comes from the sorting, but the raw progress is looked up again by user id, because
 * the row needs it for the step and the bar. It is undefined if the member has no entry or no
 * progress was given.
 */
function States({ members, progressByUser }: Pick<Props, 'members' | 'progressByUser'>) {
  const styles = useStyles()
  return (
    <ScrollView contentContainerStyle={styles.rows}>
      {sortMembersByProgress(members, progressByUser).map(({ member, state }) => (
        <StateRow
          key={member.userId}
          member={member}
          state={state}
          progress={progressByUser?.[member.userId]}
        />
      ))}
    </ScrollView>
  )
}

interface StateRowProps {
  member: SharedListMember
  state: ProgressState
  progress: Progress | undefined
}

function StateRow({ member, state, progress }: StateRowProps) {
  const styles = useStyles()
  const t = useText()
  // Asked for only while the work is being done, so a finished or untouched work shows its state
  // alone. Without a ratio, the step and the bar are both left out.
  const ratio = state === 'doing' ? getProgressRatio(progress) : null
  // False for the other states, which React Native skips in a style array. The name and the state
  // are greyed together.
  const dimmed = state === 'unmapped' && styles.dimmed
  return (
    <View style={styles.row} testID="member-progress">
      <MemberAvatar member={member} />
      <Text style={[styles.name, dimmed]} numberOfLines={1}>
        {nameOfMember(member, t)}
      </Text>
      <View style={styles.state}>
        <Text style={[styles.stateText, dimmed]}>
          {t(STATE_KEYS[state])}
          {ratio && <Text style={styles.step}>{`  ${getProgressStep(progress)}`}</Text>}
        </Text>
        {ratio && <ProgressBar percent={ratio.percent} style={styles.bar} />}
      </View>
    </View>
  )
}

/**
 * The bar has a fixed width, so its filled part can be compared from member to member whatever the
 * length of the texts.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  rows: { paddingHorizontal: 16 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 56 },
  name: { flex: 1 },
  dimmed: { color: colors.quietText },
  state: { alignItems: 'flex-end', gap: 6 },
  stateText: { ...fonts.subtitle, textAlign: 'right' },
  step: { ...fonts.subtitle, color: colors.quietText, fontVariant: ['tabular-nums'] },
  bar: { width: 96, height: 4 },
}))
