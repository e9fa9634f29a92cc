import { useAtomValue } from 'jotai'
import { arrangeUserLabels } from '@/db/labels'
import { useText } from '@/i18n/i18n'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { userInfoAtom } from '@/state/user-info'
import { inOrder } from '@/utils/label-kinds'
import { Confirm } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { useManaged } from '@/views/manage/useManaged'
import { askForName } from '../ask-for-name'
import { addList, renameList } from '../label-changes'
import { NameEditor } from '../NameEditor'
import { readLabelRows } from '../read-label-rows'
import { useListCounts } from './useListCounts'

/** Where lists are added, named, put in order and removed. */
export function ListEditor() {
  const t = useText()
  useScreenTitle(t('tab_rank'))
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const lists = useManaged(async () =>
    inOrder(await readLabelRows(database, uid, 'list'), 'priority'),
  )
  const countOf = useListCounts()

  const add = async (name: string) => {
    const refusal = await addList(database, lists.rows ?? [], name)
    if (!refusal) await lists.reload()
    return refusal
  }
  const rename = async (id: string, text: string) => {
    const content = text.trim()
    const refusal = await renameList(database, lists.rows ?? [], id, content)
    if (!refusal) lists.patch(id, { content })
    showMsg(t(refusal ?? 'record_update_success'))
  }

  return (
    <NameEditor
      managed={lists}
      emptyText={t('rank_empty')}
      onAdd={() => askForName('rank_input_title', add)}
      onEdit={({ id, content }) =>
        Confirm.show({
          title: t('rank_input_title'),
          content,
          onConfirm: (text) => rename(id, text),
        })
      }
      refusal={(selected) =>
        selected.some((list) => countOf(list) > 0) ? 'rank_delete_msg' : undefined
      }
      store={async (ids, removed) => {
        await arrangeUserLabels(database, 'priority', ids, removed)
        return undefined
      }}
      testID="list-editor"
    />
  )
}
