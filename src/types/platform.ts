import type { NotedWork, ServerFeed } from './server'

/** An account of the app's own that publishes posts; not one of its users. */
export interface PlatformAccountRecord {
  id: string
  name: string
  /** May be empty. */
  bio: string
  /** "daily", "weekly" or "monthly"; anything else is irregular. */
  update_freq: string
  following: boolean
  /** A colour ("#...") or a picture's address; only an account by itself comes with it. */
  avatar: string
}

/** A work of a public ranking. */
export interface RankEntry extends NotedWork {
  id: string
  /** Its ids at the catalogues that have it. */
  originList: { id: string; origin: string }[]
}

export interface PublicRank {
  /** May be empty. */
  id: string
  title: string
  desc: string
  image: string
  list: RankEntry[]
}

export interface HotList {
  text: string
  items: NotedWork[]
}

interface Post {
  id: string
  /** ISO text. */
  createdAt: string
}

/** What a platform account publishes: a note, a hot list, a public ranking or a work. */
export type PlatformPost = Post &
  (
    | { content_type: 1; feed_data: ServerFeed }
    | { content_type: 2; payload: HotList }
    | { content_type: 3; payload: PublicRank }
    | { content_type: 4; payload: NotedWork; platform: { id: string; name: string } | null }
  )

export interface PlatformPostPage {
  list: PlatformPost[]
  /** Null without a next page. */
  cursor: string | null
  hasMore: boolean
}
