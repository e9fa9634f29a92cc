import type { LabelRef, NoteContent } from './record'
import type { NotedWork } from './server'

/** A note as whoever opens its page knows it: the server's, the record's, or only its id. */
export interface KnownNote {
  id: string
  owner?: string
  content?: string
  contentJSON?: NoteContent
  feedType?: number
  labelInfo?: LabelRef[]
  feedTime?: string | Date
  likes_count?: number
  comments_count?: number
  isLiked?: boolean
}

/** The work of a known note, with the note's author. */
export interface KnownWork extends NotedWork {
  /** The author's record of the work. */
  id?: string
  owner?: string
  avatar?: string
  nickname?: string
  /** The author's rating code; -1 for none. */
  thumb?: number
  influence?: number
  info?: NotedWork
}

/** A page of a list that goes on from a cursor, which only the server reads. */
export interface CursorPage<T> {
  list: T[]
  nextCursor: string
  hasMore: boolean
  /** The server has not answered: there may well be something. */
  failed?: boolean
}

/** The same, with a number as its cursor; 0 asks for the first page. */
export interface SeqPage<T> {
  list: T[]
  nextSeqId: number
  hasMore: boolean
  failed?: boolean
}

/** A user as the server names them inside other things. */
export interface UserSource {
  objectId: string
  nickname: string
  avatar: string
}

export interface FollowUser {
  id: string
  nickname: string
  avatar: string
}

/** A work that somebody whom the user follows has completed. */
export interface FollowCompletion {
  user_item_id: string
  owner_id: string
  item_title: string
  /** A colour ("#..."), a picture's address, or empty. */
  item_image: string
  /** A rating code; -1 for none. */
  thumb: number
  nickname: string
  /** ISO text, or empty. */
  etime: string
}

/** A comment as the server lists it. */
export interface ServerComment {
  objectId: string
  content: string
  /** ISO text. */
  createdAt: string
  ownerSrc: UserSource
  /** The first comment of the thread; only replies have one. */
  replyToComment?: string
  /** Whom a reply answers. */
  replyToUserSrc?: UserSource
  /** 1 marks a like that is kept with the comments. */
  type?: number
}

/** A comment as the app shows it. */
export interface FeedComment {
  id: string
  content: string
  owner: string
  nickname: string
  avatar: string
  replyToUser: string
  replyToNickName: string
  /** The first comment of its thread; empty for one that begins a thread. */
  replyToComment: string
  type: number
  /** When it was written. */
  time: string
}

/** Somebody who likes a note. */
export interface FeedLike {
  userId: string
  owner: string
  nickname: string
  avatar: string
}

/** System notice, follow, comment, like, reply, joined a shared list, finished a work of one. */
export type MessageType = 0 | 1 | 2 | 3 | 4 | 5 | 6

export interface ServerMessage {
  objectId: string
  /** A newer server may send others, which show nothing. */
  type: number
  /** Of a system notice: its text, then perhaps "&&#" and a link. */
  content: string
  /** ISO text. */
  createdAt: string
  /** Who has acted; nobody in a system notice. */
  ownerSrc?: UserSource
  replyToFeedSrc?: { objectId: string }
  /** The comment that was written or answered; missing when it is gone. */
  replyToCommentSrc?: { content: string }
  /** The shared list that it is about. */
  refId?: string
}

export interface MessagePage {
  items: ServerMessage[]
  total: number
  page: number
  size: number
  failed?: boolean
}

/** On how many days of a month a user has kept a record. */
export interface DailyRecord {
  owner: string
  nickname: string
  avatar: string
  /** May be empty. */
  updatedAt: string
  record: number
}

/** What is wrong with a note; shown and sent in these words in every language. */
export const COMPLAINTS = [
  '违法违规',
  '色情低俗',
  '抄袭侵权',
  '侵权投诉',
  '无关内容',
  '其他',
] as const

export type Complaint = (typeof COMPLAINTS)[number]
