import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import { deleteUserItem, setUserItemStatusById, setUserItemTimeById } from '@/db/user-items'
import type { Translate } from '@/i18n/i18n'
import type { UserItemAction } from '@/state/user-item-action'
import type { UserItem } from '@/types/record'
import { goBack, navigation, screenOnTop } from '@/utils/navigation'
import { ActionSheet, type ActionSheetOption, Alert } from '@/utils/overlays'
import { findPoint, isValidTime } from '@/utils/rounds'
import { showLoading, showMsg } from '@/utils/toast'

interface MenuEntry extends ActionSheetOption {
  run: () => unknown
}

/** Takes the newest round away; a record that has not begun goes as a whole. */
function askToDelete(database: Database, item: UserItem, t: Translate): void {
  const time = item.timeInfo[0]?.stime
  if (time && isValidTime(time)) {
    Alert.show({
      title: t('record_delete_msg'),
      message: t('record_delete_alert'),
      onConfirm: async () => {
        void showLoading(true)
        const written = await setUserItemTimeById(database, item, (rounds) => {
          // Another device may have begun a newer one since the question was asked.
          const place = findPoint(rounds, { type: 'stime', index: 0, time })
          if (!place) throw new Error('the round is gone')
          return rounds.toSpliced(place.index, 1)
        })
        showMsg(t(written ? 'record_delete_success' : 'record_delete_failed'))
      },
    })
    return
  }
  Alert.show({
    title: t('record_delete_confirm'),
    onConfirm: async () => {
      void showLoading(true)
      const page = screenOnTop()
      if ((await deleteUserItem(database, item)) && screenOnTop() === page) goBack()
    },
  })
}

function menuEntries(
  database: Database,
  item: UserItem,
  { mode, onEditProgress }: UserItemAction,
  t: Translate,
): MenuEntry[] {
  const setStatus = (status: UserItem['status']) => () =>
    setUserItemStatusById(database, item, status)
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
    run: () => askToDelete(database, item, t),
  })
  return entries
}

/** What can be done with a record besides its progress. */
export function showItemMenu(
  database: Database,
  item: UserItem,
  action: UserItemAction,
  t: Translate,
): void {
  const options = menuEntries(database, item, action, t)
  ActionSheet.show({ options, onPress: (index) => options[index]?.run() })
}
