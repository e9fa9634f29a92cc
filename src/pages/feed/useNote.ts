import { useEffect, useState } from 'react'
import { useDatabase } from '@/components/database-context'
import type { Database } from '@/db/database'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import type { Feed, UserItem } from '@/types/record'

/** A work of the signed-in user; null when there is none of that id. */
export async function findOwnWork(database: Database, id: string): Promise<UserItem | null> {
  try {
    const item = (await database.get('user_items').find(id)).toPureData()
    return item.owner === store.get(userInfoAtom).uid ? item : null
  } catch {
    return null
  }
}

/**
 * The note to change, and the work that a note is about. Both are read once: a sync in the
 * meantime must not put the stored text in the place of what the user writes.
 */
export function useNote({ feedId, itemId }: { feedId?: string; itemId?: string }) {
  const database = useDatabase()
  const [note, setNote] = useState<Feed | null>(null)
  const [item, setItem] = useState<UserItem | null>(null)
  useEffect(() => {
    let live = true
    const load = async () => {
      const found = feedId ? await database.get('feeds').find(feedId) : null
      const work = await findOwnWork(database, found?.userItemId ?? itemId ?? '')
      if (!live) return
      setNote(found?.toPureData() ?? null)
      setItem((chosen) => chosen ?? work)
    }
    load().catch((error: unknown) => console.warn('[note]:', error))
    return () => {
      live = false
    }
  }, [database, feedId, itemId])
  return { note, item, setItem }
}
