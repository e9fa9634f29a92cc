import { kvStore } from '@/platform/kv-store'
import { logFailure } from '@/services/exchange'

const MOST_GUIDS = 500

const getSyncedGuidsKey = (uid: string): string => `letterboxd_synced_guids_${uid}`

/** The entries of the feed that are in the record already, the newest first. */
export async function loadSyncedGuids(uid: string): Promise<string[]> {
  try {
    const value: unknown = JSON.parse((await kvStore.get(getSyncedGuidsKey(uid))) ?? '[]')
    return Array.isArray(value) ? value.filter((guid) => typeof guid === 'string') : []
  } catch (error) {
    // They are brought in again, which changes nothing.
    logFailure('LetterboxdSyncedGuids WARN', error)
    return []
  }
}

export async function saveSyncedGuids(uid: string, guids: readonly string[]): Promise<void> {
  const list = [...new Set(guids)].filter(Boolean).slice(0, MOST_GUIDS)
  await kvStore
    .set(getSyncedGuidsKey(uid), JSON.stringify(list))
    .catch((error: unknown) => logFailure('LetterboxdSyncedGuids WARN', error))
}

/** For another name: its feed is new. */
export async function clearSyncedGuids(uid: string): Promise<void> {
  await kvStore
    .remove(getSyncedGuidsKey(uid))
    .catch((error: unknown) => logFailure('LetterboxdClearGuids WARN', error))
}
