import { useAtomValue } from 'jotai'
import { use } from 'react'
import { syncRecord } from '@/db/sync-record'
import { userConfigAtom } from '@/state/user-config'
import { userInfoAtom } from '@/state/user-info'
import { DatabaseContext } from '@/views/database-context'

/**
 * Fetches the user's record, where that has never worked on this device: all lists are empty then, and
 * all numbers 0, which says nothing about the record. Null while it is here or on its way.
 */
export function useMissingRecord(): (() => Promise<void>) | null {
  const { uid } = useAtomValue(userInfoAtom)
  const { syncStatus, syncedUid } = useAtomValue(userConfigAtom)
  const database = use(DatabaseContext)
  if (!uid || !database || syncStatus !== -1 || syncedUid === uid) return null
  return async () => {
    await syncRecord(await database, uid)
  }
}
