import type { ItemType } from '@/types/item'
import type { Ticket, TicketDetail, TicketSeat, TicketTime } from '@/types/record'
import { readObject } from '../columns'
import { RecordModel } from './record'
import type { UserItems } from './user-items'

type TicketColumns = Pick<Ticket, 'detail' | 'ticketTime' | 'info'>

/** A ticket stub kept with a record. */
export class Tickets extends RecordModel<'tickets'> {
  readonly table = 'tickets'

  get userItemId(): string {
    return this.row.user_item_id
  }
  get type(): ItemType {
    return this.row.type
  }
  get info(): TicketSeat {
    return readObject<TicketSeat>(this.row.info)
  }
  get detail(): TicketDetail {
    return readObject<TicketDetail>(this.row.detail)
  }
  get ticketTime(): TicketTime {
    return readObject<TicketTime>(this.row.ticket_time)
  }

  /** The plain form with the record that the caller has read; see `toPureTickets` for lists. */
  withItem(item: UserItems | undefined): Ticket {
    return {
      id: this.id,
      owner: this.owner,
      type: this.type,
      ticketTime: this.ticketTime,
      info: this.info,
      detail: this.detail,
      item: item?.toPureData() ?? {},
      createdAt: this.createdAt,
    }
  }

  async toPureData(): Promise<Ticket> {
    try {
      return this.withItem(await this.database.get('user_items').find(this.userItemId))
    } catch {
      return this.withItem(undefined)
    }
  }

  /** `change` gets the ticket as it is in the store at that moment; columns that it leaves out stay. */
  updateInfo(change: (now: TicketColumns) => Partial<TicketColumns>): Promise<void> {
    return this.database.write(async (writer, database) => {
      const now = new Tickets(database, await writer.find(this.table, this.id))
      const { detail, ticketTime, info } = change(now)
      await writer.update(this.table, this.id, { detail, ticket_time: ticketTime, info })
    })
  }

  delete(): Promise<void> {
    return this.database.write((writer) => writer.markDeleted(this.table, [this.id]))
  }
}
