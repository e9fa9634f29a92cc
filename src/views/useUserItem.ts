import { useEffect, useState } from 'react'
import type { UserItems } from '@/db/models/user-items'
import type { UserItem } from '@/types/record'
import { useDatabase } from './database-context'

/** The record in its present state; null when there is none, undefined until it is read. */
export function useUserItem(id: string): UserItem | null | undefined {
  const database = useDatabase()
  const [found, setFound] = useState<{ id: string; item: UserItem | null }>()
  useEffect(() => {
    const next = (record: UserItems) => setFound({ id, item: record.toPureData() })
    // One that is deleted meanwhile stays on the screen until it is left.
    const error = () =>
      setFound((last) => (last?.id === id && last.item ? last : { id, item: null }))
    return database.get('user_items').findAndObserve(id, { next, error })
  }, [database, id])
  return found?.id === id ? found.item : undefined
}
