/*
 * Lets the user add, edit, order and remove labels, and leads on to the screen for groups. The
 * labels come from useManagedLabels and the groups from a live query; NameEditor shows the former,
 * and LabelDialog offers the latter as a choice. One dialog serves both adding and editing, and
 * confirm tells them apart by the label kept in its state. After a stored change the rows are
 * neither patched nor reloaded here.
 */
import { useNavigation } from '@react-navigation/native'
import { useState } from 'react'
import { arrangeUserLabels } from '@/db/labels'
import { ofKind } from '@/db/of-kind'
import { useText } from '@/i18n/i18n'
import { Button } from '@/kit/Button'
import { useScreenTitle } from '@/kit/useScreenTitle'
import type { UserLabel } from '@/types/record'
import { inOrder } from '@/utils/label-kinds'
import { showMsg } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'
import { useRows } from '@/views/useRows'
import { addLabel, editLabel } from '../label-changes'
import { NameEditor } from '../NameEditor'
import { useManagedLabels } from '../useManagedLabels'
import { LabelDialog } from './LabelDialog'

/** Where labels are added, named, grouped, put in order and removed. */
export function LabelEditor() {
  const t = useText()
  useScreenTitle(t('label'))
  const database = useDatabase()
  const navigation = useNavigation()
  const labels = useManagedLabels('label')
  // Live: groups can be made on the screen that this one leads to.
  const groupRows = useRows('user_labels', (query) =>
    ofKind(query, 'group').where('content', '!=', '').orderBy('created_at', 'desc'),
  )
  // Rows become plain objects before they are sorted by the stored group order; no answer yet
  // counts as no groups.
  const groups = inOrder(
    (groupRows ?? []).map((row) => row.toPureData()),
    'groupOrder',
  )
  const [dialog, setDialog] = useState<{ label?: UserLabel; visible: boolean }>({ visible: false })

  // Runs for both tasks. A refusal is a text key: it is shown, and the early return keeps the
  // dialog open with its draft.
  const confirm = async (name: string, groupId: string) => {
    const { label } = dialog
    const shown = labels.rows ?? []
    const refusal = label
      ? await editLabel(database, shown, label, name, groupId)
      : await addLabel(database, shown, name, groupId)
    if (refusal) {
      showMsg(t(refusal))
      return
    }
    // Spreading the old state keeps the label while the sheet goes, so its initial name does not
    // turn empty on the way out.
    setDialog({ ...dialog, visible: false })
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
          // Order and removals go in together, so no separate delete call is needed. There is no
          // refusal on this path, hence the undefined.
          await arrangeUserLabels(database, 'labelPriority', ids, removed)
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
