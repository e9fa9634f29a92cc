import { useNavigation } from '@react-navigation/native'
import { useState } from 'react'
import { ScrollView, View } from 'react-native'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { IconButton } from '@/kit/IconButton'
import { Loading } from '@/kit/Loading'
import { RefreshControl } from '@/kit/lists/RefreshControl'
import { PageMessage } from '@/kit/PageMessage'
import { Screen } from '@/kit/Screen'
import { useAlone } from '@/kit/useAlone'
import { useLeave } from '@/kit/useLeave'
import { useParams } from '@/kit/useParams'
import { clearSharedListMapping, leaveSharedList } from '@/services/shared-lists'
import { createStyles } from '@/theme/styles'
import {
  SHARED_LIST_ROLE_EDITOR,
  type SharedListDetail,
  type SharedListItem,
} from '@/types/shared-list'
import { ActionSheet, Alert } from '@/utils/overlays'
import { showMsg, whileLoading } from '@/utils/toast'
import { ListPage } from './ListPage'
import { hasEnded } from './members'
import { SharedListMapModal } from './SharedListMapModal'
import { SharedListOverallModal } from './SharedListOverallModal'
import { SharedListProgressModal } from './SharedListProgressModal'
import type { ShownType } from './TypeTabs'
import { useAddAndLink } from './useAddAndLink'
import { type ShownList, useSharedList } from './useSharedList'

/** A list that several people fill and follow together. */
export function SharedListDetailScreen() {
  const { listId } = useParams('SharedListDetail')
  const source = useSharedList(listId)
  const { shown, load, showLink } = source
  const [type, setType] = useState<ShownType>('all')
  const onLinked = (listItemId: string, userItemId: string) => {
    void showLink(listItemId, userItemId)
    void load()
  }
  const addAndLink = useAddAndLink(listId, onLinked)

  if (!shown) {
    return (
      <Screen testID="shared-list">
        {shown === undefined ? <Loading /> : <Offline retry={load} />}
      </Screen>
    )
  }
  return (
    <SharedList
      {...source}
      listId={listId}
      shown={shown}
      type={type}
      onType={setType}
      onLinked={onLinked}
      addAndLink={addAndLink}
    />
  )
}

interface ListProps extends ReturnType<typeof useSharedList> {
  listId: string
  shown: ShownList
  type: ShownType
  onType: (type: ShownType) => void
  onLinked: (listItemId: string, userItemId: string) => void
  addAndLink: (item: SharedListItem) => void
}

/** The list with its dialogs, which go with it when it can't be read any more. */
function SharedList({
  listId,
  uid,
  shown,
  load,
  showLink,
  newest,
  type,
  onType,
  onLinked,
  addAndLink,
}: ListProps) {
  const styles = useStyles()
  const t = useText()
  const navigation = useNavigation()
  const [mapItem, setMapItem] = useState<SharedListItem | null>(null)
  const [progressItem, setProgressItem] = useState<SharedListItem | null>(null)
  const [overallVisible, setOverallVisible] = useState(false)
  const { detail, progress } = shown
  const { list, items, members } = detail

  const unlink = async ({ id }: SharedListItem) => {
    void showLink(id)
    const { error } = await clearSharedListMapping(listId, id)
    if (error) showMsg(t('shared_list_save_fail'))
    // Whatever came of it, the server's state is shown.
    await load()
  }
  const openState = (item: SharedListItem) => {
    const link = detail.progress.findLast(
      ({ listItemId, userId }) => listItemId === item.id && userId === uid,
    )
    // A record that is gone from this device can be linked anew.
    if (!link || !progress[item.id]?.[uid]) {
      setMapItem(item)
      return
    }
    ActionSheet.show({
      options: [t('detail'), t('shared_list_map_clear')],
      onPress: (index) => {
        if (index === 0) navigation.navigate('UserItem', { item: link.userItemId })
        else
          Alert.show({
            title: t('shared_list_map_clear'),
            message: t('shared_list_map_clear_confirm'),
            onConfirm: () => void unlink(item),
          })
      },
    })
  }

  return (
    <View style={styles.page} testID="shared-list">
      <ListPage
        shown={shown}
        uid={uid}
        type={type}
        onType={onType}
        actions={<Actions detail={detail} newest={newest} uid={uid} onCover={list.cover !== ''} />}
        canManage={canManage(detail, uid)}
        onRefresh={() => void load()}
        onMembers={() => setOverallVisible(true)}
        onOpen={setProgressItem}
        onState={openState}
      />
      <SharedListMapModal
        listId={listId}
        item={mapItem}
        onAddDirect={addAndLink}
        onClose={() => setMapItem(null)}
        onMapped={onLinked}
      />
      <SharedListProgressModal
        listId={listId}
        item={progressItem}
        members={members}
        progressByUser={progressItem ? progress[progressItem.id] : undefined}
        onClose={() => setProgressItem(null)}
      />
      <SharedListOverallModal
        visible={overallVisible}
        items={items}
        members={members}
        progressMap={progress}
        currentUid={uid}
        ownerId={list.owner}
        onClose={() => setOverallVisible(false)}
      />
    </View>
  )
}

