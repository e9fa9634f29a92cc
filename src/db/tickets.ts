import type { Ticket } from '@/types/record'
import type { Database } from './database'
import type { Tickets } from './models/tickets'
import { ownerOf } from './user-record'

interface NewTicket extends Pick<Ticket, 'id' | 'type' | 'info' | 'detail' | 'ticketTime'> {
  /** The user item's id. */
  userItem: string
}

/** Fails when nobody is signed in or the write fails. */
export async function insertTicket(database: Database, ticket: NewTicket): Promise<void> {
  const { id, type, userItem, info, detail, ticketTime } = ticket
  const owner = await ownerOf(database)
  const row = { id, owner, type, user_item_id: userItem, info, detail, ticket_time: ticketTime }
  await database.write((writer) => writer.insert('tickets', [row]))
}

/** The plain forms of a list of tickets, their records read together. */
export async function toPureTickets(
  database: Database,
  tickets: readonly Tickets[],
): Promise<Ticket[]> {
  const ids = [...new Set(tickets.map(({ userItemId }) => userItemId))]
  const items = await database.get('user_items').findAll(ids)
  return tickets.map((ticket) => ticket.withItem(items.get(ticket.userItemId)))
}
