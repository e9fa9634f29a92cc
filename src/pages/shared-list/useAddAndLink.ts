import { useEffect, useEffectEvent, useRef } from 'react'
import { useText } from '@/i18n/i18n'
import { newItemDataAtom } from '@/state/hand-over'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import type { PreviewWork } from '@/types/search'
import type { SharedListItem } from '@/types/shared-list'
import { ItemDetail } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { linkRecord } from './link-record'

/** Under the id of its place in the list, by which the new record is recognised. */
const previewOf = ({ info, ...item }: SharedListItem): PreviewWork => ({
  ...info,
  ...item,
  title: info.title || item.title,
})

/** Previews a work of the list; once the user has added it to the record, it is linked. */
export function useAddAndLink(
  listId: string,
  onLinked: (listItemId: string, userItemId: string) => void,
) {
  const t = useText()
  const database = useDatabase()
  /** The work whose preview was opened. */
  const pending = useRef('')

  const link = useEffectEvent(async (listItemId: string, userItemId: string) => {
    const { uid } = store.get(userInfoAtom)
    const linked = await linkRecord(database, uid, { listId, listItemId }, userItemId)
    if (linked) onLinked(listItemId, linked)
    else showMsg(t('shared_list_map_fail'))
  })
  useEffect(
    () =>
      // Other screens take the value away: only the change itself tells of the record.
      store.sub(newItemDataAtom, () => {
        const { originId, id } = store.get(newItemDataAtom)
        if (!id || !originId || originId !== pending.current) return
        pending.current = ''
        void link(originId, id)
      }),
    [],
  )

  return (item: SharedListItem) => {
    pending.current = item.id
    ItemDetail.show({ item: previewOf(item) })
  }
}
