/*
 * Lists the members kept in sharedListMembersAtom and lets their roles be changed or the members
 * be removed. A tap on a row's role opens an action sheet, which leads to changeRole or, after a
 * confirmation, to remove. Both mark the row as busy, wait for the server and touch the shared
 * state only when it has agreed. They do so through change, which also announces the new members
 * in sharedListChangeAtom.
 */
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { column } from '@/kit/frames'
import { Icon } from '@/kit/icons/Icon'
import { Press } from '@/kit/Press'
import { Screen } from '@/kit/Screen'
import { Text } from '@/kit/Text'
import { UserAvatar } from '@/kit/UserAvatar'
import { useParams } from '@/kit/useParams'
import { removeSharedListMember, updateSharedListMemberRole } from '@/services/shared-lists'
import { sharedListChangeAtom, sharedListMembersAtom } from '@/state/hand-over'
import { store } from '@/state/store'
import { createStyles, useTheme } from '@/theme/styles'
import {
  SHARED_LIST_ROLE_EDITOR,
  SHARED_LIST_ROLE_VIEWER,
  type SharedListMember,
} from '@/types/shared-list'
import { ActionSheet, Alert } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { hasEnded, nameOfMember } from './members'

/**
 * The order must match the first two options of the action sheet, because the chosen index is
 * looked up here: 0 is the viewer and 1 the editor.
 */
const ROLES = [SHARED_LIST_ROLE_VIEWER, SHARED_LIST_ROLE_EDITOR] as const

/** Where the owner of a shared list says what each member may do. */
export function SharedListMembersScreen() {
  const styles = useStyles()
  const t = useText()
  const { bottom } = useSafeAreaInsets()
  const { listId, owner } = useParams('SharedListMembers')
  const members = useAtomValue(sharedListMembersAtom)
  /** Whose role is being changed, or who is being removed. */
  const [busy, setBusy] = useState('')

  // Reads the members from the store at the moment of the call, not from the last render: a
  // request has been awaited in between, and an older array would undo changes made meanwhile.
  // Both atoms get the same new array, so this screen and whoever reads the change agree.
  const change = (next: (now: readonly SharedListMember[]) => SharedListMember[]) => {
    const changed = next(store.get(sharedListMembersAtom))
    store.set(sharedListMembersAtom, changed)
    store.set(sharedListChangeAtom, { id: listId, members: changed })
  }
  // The row keeps its old role until the server has answered, so after a failure there is nothing
  // to roll back and a message is enough.
  const changeRole = async (userId: string, role: (typeof ROLES)[number]) => {
    setBusy(userId)
    const { error } = await updateSharedListMemberRole(listId, userId, role)
    setBusy('')
    if (error) showMsg(t('shared_list_save_fail'))
    else {
      // Only the matching member is copied with the new role; the others keep their objects and
      // their places.
      change((now) =>
        now.map((member) => (member.userId === userId ? { ...member, role } : member)),
      )
    }
  }
  const remove = async (userId: string) => {
    setBusy(userId)
    const { error } = await removeSharedListMember(listId, userId)
    setBusy('')
    // An error that hasEnded accepts is treated like a success, and the row goes. Any other error
    // leaves the member in the list and shows the message. Filtering by id does no harm if the
    // member has already gone from the store.
    if (error && !hasEnded(error)) showMsg(t('shared_list_save_fail'))
    else change((now) => now.filter((member) => member.userId !== userId))
  }
  const chooseRole = ({ userId, role }: SharedListMember) => {
    // The index of the present role in ROLES, used to mark the option in the sheet. A role other
    // than editor counts as viewer.
    const present = role === SHARED_LIST_ROLE_EDITOR ? 1 : 0
    ActionSheet.show({
      options: [
        [t('shared_list_role_viewer'), t('shared_list_role_viewer_desc')],
        [t('shared_list_role_editor'), t('shared_list_role_editor_desc')],
        { label: t('shared_list_remove_member'), destructive: true },
      ],
      selectedIndex: present,
      onPress: (index) => {
        // The third option has no counterpart in ROLES, so index 2 gives undefined and means
        // removal. For an editor, present is 1: choosing 0 sends the viewer role, while choosing 1
        // again sends nothing.
        const chosen = ROLES[index]
        if (chosen === undefined) {
          Alert.show({
            title: t('shared_list_remove_member'),
            message: t('shared_list_remove_member_confirm'),
            // The request starts only here, after the confirmation; closing the sheet or the alert
            // without confirming changes nothing.
            onConfirm: () => void remove(userId),
          })
        } else if (index !== present) void changeRole(userId, chosen)
      },
    })
  }

  const count = t('shared_list_member_count', { count: members.length })
  return (
    <Screen title={`${t('shared_list_members')} · ${count}`} testID="shared-list-members">
      <ScrollView contentContainerStyle={[styles.list, { paddingBottom: bottom + 16 }]}>
        {members.map((member) => (
          <MemberRow
            key={member.userId}
            member={member}
            isOwner={member.userId === owner}
            busy={member.userId === busy}
            onRole={() => chooseRole(member)}
          />
        ))}
      </ScrollView>
    </Screen>
  )
}

interface MemberRowProps {
  member: SharedListMember
  isOwner: boolean
  busy: boolean
  onRole: () => void
}

/**
 * The owner's row shows plain text in place of the button, so the sheet can't be opened for the
 * owner, who can therefore be neither given another role nor removed here. For the others the
 * button is disabled while their own request is running.
 */
function MemberRow({ member, isOwner, busy, onRole }: MemberRowProps) {
  const styles = useStyles()
  const { colors } = useTheme()
  const t = useText()
  // For a deactivated member the id is withheld from the avatar, while the picture and the name
  // are still passed on.
  const { userId, avatar, role, deactivated } = member
  const name = nameOfMember(member, t)
  // As in chooseRole, whoever is not an editor is shown as a viewer, so the label and the marked
  // option agree.
  const isEditor = role === SHARED_LIST_ROLE_EDITOR
  const roleName = t(isEditor ? 'shared_list_role_editor' : 'shared_list_role_viewer')
  return (
    <View style={styles.row} testID="list-member">
      <UserAvatar
        id={deactivated ? undefined : userId}
        avatar={avatar}
        nickname={name}
        size={44}
        style={styles.person}
        nameStyle={styles.name}
      />
      {isOwner ? (
        <Text style={[styles.role, styles.quiet]}>{t('shared_list_member_owner')}</Text>
      ) : (
        <Press
          style={styles.button}
          onPress={onRole}
          disabled={busy}
          accessibilityLabel={`${name}, ${roleName}`}
          testID="member-role"
        >
          <Text style={[styles.role, !isEditor && styles.quiet]}>{roleName}</Text>
          <Icon name="chevron-down" size={18} color={colors.quietText} />
        </Press>
      )}
    </View>
  )
}

/**
 * The row has no height or padding of its own: the person's minimum of 64 gives it its height, and
 * the role button stays at least 44 high for the finger.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  list: { ...column, paddingHorizontal: 16 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.entryLine,
  },
  person: { flex: 1, gap: 12, minHeight: 64 },
  name: { ...fonts.title },
  button: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  role: { ...fonts.subtitle },
  quiet: { color: colors.quietText },
}))
