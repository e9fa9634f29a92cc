/*
 * Lists the user's own channels and lets them be added, edited, sorted and removed.
 * useManagedLabels holds the rows, the selection and the removed channels, and a separate live
 * answer tells how many works use each channel. Order and removals are written together by save,
 * whereas the dialog stores a channel straight away through storeChannel. Removal depends on the
 * use counts, so it has to wait for them.
 */
import { useNavigation } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { countChannelUses } from '@/db/channel-uses'
import { arrangeUserLabels } from '@/db/labels'
import { useText } from '@/i18n/i18n'
import { tellFailure } from '@/i18n/tell-failure'
import { EmptyView } from '@/kit/lists/EmptyView'
import { SortableFlatList } from '@/kit/lists/SortableFlatList'
import { userInfoAtom } from '@/state/user-info'
import { useTheme } from '@/theme/styles'
import type { UserLabel } from '@/types/record'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { ManagedPage } from '@/views/manage/ManagedPage'
import { useAnswer } from '@/views/useLive'
import { EditFoot } from '../EditFoot'
import { useManagedLabels } from '../useManagedLabels'
import { ChannelDialog } from './ChannelDialog'
import { ChannelRow } from './ChannelRow'
import { type ChannelDraft, storeChannel } from './channel-changes'

/** The places of the user's own where works are read, watched or heard. */
export function ChannelListScreen() {
  const { fonts } = useTheme()
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const { uid } = useAtomValue(userInfoAtom)
  // Looked up by channel id, and undefined until the first count is done. Both remove and the rows
  // tell this state apart from a count of zero.
  const uses = useAnswer(['user_items'], countChannelUses).answer
  const channels = useManagedLabels('channel')
  const { rows = [], managing, selected } = channels
  // A channel here means editing and its absence means adding. Closing changes only visible, so
  // the content doesn't switch from editing to adding while the dialog goes away.
  const [dialog, setDialog] = useState<{ channel?: UserLabel; visible: boolean }>({
    visible: false,
  })

  const confirm = async (draft: ChannelDraft) => {
    // Gets the present rows as well as the draft, and the edited channel or undefined for a new
    // one.
    const answer = await storeChannel(database, uid, draft, rows, dialog.channel)
    // The two parts of the answer are handled apart: a draft that was not stored leaves the dialog
    // open with its input, and a message can be shown in either case.
    if (answer.stored) setDialog({ ...dialog, visible: false })
    if (answer.text) showMsg(t(answer.text))
  }
  const remove = () => {
    // Without the counts it can't be known whether a channel is in use, so nothing is removed yet.
    if (!uses) return
    // One used channel stops the whole removal. With three selected and only the second in use,
    // the message names the second and all three stay. When several are in use, the first in list
    // order is named.
    const used = rows.find(({ id }) => selected.has(id) && uses.has(id))
    if (used) showMsg(`${t('channel')}【${used.content}】${t('channel_exist_relative_item')}`)
    else channels.removeSelected()
  }
  const save = async () => {
    // The order of these ids is the order on the page, which is what gets stored as the
    // arrangement. The removed channels go in the same call.
    const ids = rows.map(({ id }) => id)
    const removed = channels.removed.map(({ id }) => id)
    try {
      await arrangeUserLabels(database, 'priority', ids, removed)
      // Only after the awaited write, so that a failure leaves the new order and the removals open
      // for another try.
      channels.finish()
      showMsg(t('save_success'))
    } catch (error) {
      tellFailure('channel order', error, 'save_failed')
    }
  }

  // Rows need a height known beforehand for sorting, and it follows the text size. A line height
  // of 20 gives 2 × 20 + 36 = 76; below 14 the minimum of 64 takes over, as it does when the theme
  // names no line height.
  const lineHeight = Math.round(fonts.subtitle.lineHeight ?? 0)
  // A row's count stays undefined until uses arrives; after that a channel missing from it shows
  // 0. The dialog stands beside the page and not in a row, so one instance serves both adding and
  // editing.
  return (
    <>
      <ManagedPage
        title={managing ? '' : t('channel')}
        managed={channels}
        save={save}
        foot={
          <EditFoot
            managed={channels}
            onAdd={() => setDialog({ visible: true })}
            onRemove={remove}
          />
        }
        testID="channels"
      >
        <SortableFlatList
          data={rows}
          itemHeight={Math.max(2 * lineHeight + 36, 64)}
          keyExtractor={({ id }) => id}
          nameOf={({ content }) => content}
          keysMove={managing}
          onSortEnd={channels.arrange}
          renderItem={({ item }) => (
            <ChannelRow
              channel={item}
              count={uses && (uses.get(item.id) ?? 0)}
              managing={managing}
              selected={selected.has(item.id)}
              onPress={() =>
                navigation.navigate('ChannelEdit', {
                  ranking: { id: item.id, content: item.content },
                })
              }
              onToggle={() => channels.toggle(item.id)}
              onEdit={() => setDialog({ channel: item, visible: true })}
            />
          )}
          ListEmptyComponent={<EmptyView text={t('rank_empty')} />}
          testID="channel-list"
        />
      </ManagedPage>
      <ChannelDialog
        visible={dialog.visible}
        channel={dialog.channel}
        onConfirm={confirm}
        onDismiss={() => setDialog({ ...dialog, visible: false })}
      />
    </>
  )
}
