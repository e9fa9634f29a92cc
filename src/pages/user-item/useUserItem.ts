import { useEffect, useState } from 'react'
import { useDatabase } from '@/components/database-context'
import { useRows } from '@/components/useRows'
import type { UserItems } from '@/db/models/user-items'
import { containsValue } from '@/db/sql-builder'
import { toPureTickets } from '@/db/tickets'
import type { Ticket, UserItem } from '@/types/record'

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

/** The user's own lists that hold the record, and the community lists that they keep. */
export function useItemLists(id: string) {
  const ranks = useRows('user_labels', (query) => query.where(containsValue('items', id)), id)
  const favorites = useRows('user_labels', (query) =>
    query.where(containsValue('options', 'favorite')),
  )
  return {
    ranks: ranks?.map((row) => row.toPureData()) ?? [],
    favoriteRanks: favorites?.map((row) => row.toPureData()) ?? [],
  }
}

export function useItemTickets(id: string): Ticket[] {
  const database = useDatabase()
  const rows = useRows('tickets', (query) => query.where('user_item_id', '=', id), id)
  const [tickets, setTickets] = useState<Ticket[]>([])
  useEffect(() => {
    let live = true
    void toPureTickets(database, rows ?? []).then((list) => live && setTickets(list))
    return () => {
      live = false
    }
  }, [database, rows])
  return tickets
}
