import { StackActions, useNavigation, useRoute } from '@react-navigation/native'
import { useAtomValue, useSetAtom } from 'jotai'
import { useLayoutEffect, useState } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { FormScrollView } from '@/kit/FormScrollView'
import { column } from '@/kit/frames'
import { Image } from '@/kit/Image'
import { Input } from '@/kit/Input'
import { Screen } from '@/kit/Screen'
import { SettingGroup } from '@/kit/SettingGroup'
import { SettingRow } from '@/kit/SettingRow'
import { Spinner } from '@/kit/Spinner'
import { Text } from '@/kit/Text'
import { UserAvatar } from '@/kit/UserAvatar'
import { useAlone } from '@/kit/useAlone'
import { useLeave } from '@/kit/useLeave'
import { useParams } from '@/kit/useParams'
import { createSharedList, dissolveSharedList, updateSharedList } from '@/services/shared-lists'
import { sharedListChangeAtom, sharedListMembersAtom } from '@/state/hand-over'
import { createStyles } from '@/theme/styles'
import { useAppSize } from '@/theme/useAppSize'
import type { SharedListForm, SharedListInvite, SharedListMember } from '@/types/shared-list'
import { getImageUrl } from '@/utils/images'
import { ActionSheet, Alert } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { newListFailure } from '@/views/shared-lists/new-list-failure'
import { CoverPicker } from './CoverPicker'
import { InviteRow } from './InviteRow'
import { changesOf } from './list-patch'
import { hasEnded } from './members'
import { useCover } from './useCover'

const MOST_TITLE = 40
const MOST_DESCRIPTION = 60

const NEW: SharedListForm = { title: '', description: '', cover: '', visibility: 0 }
const NO_INVITE: SharedListInvite = { inviteCode: '', inviteExpireAt: '' }
const NOBODY: readonly SharedListMember[] = []

/** Makes a shared list, or changes what its owner says about it. */
export function SharedListEditScreen() {
  const styles = useStyles()
  const t = useText()
  const navigation = useNavigation()
  const leave = useLeave()
  const { bottom } = useSafeAreaInsets()
  const { key: ownKey } = useRoute()
  const { list, items = [], members: given = NOBODY } = useParams('SharedListEdit') ?? {}
  /** As the server has it from this form. */
  const [saved, setSaved] = useState<SharedListForm>(list ?? NEW)
  const [title, setTitle] = useState(saved.title)
  const [description, setDescription] = useState(saved.description)
  const [visibility, setVisibility] = useState(saved.visibility)
  const [invite, setInvite] = useState<SharedListInvite>(list ?? NO_INVITE)
  const cover = useCover(saved.cover, items)
  const { busy, alone } = useAlone()
  const setMembers = useSetAtom(sharedListMembersAtom)
  const showChange = useSetAtom(sharedListChangeAtom)
  useLayoutEffect(() => setMembers(given), [given, setMembers])

  const isPending = visibility === 0 && saved.visibility === 1
  const chooseVisibility = () =>
    ActionSheet.show({
      options: [
        [t('shared_list_visibility_public'), t('shared_list_visibility_public_desc')],
        [t('shared_list_visibility_private'), t('shared_list_visibility_private_desc')],
      ],
      selectedIndex: visibility,
      onPress: (index) => setVisibility(index === 1 ? 1 : 0),
    })

  const update = async (id: string, form: SharedListForm) => {
    const changes = changesOf(saved, form)
    if (Object.keys(changes).length === 0) return leave()
    const { data: renewed } = await updateSharedList(id, changes)
    if (!renewed) {
      showMsg(t('shared_list_save_fail'))
      return false
    }
    showChange({ id, form: changes })
    const leaves = leave()
    if (renewed.inviteCode) {
      setInvite(renewed)
      showMsg(t('shared_list_invite_renewed'))
    } else if (!leaves) showMsg(t('save_success'))
    // The form stays when the user is looking at the members.
    setSaved(form)
    return leaves
  }
  const create = async (form: SharedListForm) => {
    const { data, error } = await createSharedList(form)
    if (!data) {
      showMsg(newListFailure(t, error, t('shared_list_create_fail')))
      return false
    }
    // Even under another screen: a form that is still there could make the list twice.
    const stack = navigation.getState()
    if (stack?.routes.some(({ key }) => key === ownKey)) {
      const open = StackActions.replace('SharedListDetail', { listId: data.id })
      navigation.dispatch({ ...open, target: stack.key })
    }
    return true
  }
  const submit = async () => {
    const form = {
      title: title.trim(),
      description: description.trim(),
      cover: cover.address,
      visibility,
    }
    if (form.title) return list ? update(list.id, form) : create(form)
    showMsg(t('shared_list_name_required'))
    return false
  }
  const dissolve = async (listId: string) => {
    const { error } = await dissolveSharedList(listId)
    if (error && !hasEnded(error)) {
      showMsg(t('shared_list_save_fail'))
      return false
    }
    // With the page of the list, which is no more.
    const leaves = navigation.isFocused()
    if (leaves) navigation.dispatch(StackActions.pop(2))
    return leaves
  }
  const askToDissolve = (listId: string) =>
    Alert.show({
      title: t('shared_list_dissolve'),
      message: t('shared_list_dissolve_confirm'),
      onConfirm: () => void alone(() => dissolve(listId)),
    })

  return (
    <Screen
      title={t(list ? 'shared_list_edit' : 'shared_list_create')}
      ground="soft"
      testID="shared-list-editor"
    >
      <FormScrollView contentContainerStyle={styles.content}>
        <SettingGroup title={t('shared_list_title_label')}>
          <Input
            style={styles.title}
            value={title}
            onChangeText={setTitle}
            held={busy}
            maxLength={MOST_TITLE}
            placeholder={t('shared_list_name_input')}
            accessibilityLabel={t('shared_list_title_label')}
            testID="shared-list-name"
          />
        </SettingGroup>
        <SettingGroup title={t('shared_list_desc_label')}>
          <View>
            <Input
              style={styles.description}
              value={description}
              onChangeText={setDescription}
              held={busy}
              maxLength={MOST_DESCRIPTION}
              multiline
              placeholder={t('shared_list_desc_placeholder')}
              accessibilityLabel={t('shared_list_desc_label')}
              testID="shared-list-description"
            />
            <Text style={styles.counter} testID="shared-list-counter">
              {`${description.length}/${MOST_DESCRIPTION}`}
            </Text>
          </View>
        </SettingGroup>
        <SettingGroup>
          <SettingRow
            title={t('shared_list_cover_label')}
            onPress={cover.choose}
            disabled={busy || cover.uploading}
            value={cover.address || cover.uploading ? undefined : t('shared_list_cover_none')}
            picture={
              cover.uploading ? (
                <Spinner />
              ) : (
                cover.address && (
                  <Image
                    source={{ uri: getImageUrl({ image: cover.address }) }}
                    style={styles.cover}
                  />
                )
              )
            }
            testID="shared-list-cover"
          />
          <SettingRow
            title={t('shared_list_visibility')}
            value={t(
              visibility === 1 ? 'shared_list_visibility_private' : 'shared_list_visibility_public',
            )}
            onPress={chooseVisibility}
            disabled={busy}
            testID="shared-list-visibility"
          />
          {list && visibility === 0 && (
            <InviteRow
              listId={list.id}
              invite={invite}
              onRenew={setInvite}
              title={title || list.title}
              isPending={isPending}
            />
          )}
          {list && (
            <MembersRow
              onPress={() =>
                navigation.navigate('SharedListMembers', { listId: list.id, owner: list.owner })
              }
            />
          )}
        </SettingGroup>
      </FormScrollView>
      <View style={[styles.foot, { paddingBottom: bottom + 12 }]}>
        {list && (
          <Button
            kind="destructive"
            title={t('shared_list_dissolve')}
            onPress={() => askToDissolve(list.id)}
            disabled={busy}
            style={styles.dissolve}
            testID="shared-list-dissolve"
          />
        )}
        <Button
          title={t(list ? 'feed_input_pub_update' : 'save')}
          onPress={() => void alone(submit)}
          // Or the list would be saved without its new cover.
          disabled={busy || cover.uploading}
          style={styles.save}
          testID="shared-list-save"
        />
      </View>
      <CoverPicker {...cover.picker} />
    </Screen>
  )
}

