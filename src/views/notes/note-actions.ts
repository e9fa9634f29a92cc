/*
 * Offers a sheet to edit or delete a note. Editing opens the FeedInput screen; deleting asks
 * first, then removes the note from the database, adds its id to the shared set of deleted notes
 * and finally calls the caller's onDelete.
 */
import type { Database } from '@/db/database'
import { deleteUserItemFeed } from '@/db/notes'
import { type Translate, useText } from '@/i18n/i18n'
import { knownReason } from '@/i18n/known-reason'
import { deletedNotesAtom } from '@/state/community'
import { store } from '@/state/store'
import { navigation } from '@/utils/navigation'
import { ActionSheet, Alert } from '@/utils/overlays'
import { showMsg, whileLoading } from '@/utils/toast'
import { useDatabase } from '@/views/database-context'

function askToDelete(database: Database, feedId: string, t: Translate, onDelete?: () => void) {
  const remove = async () => {
    try {
      const deleted = await deleteUserItemFeed(database, feedId)
      showMsg(t(deleted ? 'delete_success' : 'delete_failed'))
      // When nothing was deleted, the note stays out of the shared set and onDelete is not called;
      // the same holds after an error.
      if (!deleted) return
    } catch (error) {
      return showMsg(t(knownReason(error) ?? 'delete_failed'))
    }
    // A new set takes the place of the old one, so whoever still holds the old one does not see it
    // change.
    store.set(deletedNotesAtom, new Set([...store.get(deletedNotesAtom), feedId]))
    onDelete?.()
  }
  Alert.show({ title: t('record_delete_progress'), onConfirm: () => void whileLoading(remove) })
}

/** Offers to change or to delete an own note. */
export function useNoteActions(): (feedId: string, onDelete?: () => void) => void {
  const t = useText()
  const database = useDatabase()
  return (feedId, onDelete) => {
    const edit = () => navigation.navigate('FeedInput', { mode: 'edit', feedId })
    const remove = () => askToDelete(database, feedId, t, onDelete)
    ActionSheet.show({
      options: [t('edit'), t('delete')],
      // The functions stand in the order of the options; an index beyond them does nothing.
      onPress: (index) => [edit, remove][index]?.(),
    })
  }
}
