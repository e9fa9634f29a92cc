/*
 * Chooses between two editors by the route's type: one for labels, with a dialog for name and
 * group, and one for lists, with a plain name prompt. Both read their rows once through useManaged
 * and show them in NameEditor. Because those rows are not a live query, a stored change has to be
 * brought into them by hand: an edit patches the row, an addition reloads the rows. NameEditor
 * hands the new order and the removed rows to store, which writes them in one call.
 */
import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native'
import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { arrangeUserLabels } from '@/db/labels'
import { ofKind } from '@/db/of-kind'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { useScreenTitle } from '@/kit/useScreenTitle'
import { askForName } from '@/pages/label/ask-for-name'
import { LabelDialog } from '@/pages/label/LabelDialog'
import { addLabel, addList, editLabel, renameList } from '@/pages/label/label-changes'
import { readLabels } from '@/pages/label/read-labels'
import { useListCounts } from '@/pages/label/useListCounts'
import { userInfoAtom } from '@/state/user-info'
import type { UserLabel } from '@/types/record'
import type { RootParams } from '@/types/routes'
import { inOrder } from '@/utils/label-kinds'
import { Confirm } from '@/utils/overlays'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { NameEditor } from '@/views/manage/NameEditor'
import { useManaged } from '@/views/manage/useManaged'
import { useRows } from '@/views/useRows'

/** Where labels, or lists, are added, named, put in order and removed. */
export function LabelEditScreen() {
  const { params } = useRoute<RouteProp<RootParams, 'LabelEdit'>>()
  // Any other type, and a route without parameters, leads to the labels.
  return params?.type === 'ranking' ? <ListEditor /> : <LabelEditor />
}

function LabelEditor() {
  const t = useText()
  useScreenTitle(t('label'))
  const database = useDatabase()
  const navigation = useNavigation()
  const { uid } = useAtomValue(userInfoAtom)
  // Sorted by the stored label order at each read, so a reload puts a new label in its proper
  // place.
  const labels = useManaged(async () =>
    inOrder(await readLabels(database, uid, 'label'), 'labelPriority'),
  )
  // Live: groups can be made on the screen that this one leads to.
  const groupRows = useRows('user_labels', (query) =>
    ofKind(query, 'group').where('content', '!=', '').orderBy('created_at', 'desc'),
  )
  // Until the query answers there are no groups, and the dialog then leaves out its group choice.
  const groups = inOrder(
    (groupRows ?? []).map((row) => row.toPureData()),
    'groupOrder',
  )
  // A label in this state means it is being edited; without one, confirming adds a new label.
  const [dialog, setDialog] = useState<{ label?: UserLabel; visible: boolean }>({ visible: false })

  // The dialog closes only after the change went through. On a refusal the message is shown and
  // the sheet stays, so the name can be corrected.
  const confirm = async (name: string, groupId: string) => {
    const { label } = dialog
    // The names on screen are what the change is compared with; an empty list stands in before the
    // first read.
    const shown = labels.rows ?? []
    const refusal = label
      ? await editLabel(database, shown, label, name, groupId)
      : await addLabel(database, shown, name, groupId)
    if (refusal) {
      showMsg(t(refusal))
      return
    }
    // The label is kept while the sheet closes, so the initial values handed to the dialog stay
    // the same until it is opened again.
    setDialog({ ...dialog, visible: false })
    if (label) {
      // Repeats the edit on the shown row: a typed ' Jazz ' appears as 'Jazz'. The other options,
      // such as the cover, are spread in first so that they survive the patch.
      labels.patch(label.id, { content: name.trim(), options: { ...label.options, groupId } })
    } else await labels.reload()
    showMsg(t(label ? 'record_update_success' : 'add_success'))
  }

  return (
    <>
      <NameEditor
        managed={labels}
        emptyText={t('label_empty')}
        onAdd={() => setDialog({ visible: true })}
        onEdit={(label) => setDialog({ label, visible: true })}
        store={async (ids, removed) => {
          await arrangeUserLabels(database, 'labelPriority', ids, removed)
          // NameEditor expects a refusal or undefined, and undefined reports success.
          return undefined
        }}
        action={
          <Button
            kind="plain"
            title={t('label_group_manage')}
            onPress={() => navigation.navigate('GroupEdit')}
            testID="manage-groups"
          />
        }
        testID="label-editor"
      />
      <LabelDialog
        visible={dialog.visible}
        initialName={dialog.label?.content}
        initialGroupId={dialog.label?.options.groupId}
        groups={groups}
        onConfirm={confirm}
        onDismiss={() => setDialog({ ...dialog, visible: false })}
      />
    </>
  )
}

/**
 * Lists differ from labels in two ways: they have no group, and a selection with a list that still
 * holds something is refused through countOf.
 */
function ListEditor() {
  const t = useText()
  useScreenTitle(t('tab_rank'))
  const database = useDatabase()
  const { uid } = useAtomValue(userInfoAtom)
  const lists = useManaged(async () => inOrder(await readLabels(database, uid, 'list'), 'priority'))
  const countOf = useListCounts(uid)

  // The refusal goes back to askForName, which called this, so no toast is shown here; rename has
  // no such caller and shows its own.
  const add = async (name: string) => {
    const refusal = await addList(database, lists.rows ?? [], name)
    if (!refusal) await lists.reload()
    return refusal
  }
  const rename = async (id: string, text: string) => {
    const content = text.trim()
    const refusal = await renameList(database, lists.rows ?? [], id, content)
    // The row is patched only after a rename that was not refused, so the screen never shows a
    // name that was turned down.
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
