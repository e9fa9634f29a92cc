import type { ItemStatus, ItemType } from '@/types/item'
import type {
  FeedPayload,
  LabelRef,
  Ticket,
  TicketDisplay,
  TimeInfoRound,
  UserItemTickets,
  UserItemWithInfo,
  UserLabel,
} from '@/types/record'
import { type DateInput, toMillis } from '@/utils/days'
import type { UserItems } from './models/user-items'
import type { NewRow } from './writer'

/** The columns of a record's rounds; its own dates are those of the first. */
export const roundColumns = (rounds: TimeInfoRound[]) => ({
  time_info: rounds,
  stime: toMillis(rounds[0]?.stime),
  etime: toMillis(rounds[0]?.etime),
})

/** The plain item that record views show, with the work's description gathered in `info`. */
export function convertRecordToUserItem(record: UserItems): UserItemWithInfo {
  const item = record.plainFields()
  const { title, subtitle, author, publisher, translator, pubdate, thumb, desc } = item
  const described = { title, subtitle, author, publisher, translator, pubdate, thumb, desc }
  return Object.assign(item, {
    origin: record.origin,
    createdAt: record.createdAt,
    updatedAt: record.updatedAt,
    info: Object.assign(described, item.extra, record.info),
  })
}

/** What describes a work. Members without a column go into `extra`. */
export interface WorkDescription {
  title?: string
  subtitle?: string
  author?: string[]
  publisher?: string
  translator?: string
  desc?: string
  pubdate?: string
  [member: string]: unknown
}

// What is called "ToRecord" below makes a new row for `Writer.insert`.

/** A work as imports and forms hand it over. */
interface UserItemDraft {
  id: string
  owner: string
  did?: string
  type: ItemType
  image?: string
  origin?: string
  status?: ItemStatus
  /** -1 without a rating. */
  thumb?: number
  stime?: DateInput
  etime?: DateInput
  timeInfo?: TimeInfoRound[]
  labelInfo?: LabelRef[]
  info: WorkDescription
  tickets?: UserItemTickets
  itemRef?: string
  feedRef?: string
  influence?: number
  channel?: string
}

export function convertUserItemToRecord(item: UserItemDraft): NewRow<'user_items'> {
  const { title, subtitle, author, publisher, translator, desc, pubdate, ...extra } = item.info
  return {
    id: item.id,
    owner: item.owner,
    did: item.did || item.id,
    type: item.type,
    title,
    subtitle,
    author,
    publisher,
    translator,
    desc,
    pubdate,
    extra,
    image: item.image,
    origin: item.origin,
    status: item.status,
    thumb: item.thumb,
    stime: toMillis(item.stime),
    etime: toMillis(item.etime),
    time_info: item.timeInfo,
    label_info: item.labelInfo,
    tickets: item.tickets,
    item_ref: item.itemRef,
    feed_ref: item.feedRef,
    influence: item.influence,
    channel: item.channel,
  }
}

export const convertFeedToRecord = (
  note: FeedPayload & { id: string; owner: string },
): NewRow<'feeds'> => ({
  id: note.id,
  owner: note.owner,
  user_item_id: note.item,
  content: note.content,
  content_json: note.contentJSON,
  feed_type: note.feedType,
  label_info: note.labelInfo,
  feed_time: note.feedTime,
})

export const convertUserLabelToRecord = ({
  id,
  owner,
  content,
  label,
  options,
  items,
}: Pick<UserLabel, 'id' | 'owner' | 'content'> & Partial<UserLabel>): NewRow<'user_labels'> => ({
  id,
  owner,
  content,
  label,
  options,
  items,
})

/** A ticket as its stub shows it, from the plain form. */
export const convertRecordToTicket = ({
  id,
  item,
  ticketTime,
  info,
  detail,
}: Pick<Ticket, 'id' | 'item' | 'ticketTime' | 'info' | 'detail'>): TicketDisplay => ({
  id,
  item,
  cinema: ticketTime.cinema,
  hall: ticketTime.hall,
  seat: { row: info.row, seat: info.seat },
  price: ticketTime.price,
  time: ticketTime.date,
  bgColor: ticketTime.bgColor,
  bgType: ticketTime.bgType === 'cover' ? 'cover' : 'color',
  movieType: { type: ticketTime.movieType, language: ticketTime.movieLanguage },
  scanImage: detail.scanImage || '',
})
