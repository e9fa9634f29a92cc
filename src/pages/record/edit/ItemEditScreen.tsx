/*
 * Opens the editor for a stored record or for a new work, depending on whether the route carries
 * an item id. A record is read first, and until it is there a page with a retry stands in its
 * place. Then the draft kept for this account and work is looked up, and EntryEditor mounts once
 * that search has ended, so its first render already has the draft.
 */
import { useEffect, useState } from 'react'
import { View } from 'react-native'
import { t, useText } from '@/i18n/i18n'
import { Screen } from '@/kit/Screen'
import { useParams } from '@/kit/useParams'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import { createStyles } from '@/theme/styles'
import type { RootParams } from '@/types/routes'
import { showMsg } from '@/utils/toast'
import { UnreadRecord } from '../UnreadRecord'
import { EntryEditor } from './EntryEditor'
import { draftKey, type EntryDraft, findDraft } from './entry-draft'
import { useStoredRecord } from './useStoredRecord'

/** Null when there is none; undefined until that is known. */
function useDraft(key: string): EntryDraft | null | undefined {
  const [found, setFound] = useState<EntryDraft | null>()
  useEffect(() => {
    // Guards against a search that ends after the page has gone or the key has changed: its result
    // is neither stored nor announced.
    let open = true
    // A failed search is logged and goes on as undefined, which becomes null below. The editor
    // then opens without a draft instead of waiting for ever.
    findDraft(key)
      .catch((error: unknown) => console.warn('[entry draft]:', error))
      .then((draft) => {
        if (!open) return
        setFound(draft ?? null)
        if (draft)
          showMsg(t(draft.lacksCover ? 'record_draft_without_cover' : 'record_draft_restored'))
      })
    return () => {
      open = false
    }
  }, [key])
  return found
}

/** Describes a work field by field: one of the record, or a new one that no catalogue knows. */
export function ItemEditScreen() {
  const params = useParams('UserItemEdit') ?? {}
  // An empty id counts as none and leads to a new work.
  return params.itemId ? (
    <RecordEditor {...params} itemId={params.itemId} />
  ) : (
    <Editor params={params} record={null} />
  )
}

type Params = NonNullable<RootParams['UserItemEdit']>

function RecordEditor(params: Params & { itemId: string }) {
  const t = useText()
  const { record, retry } = useStoredRecord(params.itemId)
  if (record) return <Editor params={params} record={record} />
  // Null means that reading failed, undefined that it is still going on.
  return (
    <Screen title={t('record_edit')} placement="center" ground="soft">
      <UnreadRecord failed={record === null} onRetry={retry} />
    </Screen>
  )
}

function Editor(props: Pick<Parameters<typeof EntryEditor>[0], 'params' | 'record'>) {
  // Also when the sign-in ends meanwhile: the draft is theirs.
  const [{ uid }] = useState(() => store.get(userInfoAtom))
  const styles = useStyles()
  // Without an item id the key ends in "new", so an account has one draft for all new works.
  const key = draftKey(uid, props.params.itemId)
  const draft = useDraft(key)
  if (draft === undefined) return <View style={styles.page} />
  return <EntryEditor {...props} uid={uid} draft={draft ?? undefined} draftKey={key} />
}

const useStyles = createStyles(({ colors }) => ({
  page: { flex: 1, backgroundColor: colors.background },
}))
