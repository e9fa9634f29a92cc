import type { TypeKey } from '@/constants/common'
import { files } from '@/platform/files'
import type { EntryEdits } from '@/search/entry-values'
import type { PictureFile } from '@/services/storage'
import { persistedAtom } from '@/state/persisted'
import { store } from '@/state/store'

/** What was changed in a work's description and is not saved yet. */
export interface EntryDraft {
  type: TypeKey
  edits: EntryEdits
  /** The file of the chosen cover, while it is still to be uploaded. */
  photo?: PictureFile
}

/** They outlive a crash. A draft that is done with is undefined. */
const draftsAtom = persistedAtom<{ [key: string]: EntryDraft | undefined }>('nm_entry_drafts', {})

/** Each account has one draft of a new work, and one for each record. */
export const draftKey = (uid: string, itemId = 'new'): string => `${uid}/${itemId}`

const isThere = async ({ path }: PictureFile): Promise<boolean> =>
  (await files.info(path).catch(() => null)) !== null

/** The draft as far as it can be shown again: the system may have removed the picked photo. */
export async function findDraft(key: string): Promise<EntryDraft | undefined> {
  await draftsAtom.load()
  const draft = store.get(draftsAtom)[key]
  if (!draft?.photo || (await isThere(draft.photo))) return draft
  const { cover: _, ...common } = draft.edits.common ?? {}
  return { type: draft.type, edits: { ...draft.edits, common } }
}

export function keepDraft(key: string, draft: EntryDraft | undefined): void {
  if (store.get(draftsAtom)[key] === draft) return
  store.set(draftsAtom, { [key]: draft }).catch((error: unknown) => {
    // The form itself still holds everything.
    console.warn('[entry draft]:', error)
  })
}
