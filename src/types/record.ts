import type { ItemStatus, ItemType } from './item'

/** Names a label, list or topic inside a record or a note. */
export interface LabelRef {
  id: string
  /** Empty in all that the app makes; what others have put there is handed on. */
  label: string
  /** The name that users see. */
  content: string
}

/** One step of a round: an episode watched, pages read. */
export interface StepInfoEntry {
  /** How far the round has come with it, counted from the round's start. */
  step: number
  time: string
  stepSkip?: number[]
  stepTitle?: string
  stepImages?: string[]
  /** 10 to 50, stars times ten. */
  stepThumb?: number
}

export interface StepNote {
  stepTitle?: string
  stepImages?: string[]
}

/** What the user set for a tracked series; an empty object tracks it by the airing data alone. */
export interface ChaseRecord {
  days?: Record<string, number>
  rules?: Record<string, number>
  rule?: { from: string; to?: string; weekdays: number[]; perDay: number }
  time?: string
}

/** One reading or viewing of a work. The list of a record has the current one first. */
export interface TimeInfoRound {
  stime?: string | null
  etime?: string | null
  total?: number
  unit?: string
  infinity?: boolean
  stepInfo?: StepInfoEntry[]
  stime_step?: StepNote
  etime_step?: StepNote
  stepTitle?: string
  chase?: ChaseRecord
}

/** A file of the cloud drive, kept with the record that it plays. */
export interface DriveLink {
  driveId?: string
  fileId?: string
  name?: string
  size?: number
  md5?: string
  idPath?: string
  filePath?: string
}

/** In a work's `tickets`: its file on the drive and where it was stopped. Paper stubs are `Ticket`. */
export interface UserItemTickets extends DriveLink {
  mediaType?: 'tv' | 'movie'
  play?: {
    driveId: string
    fileId: string
    cursor: string
    season?: number
    episode?: number
  } | null
}

/** What is known of a work beyond the columns; other members pass through unchanged. */
export interface UserItemExtra {
  page?: number
  episodes?: number
  duration?: number
  genre?: string[]
  isbn?: string
  localDetail?: boolean
  pubdateEdited?: boolean
  regionalDates?: string
  letterboxd?: {
    filmUri?: string
    slug?: string
    tmdbId?: string
    mediaType?: 'movie' | 'tv'
    watchKeys?: string[]
    /** A round has this day only because the film was ticked as seen then. */
    ticked?: string
  }
  /** The work's numbers at services that found it in the record when they brought theirs. */
  doubanId?: string
  wereadId?: string
  weread?: {
    deepLink?: string
    readUpdateTime?: number
    notebookSort?: number
    reviewCount?: number
    noteCount?: number
  }
  [member: string]: unknown
}

/** The plain form of a record: a fresh object that screens may keep. */
export interface UserItem {
  id: string
  owner: string
  /** The work's number at its source; the record's own id without one. */
  did: string
  title: string
  type: ItemType
  image: string
  /** The user's own cover, which goes before the source's. */
  customImage: string
  subtitle: string
  author: string[]
  publisher: string
  translator: string
  desc: string
  extra: UserItemExtra
  pubdate: string
  /** The source's code; "local" for a work typed in by hand. */
  origin: string
  status: ItemStatus
  /** ISO texts, "" when unset. */
  stime: string
  etime: string
  labelInfo: LabelRef[]
  timeInfo: TimeInfoRound[]
  /** The rating code; see resolveThumb. */
  thumb: number
  /** Where the work was read or seen: codes of built-in channels and ids of own ones, joined by ",". */
  channel: string
  tickets: UserItemTickets
  /** Another user's record, and their note, in which the work was found. */
  itemRef: string
  feedRef: string
  /** Counted by the server alone. */
  influence: number
  /** In lists the place of the round that an entry stands for: 0 is the current one. */
  shua: number
  createdAt: string
  updatedAt: string
}

