import type { ItemStatus, ItemType } from './item'
import type { TimeInfoRound } from './record'
import type { NotedWork } from './server'

/** 0: whoever has the code can join; 1: nobody new can. */
type SharedListVisibility = 0 | 1

/** What its owner writes about a list. */
export interface SharedListForm {
  title: string
  description: string
  /** A picture's address, or empty. */
  cover: string
  visibility: SharedListVisibility
}

/** A list in which the signed-in user is a member. */
export interface SharedListSummary extends SharedListForm {
  id: string
  owner: string
  memberCount: number
  /** Names the public ranking that it was copied from; empty for other lists. */
  sourceRank: string
}

/** What others join a list with. Only the owner gets it. */
export interface SharedListInvite {
  inviteCode: string
  /** ISO text, or empty. */
  inviteExpireAt: string
}

export interface SharedListHead extends SharedListForm, SharedListInvite {
  id: string
  owner: string
}

export interface SharedListItem {
  id: string
  did: string
  origin: string
  image: string
  title: string
  /** Missing for a work of no known type. */
  type?: ItemType
  /** What whoever has added the work tells of it. */
  info: NotedWork
}

export const SHARED_LIST_ROLE_OWNER = 0
export const SHARED_LIST_ROLE_VIEWER = 1
export const SHARED_LIST_ROLE_EDITOR = 2

export type SharedListRole =
  typeof SHARED_LIST_ROLE_OWNER | typeof SHARED_LIST_ROLE_VIEWER | typeof SHARED_LIST_ROLE_EDITOR

/** The server takes no more. */
export const MAX_SHARED_LIST_MEMBERS = 20

/** One user can be in so many; all of them are loaded at once. */
export const MAX_SHARED_LISTS = 100
/** The server's code for whoever wants one more. */
export const TOO_MANY_LISTS = 422

export interface SharedListMember {
  userId: string
  nickname: string
  avatar: string
  role: SharedListRole
  /** The account is closed. */
  deactivated: boolean
}

/** How far a member is with a work of the list: the state of the record that is linked to it. */
export interface SharedListProgress {
  listItemId: string
  userId: string
  userItemId: string
  status: ItemStatus
  /** ISO texts, or empty. */
  stime: string
  etime: string
  /** The current round, with its total and its last step. */
  timeInfo: TimeInfoRound[]
}

export interface SharedListDetail {
  list: SharedListHead
  items: SharedListItem[]
  members: SharedListMember[]
  progress: SharedListProgress[]
}

/** What a member has written about a work of the list. */
export interface SharedListNote {
  id: string
  userId: string
  content: string
  /** ISO texts. */
  feedTime: string
  createdAt: string
  likes_count: number
  comments_count: number
}

/** The server's code, or "network" for a request that failed on its way. */
export type SharedListError = number | 'network'

export type SharedListResult<T = undefined> =
  { data: T; error?: undefined } | { data?: undefined; error: SharedListError }

/** A change to the works of a list. New works have a key of their own until the server names them. */
export interface SharedListPatch {
  added: { clientKey: string; userItemId: string }[]
  removed: string[]
  /** The whole new order, of ids and keys; empty when it stays. */
  order: string[]
  /** Whose places in it are the user's doing; the others stay as they are by now. Older apps do not tell. */
  moved?: string[]
}
