import type { TableQuery } from '@/db/sql-builder'
import { toPureTickets } from '@/db/tickets'
import type { Ticket } from '@/types/record'
import { useAnswer } from './useLive'

/**
 * The user's ticket stubs that meet the conditions, with their records, live and the newest first;
 * undefined until they are read. `key` stands for what the conditions depend on.
 */
export const useTickets = (
  conditions: (query: TableQuery<'tickets'>) => TableQuery<'tickets'>,
  key = '',
): Ticket[] | undefined =>
  useAnswer(
    ['tickets', 'user_items'],
    async (database, uid) => {
      const rows = await database
        .get('tickets')
        .query((query) => conditions(query.where('owner', '=', uid)).orderBy('created_at', 'desc'))
        .fetch()
      return toPureTickets(database, rows)
    },
    key,
  ).answer