/** The work's description in one place: columns, then `extra`, then what older versions stored. */
interface UserItemInfo {
  title: string
  subtitle: string
  author: string[]
  publisher: string
  translator: string
  pubdate: string
  thumb: number
  desc: string
  [member: string]: unknown
}

/** The form in which lists of works are read and grouped; its origin is the stored one. */
export interface UserItemWithInfo extends Omit<UserItem, 'createdAt' | 'updatedAt'> {
  info: UserItemInfo
  createdAt: Date
  updatedAt: Date
}

/** What small views of a work need; `shua` is the number of its rounds. */
export type SimpleUserItem = Pick<
  UserItem,
  | 'id'
  | 'owner'
  | 'did'
  | 'origin'
  | 'title'
  | 'type'
  | 'image'
  | 'customImage'
  | 'status'
  | 'stime'
  | 'etime'
  | 'timeInfo'
  | 'shua'
  | 'createdAt'
  | 'updatedAt'
> &
  Pick<UserItemTickets, 'mediaType'>

export type LabelKind = 'item' | 'ranking' | 'channel' | 'favorite'

export interface LabelOptions {
  type?: LabelKind
  labelPriority?: number
  groupId?: string
  labelGroup?: boolean
  groupOrder?: number
  priority?: number
  img?: string
  image?: string
  desc?: string
  source?: string
  relativeTypes?: number[]
}

/** The plain form of a label, label group, list, channel or collected ranking. */
export interface UserLabel {
  id: string
  owner: string
  label: string
  content: string
  options: LabelOptions
  items: { id: string; [member: string]: unknown }[]
}

/** 0 public, 1 only the owner. */
export type FeedType = 0 | 1

/** A note's HTML; the oldest notes hold a raw document of text blocks. */
export type NoteContent = string | Record<string, unknown>

/** The plain form of a note. */
export interface Feed {
  id: string
  type: 100
  owner: string
  /** The user item's id. */
  item: string
  content: string
  contentJSON: NoteContent
  feedType: FeedType
  labelInfo: LabelRef[]
  likes_count: number
  comments_count: number
  isLiked: boolean
  isRecommend: boolean
  time: Date
  createdAt: Date
  updatedAt: Date
  commentsList: []
  /** The note's own time; the epoch when it has none and counts by its creation. */
  feedTime: Date
}

export type SimpleFeed = Pick<
  Feed,
  | 'id'
  | 'type'
  | 'owner'
  | 'item'
  | 'content'
  | 'feedType'
  | 'likes_count'
  | 'time'
  | 'createdAt'
  | 'updatedAt'
  | 'feedTime'
>

/** What the note editor and the imports hand to the store. */
export interface FeedPayload {
  id?: string
  item: string
  content: string
  contentJSON: NoteContent
  /** Milliseconds. */
  feedTime?: number
  feedType?: FeedType
  labelInfo?: LabelRef[]
}

export interface TicketSeat {
  row?: string
  seat?: string
}

export interface TicketDetail {
  /** The address of the photographed ticket. */
  scanImage?: string
}

export interface TicketTime {
  /** ISO text, or what the recognition read. */
  date?: string
  cinema?: string
  hall?: string
  price?: string
  bgColor?: string
  bgType?: 'cover' | 'color'
  movieType?: string
  movieLanguage?: string
}

/** The plain form of a ticket stub. */
export interface Ticket {
  id: string
  owner: string
  type: ItemType
  ticketTime: TicketTime
  info: TicketSeat
  detail: TicketDetail
  /** Empty when the record is gone. */
  item: Partial<UserItem>
  createdAt: Date
}

/** A ticket as the stub shows it. */
export interface TicketDisplay {
  id: string
  item: Partial<UserItem>
  cinema?: string
  hall?: string
  seat: TicketSeat
  price?: string
  time?: string
  bgColor?: string
  bgType: 'cover' | 'color'
  movieType: { type?: string; language?: string }
  scanImage: string
}
