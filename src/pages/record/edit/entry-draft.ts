import { files } from '@/platform/files'
import { pictureInFile } from '@/platform/picture-source'
import type { PictureFile } from '@/services/storage'
import { persistedAtom } from '@/state/persisted'
import { store } from '@/state/store'
import type { TypeKey } from '@/types/item'
import { uuid } from '@/utils/id'
import type { EntryEdits } from './entry-values'

/** A chosen cover, and the name of the draft's own copy of it. */
interface DraftPhoto extends PictureFile {
  copy?: string
}

/** What was changed in a work's description and is not saved yet. */
export interface EntryDraft {
  type: TypeKey
  edits: EntryEdits
  /** The file of the chosen cover, while it is still to be uploaded. */
  photo?: DraftPhoto
}

interface FoundDraft extends EntryDraft {
  /** The file of the chosen cover is gone. */
  lacksCover?: boolean
}

/** They outlive a crash. A draft that is done with is undefined. */
const draftsAtom = persistedAtom<{ [key: string]: EntryDraft | undefined }>('nm_entry_drafts', {})

/** Each account has one draft of a new work, and one for each record. */
export const draftKey = (uid: string, itemId = 'new'): string => `${uid}/${itemId}`

const warn = (error: unknown): void => {
  // The form itself still holds everything.
  console.warn('[entry draft]:', error)
}

/** What a picker hands over goes with the page, or when the system wants room. */
export function copyPhoto(photo: PictureFile, uid: string): DraftPhoto {
  const copy = `entry-cover_${uid}_${uuid()}`
  files.copy(photo.path, files.documents + copy).catch(warn)
  return { ...photo, copy }
}

const isThere = async (path: string): Promise<boolean> =>
  (await files.info(path).catch(() => null)) !== null

/** The draft as far as it can be shown again. */
export async function findDraft(key: string): Promise<FoundDraft | undefined> {
  await draftsAtom.load()
  const draft = store.get(draftsAtom)[key]
  if (!draft?.photo) return draft
  const { photo, edits } = draft
  const { cover = '', ...common } = edits.common ?? {}
  const path = photo.copy ? files.documents + photo.copy : photo.path
  if (!(await isThere(path))) {
    return { type: draft.type, edits: { ...edits, common }, lacksCover: true }
  }
  const shown = /^https?:/.test(cover) ? cover : await pictureInFile(path)
  return {
    type: draft.type,
    edits: { ...edits, common: { ...common, cover: shown } },
    photo: { ...photo, path },
  }
}

export function keepDraft(key: string, draft: EntryDraft | undefined): void {
  const last = store.get(draftsAtom)[key]
  if (last === draft) return
  store.set(draftsAtom, { [key]: draft }).catch(warn)
  const copy = last?.photo?.copy
  if (copy && copy !== draft?.photo?.copy) files.remove(files.documents + copy).catch(warn)
}

/** Their covers lie in files that bear the account's id. */
export async function forgetDrafts(uid: string): Promise<void> {
  await draftsAtom.load()
  const own = Object.keys(store.get(draftsAtom)).filter((key) => key.startsWith(draftKey(uid, '')))
  await store.set(draftsAtom, Object.fromEntries(own.map((key) => [key, undefined])))
}
