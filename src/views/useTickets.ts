import { useEffect, useState } from 'react'
import type { TableQuery } from '@/db/sql-builder'
import { toPureTickets } from '@/db/tickets'
import type { Ticket } from '@/types/record'
import { useDatabase } from './database-context'
import { useRows } from './useRows'

const SHOWN = ['info', 'detail', 'ticket_time'] as const

/**
 * The user's ticket stubs that meet the conditions, with their records, live and the newest first;
 * undefined until they are read. `key` names what the conditions depend on.
 */
export function useTickets(
  conditions: (query: TableQuery<'tickets'>) => TableQuery<'tickets'>,
  key = '',
): Ticket[] | undefined {
  const database = useDatabase()
  const newestFirst = (query: TableQuery<'tickets'>) =>
    conditions(query).orderBy('created_at', 'desc')
  const rows = useRows('tickets', newestFirst, key, SHOWN)
  const [answer, setAnswer] = useState<{ key: string; tickets: Ticket[] }>()
  const [failure, setFailure] = useState<unknown>(null)
  useEffect(() => {
    if (!rows) return
    // An answer that comes late must not bring back what has changed since.
    let newest = true
    toPureTickets(database, rows).then(
      (tickets) => newest && setAnswer({ key, tickets }),
      setFailure,
    )
    return () => {
      newest = false
    }
  }, [database, rows, key])
  // The nearest error screen tells the user.
  if (failure) throw failure
  return answer?.key === key ? answer.tickets : undefined
}
