import { kvStore } from '@/platform/kv-store'
import { draftFeedAtom } from './note-draft'
import { store } from './store'
import { userSettingAtom } from './user-setting'

/** The same value with the present ids, however deep they lie in it. */
const renamedIn = <T>(value: T, renamed: ReadonlyMap<string, string>): T =>
  JSON.parse(JSON.stringify(value), (_name, member: unknown) =>
    typeof member === 'string' ? (renamed.get(member) ?? member) : member,
  )

async function renameInSettings(renamed: ReadonlyMap<string, string>): Promise<void> {
  await userSettingAtom.load()
  // The tabs and chips of Home choose by labels and channels.
  const { headTabs, labelMode } = store.get(userSettingAtom)
  const present = { headTabs, labelMode }
  const next = renamedIn(present, renamed)
  if (JSON.stringify(next) !== JSON.stringify(present)) await store.set(userSettingAtom, next)
}

async function renameInDraft(renamed: ReadonlyMap<string, string>): Promise<void> {
  await draftFeedAtom.load()
  const draft = store.get(draftFeedAtom)
  const item = draft && renamed.get(draft.item ?? '')
  if (item) await store.set(draftFeedAtom, { ...draft, item })
}

/** Places in videos and posters are kept under the ids of their works. */
async function renameKeys(renamed: ReadonlyMap<string, string>): Promise<void> {
  for (const key of await kvStore.keys()) {
    const id = [...renamed.keys()].find((given) => key.includes(given))
    if (!id) continue
    const next = key.replace(id, renamed.get(id) ?? id)
    const value = await kvStore.get(key)
    if (value !== null && (await kvStore.get(next)) === null) await kvStore.set(next, value)
    await kvStore.remove(key)
  }
}

/** Brings what is kept beside the record after rows that have got other ids. Again does no harm. */
export async function renameInCells(renamed: ReadonlyMap<string, string>): Promise<void> {
  await renameInSettings(renamed)
  await renameInDraft(renamed)
  await renameKeys(renamed)
}
