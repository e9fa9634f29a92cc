import { useEffect, useState } from 'react'
import { useDatabase } from '@/components/database-context'
import { useRows } from '@/components/useRows'
import { containsValue } from '@/db/sql-builder'
import { toPureTickets } from '@/db/tickets'
import type { Ticket } from '@/types/record'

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
