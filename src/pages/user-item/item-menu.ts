/*
 * Builds the action sheet of a record and runs the entry that is pressed. The hook gathers the
 * database, the texts and the record updater once for a render, and the function it returns makes
 * the entries anew for each call from the item and mode passed in. Status changes and navigation
 * run at once, while deletion first passes through an alert and starts when that is confirmed.
 */
import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import { deleteUserItem } from '@/db/user-items'
import type { Translate } from '@/i18n/i18n'
import { useText } from '@/i18n/i18n'
import type { UserItemAction } from '@/state/hand-over'
import type { UserItem } from '@/types/record'
import { goBack, navigation, screenOnTop } from '@/utils/navigation'
import { ActionSheet, type ActionSheetOption, Alert } from '@/utils/overlays'
import { findPoint, isValidTime } from '@/utils/rounds'
import { whileLoading } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { useRecordUpdate } from '@/views/records/useRecordUpdate'
import { changeStatus } from './change-status'

interface MenuEntry extends ActionSheetOption {
  run: () => unknown
}

interface Tools {
  database: Database
  t: Translate
  takeAway: ReturnType<typeof useRecordUpdate>
}

/** Takes the newest round away; a record that has not begun goes as a whole. */
function askToDelete({ database, t, takeAway }: Tools, item: UserItem): void {
  // Only the first entry of the list is looked at. Without a valid start there, the second alert
  // below is shown, which deletes the record itself.
  const time = item.timeInfo[0]?.stime
  if (time && isValidTime(time)) {
    const takeRound = () =>
      takeAway(item, (rounds) => {
        // Another device may have begun a newer one since the question was asked.
        const place = findPoint(rounds, { type: 'stime', index: 0, time })
        // The round is searched for again by its start time, as its index may have shifted.
        // Throwing when it is missing keeps another round from being removed in its place.
        if (!place) throw new Error('the round is gone')
        return rounds.toSpliced(place.index, 1)
      })
    Alert.show({
      title: t('record_delete_msg'),
      message: t('record_delete_alert'),
      onConfirm: () => void whileLoading(takeRound),
    })
    return
  }
  Alert.show({
    title: t('record_delete_confirm'),
    onConfirm: () =>
      void whileLoading(async () => {
        // Deleting takes time and the user may move on meanwhile. Going back happens only if the
        // deletion reported success and the same screen is still on top; otherwise an unrelated
        // screen would close.
        const page = screenOnTop()
        if ((await deleteUserItem(database, item.id)) && screenOnTop() === page) goBack()
      }),
  })
}

function menuEntries(
  tools: Tools,
  item: UserItem,
  { mode, onEditProgress }: UserItemAction,
): MenuEntry[] {
  const { database, t } = tools
  // Gives back a function, so building the menu writes nothing; the status changes when the entry
  // is pressed.
  const setStatus = (status: UserItem['status']) => () => changeStatus(database, item.id, status)
  const entries: MenuEntry[] = []
  if (mode === 'progress' && onEditProgress) {
    entries.push({ label: t('record_progress_edit'), run: onEditProgress })
  }
  entries.push({
    label: t('record_item_setting'),
    run: () => navigation.navigate('ItemDetail', { item: { id: item.id }, edit: true }),
  })
  if (item.status === COMMON.NORMAL) {
    entries.push(
      { label: `${t('record_archive')}(${t('forgot_date')})`, run: setStatus(COMMON.ARCHIVE) },
      { label: t('record_giveup'), run: setStatus(COMMON.GIVEUP) },
    )
  } else {
    entries.push({ label: t('record_recover'), run: setStatus(COMMON.NORMAL) })
  }
  entries.push({
    label: t('delete'),
    destructive: true,
    run: () => askToDelete(tools, item),
  })
  return entries
}

/** Offers what can be done with a record besides its progress. */
export function useItemMenu(): (item: UserItem, action: UserItemAction) => void {
  const database = useDatabase()
  const t = useText()
  const takeAway = useRecordUpdate('record_delete_success', 'record_delete_failed')
  return (item, action) => {
    const options = menuEntries({ database, t, takeAway }, item, action)
    // The index refers to the very array that was shown, so both must keep one order. An index
    // outside it runs nothing.
    ActionSheet.show({ options, onPress: (index) => options[index]?.run() })
  }
}
