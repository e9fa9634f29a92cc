/*
 * Connects the user's lists to the name editor: the managed rows supply the names, and the
 * callbacks write additions, new names, order and removals to the database. Removal is refused as
 * soon as one selected list still holds works.
 */
import { arrangeUserLabels } from '@/db/labels'
import { useText } from '@/i18n/i18n'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { Confirm } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { askForName } from '../ask-for-name'
import { addList, renameList } from '../label-changes'
import { NameEditor } from '../NameEditor'
import { useManagedLabels } from '../useManagedLabels'
import { useListCounts } from './useListCounts'

/** Where lists are added, named, put in order and removed. */
export function ListEditor() {
  const t = useText()
  useScreenTitle(t('tab_rank'))
  const database = useDatabase()
  const lists = useManagedLabels('list')
  const countOf = useListCounts()

  const add = (name: string) => addList(database, lists.rows ?? [], name)
  const rename = async (id: string, text: string) => {
    // Gives the text key of a refusal, or nothing when the new name was taken; one message line so
    // serves both outcomes.
    const refusal = await renameList(database, lists.rows ?? [], id, text.trim())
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
        // Lists keep their place in 'priority', the same field by which useManagedLabels sorts
        // them.
        await arrangeUserLabels(database, 'priority', ids, removed)
        return undefined
      }}
      testID="list-editor"
    />
  )
}
