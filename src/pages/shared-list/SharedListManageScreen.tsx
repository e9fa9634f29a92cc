/*
 * Edits a working copy of a list's works and sends the difference to the server as one patch. The
 * route's items seed the rows in useManaged, records picked on the search screen come back through
 * callbackData and are added to them, and a ref notes whether the order was touched. On saving,
 * patchOf turns the rows, the removals and that flag into a patch, and the answer decides whether
 * the screen stays open or is left.
 */
import { useNavigation } from '@react-navigation/native'
import { useAtomValue, useSetAtom } from 'jotai'
import { useRef } from 'react'
import { syncInTurn } from '@/db/sync'
import { useText } from '@/i18n/i18n'
import { useHandedBack } from '@/kit/useHandedBack'
import { useLeave } from '@/kit/useLeave'
import { useParams } from '@/kit/useParams'
import { patchSharedListItems } from '@/services/shared-lists'
import { sharedListChangeAtom } from '@/state/hand-over'
import { userInfoAtom } from '@/state/user-info'
import { showMsg, whileLoading } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { ListedWorks } from '@/views/manage/ListedWorks'
import { useManaged } from '@/views/manage/useManaged'
import { addedItem, type ListedItem, listedItem, patchOf } from './list-patch'

const FORBIDDEN = 403
const UNKNOWN = 404

/** Where the owner and editors add, sort and remove the works of a shared list. */
export function SharedListManageScreen() {
  const t = useText()
  const database = useDatabase()
  const navigation = useNavigation()
  const leave = useLeave()
  const { uid } = useAtomValue(userInfoAtom)
  const { ranking, items, callbackData } = useParams('SharedListManage')
  const works = useManaged<ListedItem>(async () => items.map(listedItem))
  const { rows = [] } = works
  const showChange = useSetAtom(sharedListChangeAtom)
  const keys = useRef(0)
  // A ref is enough, since nothing rendered depends on it. Once true it stays so, even if the rows
  // are moved back to their first order; only cancel resets it.
  const sorted = useRef(false)

  const nextKey = () => {
    // Raised before use, so the first key is new_1. The count is not reset by cancel, so no key
    // comes twice while the screen is mounted.
    keys.current += 1
    return `new_${keys.current}`
  }
  // The picked records are held back until works.rows is there, because they are added to the
  // loaded rows.
  useHandedBack('callbackData', works.rows && callbackData, (picked) =>
    works.add(picked.map((record) => addedItem(record, nextKey()))),
  )

  const arrange = (next: readonly ListedItem[]) => {
    // Compares position by position with the rows shown now: from [a, b] to [b, a] differs at
    // index 0 and sets the flag, while an equal order leaves the flag as it was.
    if (next.some(({ id }, index) => id !== rows[index]?.id)) sorted.current = true
    works.arrange(next)
  }
  const cancel = () => {
    sorted.current = false
    works.cancel()
  }
  const add = () =>
    navigation.navigate('SearchLocal', {
      originRoute: 'SharedListManage',
      ranking: {
        ...ranking,
        items: rows.flatMap(({ userItemId }) => (userItemId ? [{ id: userItemId }] : [])),
      },
    })

  const save = async () => {
    const { stored, removed } = works
    const patch = patchOf({ stored, rows, removed, sorted: sorted.current })
    const { error } = await whileLoading(async () => {
      // The server takes only works whose records it has.
      if (patch.added.length > 0) await syncInTurn(database, uid)
      // It may have found out that another device has added one of them, too.
      const added = patch.added.map(({ clientKey, userItemId }) => ({
        clientKey,
        userItemId: database.presentId(userItemId),
      }))
      // Here added comes after the spread, so the ids looked up after the sync replace those in
      // the patch.
      return patchSharedListItems(ranking.listId, { ...patch, added })
    })
    // A 404 or another failure keeps the screen and its rows, so saving can be tried again. A 403
    // also leaves the screen, but without finish and without announcing a change.
    if (error === UNKNOWN) showMsg(t('shared_list_item_unsynced'))
    else if (error && error !== FORBIDDEN) showMsg(t('save_failed'))
    else {
      if (error) showMsg(t('shared_list_edit_forbid'))
      else {
        works.finish()
        // Works that are new in the list come when the server has named them.
        const kept = new Map(items.map((item) => [item.id, item]))
        // Takes the full items in the order of the rows: with items a, b, c, the rows c, a new
        // one, a give c, a.
        showChange({ id: ranking.listId, items: rows.flatMap(({ id }) => kept.get(id) ?? []) })
      }
      leave()
    }
  }

  return (
    <ListedWorks
      title={ranking.title}
      works={{ ...works, arrange, cancel }}
      onAdd={add}
      save={save}
      testID="shared-works"
    />
  )
}