function canManage({ list, members }: SharedListDetail, uid: string): boolean {
  const role = members.find(({ userId }) => userId === uid)?.role
  return list.owner === uid || role === SHARED_LIST_ROLE_EDITOR
}

function Offline({ retry }: { retry: () => Promise<void> }) {
  const styles = useStyles()
  const t = useText()
  return (
    <ScrollView
      contentContainerStyle={styles.fill}
      refreshControl={<RefreshControl refreshing={false} onRefresh={() => void retry()} />}
    >
      <PageMessage icon="web-off" title={t('shared_list_offline')} testID="shared-list-offline">
        <Button
          kind="secondary"
          title={t('loading_again')}
          onPress={() => void retry()}
          testID="shared-list-retry"
        />
      </PageMessage>
    </ScrollView>
  )
}

interface ActionsProps {
  detail: SharedListDetail
  newest: () => Promise<SharedListDetail | undefined>
  uid: string
  onCover: boolean
}

/** What the user's role allows, in the header. */
function Actions({ detail, newest, uid, onCover }: ActionsProps) {
  const t = useText()
  const navigation = useNavigation()
  const goBack = useLeave()
  const { alone } = useAlone()
  const { id: listId, owner } = detail.list
  const isOwner = owner === uid
  const color = onCover ? '#fff' : undefined

  const leave = async () => {
    const { error } = await whileLoading(() => leaveSharedList(listId))
    if (error && !hasEnded(error)) showMsg(t('shared_list_save_fail'))
    else goBack()
  }
  const askToLeave = () =>
    Alert.show({
      title: t('shared_list_leave'),
      message: t('shared_list_leave_confirm'),
      onConfirm: () => void leave(),
    })
  const openWith = (open: (detail: SharedListDetail) => void) =>
    alone(async () => {
      const found = await newest()
      if (found && navigation.isFocused()) open(found)
    })
  const share = ({ list, items, members }: SharedListDetail) =>
    navigation.navigate('Share', {
      type: 'shared-list',
      item: { id: listId, title: list.title, list, items, memberCount: members.length },
    })
  const manage = (found: SharedListDetail) => {
    const { list, items } = found
    // Somebody may have taken the right back.
    if (!canManage(found, uid)) return
    navigation.navigate('SharedListManage', { ranking: { listId, title: list.title }, items })
  }
  return (
    <>
      <IconButton
        name="export-variant"
        size={22}
        color={color}
        onPress={() => void openWith(share)}
        accessibilityLabel={t('share')}
        testID="shared-list-share"
      />
      {isOwner && (
        <IconButton
          name="cog"
          size={22}
          color={color}
          onPress={() =>
            void openWith(({ list, items, members }) =>
              navigation.navigate('SharedListEdit', { list, items, members }),
            )
          }
          accessibilityLabel={t('shared_list_edit')}
          testID="shared-list-edit"
        />
      )}
      {canManage(detail, uid) && (
        <IconButton
          name="format-list-bulleted"
          size={22}
          color={color}
          onPress={() => void openWith(manage)}
          accessibilityLabel={t('manage')}
          testID="shared-list-manage"
        />
      )}
      {!isOwner && (
        <IconButton
          name="dots-horizontal"
          color={color}
          onPress={() =>
            ActionSheet.show({ options: [t('shared_list_leave')], onPress: askToLeave })
          }
          accessibilityLabel={t('more')}
          testID="shared-list-more"
        />
      )}
    </>
  )
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.pageBackground },
  fill: { flexGrow: 1 },
}))