/** Large letters need the room of the others in a narrow window. */
const shownMembers = (width: number): number => (width < 360 ? 1 : 3)

function MembersRow({ onPress }: { onPress: () => void }) {
  const styles = useStyles()
  const t = useText()
  const members = useAtomValue(sharedListMembersAtom)
  const { width } = useAppSize()
  return (
    <SettingRow
      title={t('shared_list_members')}
      value={t('shared_list_member_count', { count: members.length })}
      picture={
        <View style={styles.avatars} aria-hidden>
          {members.slice(0, shownMembers(width)).map(({ userId, avatar }, index) => (
            <UserAvatar
              key={userId}
              avatar={avatar}
              size={26}
              style={[styles.avatar, index > 0 && styles.overlapping]}
            />
          ))}
        </View>
      }
      onPress={onPress}
      testID="shared-list-members-row"
    />
  )
}

const useStyles = createStyles(({ colors, fonts }) => ({
  content: {
    ...column,
    gap: 20,
    paddingHorizontal: 16,
    paddingTop: 8,
    paddingBottom: 24,
  },
  title: { minHeight: 52, paddingHorizontal: 16 },
  description: {
    minHeight: 76,
    paddingHorizontal: 16,
    paddingVertical: 14,
    textAlignVertical: 'top',
  },
  counter: {
    ...fonts.body,
    paddingHorizontal: 16,
    paddingBottom: 10,
    textAlign: 'right',
    color: colors.quietText,
    fontVariant: ['tabular-nums'],
  },
  cover: { width: 33, height: 44, borderRadius: 4 },
  avatars: { flexDirection: 'row' },
  avatar: { borderRadius: 15, borderWidth: 2, borderColor: colors.card },
  overlapping: { marginLeft: -10 },
  foot: {
    ...column,
    flexDirection: 'row',
    gap: 12,
    paddingHorizontal: 16,
    paddingTop: 12,
  },
  dissolve: {
    flex: 1,
    borderWidth: 1,
    borderColor: colors.dangerText,
    backgroundColor: 'transparent',
  },
  save: { flex: 2 },
}))
