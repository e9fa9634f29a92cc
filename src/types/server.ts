import type { ItemStatus, ItemType } from './item'
import type { LabelRef, NoteContent, TimeInfoRound } from './record'
import type { Work } from './search'

/** What the app and its server say to each other. */
export interface Envelope<T = unknown> {
  /** 200 is success. */
  code: number
  data?: T
  msg?: string
}

/** POST `token` with a password. */
export interface PasswordGrant {
  grantType: 'password'
  username: string
  /** The hexadecimal SHA-256 of the typed password, cut to 31 characters. */
  password: string
}

/** POST `token` when the access token has ended. */
export interface RefreshGrant {
  grantType: 'refresh_token'
  refresh_token: string
}

/** Where parcels for the user go. */
export interface AddressInfo {
  name?: string
  phone?: string
  address?: string
  /** Province, city, county. */
  location?: string[]
}

/** The answer of every sign-in, outside the envelope. */
export interface TokenGrant {
  access_token: string
  refresh_token: string
  properties: {
    id: string
    username: string
    nickname: string
    avatar: string
    email: string
    phone: string
    huaweiId: string
    appleId: string
    /** JSON texts. */
    wxInfo: string
    statistic: string
    addrInfo: AddressInfo
  }
}

/** What lists show of a user. */
export interface UserBrief {
  objectId: string
  nickname: string
  avatar: string
  feeds_count?: number
  level?: number
}

/** `data` of GET `message/get_count`. */
export interface MessageCount {
  total: number
}

/** The remote configuration, a plain JSON document. */
export interface RemoteConfig {
  version: string
  share?: { share_title?: string; share_desc?: string; share_url?: string }
}

/**
 * `data` of GET `oss/sts`: what an upload needs. Objects are written with PUT to `endpoint` + "/" +
 * key, read with GET there, and listed with GET `endpoint` + "?prefix="; the security token goes
 * into the Authorization header.
 */
export interface StorageCredentials {
  endpoint: string
  securityToken: string
  /** ISO text */
  expiration: string
}

/** The answer of a listing. */
export interface StorageListing {
  objects: { name: string; size: number; lastModified: string }[]
}

/** A work of another user, as `data` of GET `users/<uid>/items` lists it. */
export interface ServerUserItem {
  objectId: string
  /** `info` is JSON text, like the other members that say so. */
  itemSrc: { did: string; info?: string; image: string; type: ItemType; origin: string }
  stime?: string | null
  etime?: string | null
  /** JSON text */
  timeInfo?: string
  /** JSON text */
  labelInfo?: string
  /** JSON text */
  tickets?: string
  scores?: unknown
  local?: unknown
  itemRef?: string
  influence?: number
  thumb?: number
  status?: ItemStatus
}

/** What a note tells of its work. */
export type NotedWork = Pick<
  Work,
  | 'did'
  | 'title'
  | 'subtitle'
  | 'type'
  | 'mediaType'
  | 'origin'
  | 'image'
  | 'customImage'
  | 'author'
  | 'publisher'
  | 'pubdate'
  | 'desc'
>

/** A note as the server shows it to users. */
export interface ServerFeed {
  id: string
  /** The author's record of the work. */
  item: string
  title: string
  info: NotedWork
  owner: string
  avatar: string
  nickname: string
  content: string
  contentJSON: NoteContent
  feedType: number
  labelInfo: LabelRef[]
  /** To others the server sends empty rounds, which count them. */
  timeInfo: TimeInfoRound[]
  /** The author's rating code; -1 for none. */
  thumb: number
  influence: number
  likes_count: number
  comments_count: number
  recommend_count: number
  isLiked: boolean
  /** When it was changed last, and when it was written. ISO texts. */
  time: string
  feedTime: string
}
