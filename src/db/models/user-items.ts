/*
 * Turns a row of `user_items` into typed values and into two plain forms, a simple and a full one.
 * Both start from `commonFields`, which also fills in an empty title and turns the start and end
 * times into text. `simpleItem` needs no more than the id and `SIMPLE_COLUMNS`, so it works on a
 * partly selected row as well as on a model's whole one. The model keeps the rounds and labels
 * that it has read once; the other getters go to the row each time.
 */
import type { ItemStatus, ItemType } from '@/types/item'
import type {
  LabelRef,
  SimpleUserItem,
  TimeInfoRound,
  UserItem,
  UserItemExtra,
  UserItemTickets,
} from '@/types/record'
import { isoText, readNames, readObject } from '../columns'
import { readLabels, readRounds } from '../entries'
import type { Row } from '../schema'
import { RecordModel } from './record'

/** Stands for a title that is empty. */
const DELETED_TITLE = '该记录已删除'

/** What the simple plain form of a work is made from, besides its id. */
export const SIMPLE_COLUMNS = [
  'owner',
  'did',
  'origin',
  'title',
  'type',
  'image',
  'custom_image',
  'status',
  'stime',
  'etime',
  'time_info',
  'tickets',
  'created_at',
  'updated_at',
] as const satisfies readonly (keyof Row<'user_items'>)[]

/**
 * Derived from the list, so that the two can't drift apart: when `simpleItem` or its helpers start
 * to read another column, it has to join `SIMPLE_COLUMNS` before the code compiles.
 */
export type SimpleRow = Pick<Row<'user_items'>, 'id' | (typeof SIMPLE_COLUMNS)[number]>

/**
 * With the owner `u1`, the origin `u1` becomes 'local' and `douban` stays `douban`. The model's
 * `origin` getter still gives the raw uid, so it can't be compared with the origin of a plain
 * form.
 */
const originOf = ({ origin, owner }: SimpleRow): string => (origin === owner ? 'local' : origin)

/** What every plain form of a work holds. */
const commonFields = (row: SimpleRow) => ({
  id: row.id,
  owner: row.owner,
  did: row.did,
  title: row.title || DELETED_TITLE,
  type: row.type,
  image: row.image,
  customImage: row.custom_image,
  status: row.status,
  stime: isoText(row.stime),
  etime: isoText(row.etime),
  timeInfo: readRounds(row.time_info),
})

export function simpleItem(row: SimpleRow): SimpleUserItem {
  const fields = commonFields(row)
  // `shua` is the number of rounds but at least 1: no rounds give 1, three give 3. The full form
  // holds 0 there instead.
  return {
    ...fields,
    origin: originOf(row),
    shua: fields.timeInfo.length || 1,
    mediaType: readObject<UserItemTickets>(row.tickets).mediaType,
    createdAt: isoText(row.created_at),
    updatedAt: isoText(row.updated_at),
  }
}

/** A work of the record. Lists and objects belong to the model; plain forms hold fresh ones. */
export class UserItems extends RecordModel<'user_items'> {
  readonly table = 'user_items'

  /**
   * Filled on the first access and not reset, which works because the model keeps the row it was
   * built with. Callers of the getter share this one array, so a change in place would show up for
   * later readers of the model.
   */
  private parsedTimeInfo?: TimeInfoRound[]
  private parsedLabelInfo?: LabelRef[]

  get did(): string {
    return this.row.did
  }
  /** The catalogue's code; the owner's uid for a work typed in by hand. */
  get origin(): string {
    return this.row.origin
  }
  get type(): ItemType {
    return this.row.type
  }
  get status(): ItemStatus {
    return this.row.status
  }
  get title(): string {
    return this.row.title
  }
  get subtitle(): string {
    return this.row.subtitle
  }
  get author(): string[] {
    return readNames(this.row.author)
  }
  get publisher(): string {
    return this.row.publisher
  }
  get translator(): string {
    return this.row.translator
  }
  get pubdate(): string {
    return this.row.pubdate
  }
  get desc(): string {
    return this.row.desc
  }
  get image(): string {
    return this.row.image
  }
  get customImage(): string {
    return this.row.custom_image
  }
  get extra(): UserItemExtra {
    return readObject<UserItemExtra>(this.row.extra)
  }
  get info(): Record<string, unknown> {
    return readObject(this.row.info)
  }
  /** The epoch when there is none, like `etime`. */
  get stime(): Date {
    return new Date(this.row.stime)
  }
  get etime(): Date {
    return new Date(this.row.etime)
  }
  get timeInfo(): TimeInfoRound[] {
    this.parsedTimeInfo ??= readRounds(this.row.time_info)
    return this.parsedTimeInfo
  }
  get labelInfo(): LabelRef[] {
    this.parsedLabelInfo ??= readLabels(this.row.label_info)
    return this.parsedLabelInfo
  }
  get thumb(): number {
    return this.row.thumb
  }
  get channel(): string {
    return this.row.channel
  }
  get tickets(): UserItemTickets {
    return readObject<UserItemTickets>(this.row.tickets)
  }
  get itemRef(): string {
    return this.row.item_ref
  }
  get feedRef(): string {
    return this.row.feed_ref
  }
  get influence(): number {
    return this.row.influence
  }

  /** What all full plain forms have in common. */
  plainFields(): Omit<UserItem, 'origin' | 'createdAt' | 'updatedAt'> {
    const { row } = this
    // Goes to the readers and not to the getters `timeInfo` and `labelInfo`, which would hand out
    // the arrays that the model keeps for itself.
    return {
      ...commonFields(row),
      subtitle: row.subtitle,
      author: readNames(row.author),
      publisher: row.publisher,
      translator: row.translator,
      desc: row.desc,
      extra: readObject<UserItemExtra>(row.extra),
      pubdate: row.pubdate,
      labelInfo: readLabels(row.label_info),
      thumb: row.thumb,
      channel: row.channel,
      tickets: readObject<UserItemTickets>(row.tickets),
      itemRef: row.item_ref,
      feedRef: row.feed_ref,
      influence: row.influence,
      shua: 0,
    }
  }

  toPureData(): UserItem {
    const { row } = this
    // Adds the three members that the return type of `plainFields` leaves to its caller. The
    // target is the object just built, so nothing shared is changed.
    return Object.assign(this.plainFields(), {
      origin: originOf(row),
      createdAt: isoText(row.created_at),
      updatedAt: isoText(row.updated_at),
    })
  }

  toPureSimpleData(): SimpleUserItem {
    return simpleItem(this.row)
  }

  /** What the record form edits; absent members stay. */
  updateEditInfo({
    thumb,
    channel,
    labelInfo,
    tickets,
  }: Partial<Pick<UserItem, 'thumb' | 'channel' | 'labelInfo' | 'tickets'>>): Promise<void> {
    // An empty text, an empty list or 0 is passed on as a new value, unlike in `updateInfo` of
    // `UserLabels`, where empty texts turn into `undefined`.
    return this.update({ thumb, channel, label_info: labelInfo, tickets })
  }
}
