/*
 * Lets the user manage label groups through a shared NameEditor, which gets the rows and calls
 * back for adding, renaming and storing. Adding and renaming write at once after a Confirm dialog
 * and report by a toast. Removals and the new order arrive together in store, which deletes first,
 * arranges second and returns a refusal if there was one.
 */
import { arrangeUserLabels } from '@/db/labels'
import { useText } from '@/i18n/i18n'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { Confirm } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { AddGroup, DeleteGroup, RenameGroup } from '../edit-labels'
import { isName, type Refusal } from '../label-changes'
import { NameEditor } from '../NameEditor'
import { useManagedLabels } from '../useManagedLabels'

/** Where groups of labels are added, named, put in order and removed. */
export function GroupEditScreen() {
  const t = useText()
  useScreenTitle(t('label_group_manage'))
  const database = useDatabase()
  const groups = useManagedLabels('group')

  const add = async (text: string) => {
    const name = text.trim()
    if (!isName(name)) {
      showMsg(t('label_group_name_input'))
      return
    }
    const answer = await AddGroup(database, name)
    // A refusal is told apart by its errorKey, which is a text key and can go straight to t.
    if ('errorKey' in answer) {
      showMsg(t(answer.errorKey))
      return
    }
    showMsg(t('label_group_create_success'))
  }
  const rename = async (id: string, text: string) => {
    const content = text.trim()
    if (!isName(content)) {
      showMsg(t('label_group_name_input'))
      return
    }
    const answer = await RenameGroup(database, { id, content })
    showMsg(t(answer === true ? 'label_group_rename_success' : answer.errorKey))
  }
  // The loop goes on after a refused deletion, so the other groups are still removed and the order
  // is still stored. With two refusals the later one is returned; with none the result is
  // undefined.
  const store = async (ids: string[], removed: string[]): Promise<Refusal> => {
    let refusal: Refusal
    for (const id of removed) {
      const answer = await DeleteGroup(database, id)
      if (answer !== true) refusal = answer.errorKey
    }
    await arrangeUserLabels(database, 'groupOrder', ids)
    return refusal
  }

  return (
    <NameEditor
      managed={groups}
      emptyText={t('empty')}
      onAdd={() => Confirm.show({ title: t('label_group_new'), onConfirm: add })}
      onEdit={({ id, content }) =>
        Confirm.show({
          title: t('label_group_name_input_new'),
          content,
          onConfirm: (text) => rename(id, text),
        })
      }
      store={store}
      testID="group-editor"
    />
  )
}
