import type { KnownNote, KnownWork } from '@/types/community'
import type { Feed, LabelRef, NoteContent, UserItem } from '@/types/record'
import type { NotedWork, ServerFeed } from '@/types/server'
import { toMillis } from '@/utils/days'

/** A note and where it was found; each copy may be missing. */
export interface NoteCopies {
  opened: { feed: KnownNote; item?: KnownWork }
  /** The user's own note, and its work unless that is gone. */
  local?: { feed: Feed; item?: UserItem }
  server?: ServerFeed
}

export interface ShownNote {
  id: string
  /** Empty while nobody has told. */
  owner: string
  nickname: string
  content: string
  contentJSON: NoteContent
  /** 0 is public. */
  feedType: number
  labelInfo: LabelRef[]
  /** Milliseconds; 0 when it is not known. */
  time: number
  likes_count: number
  comments_count: number
  isLiked: boolean
}

/**
 * The note as it is to be read; null while only its id is known. What the user has written holds over
 * the server's copy, which learns of it with the next sync.
 */
export function noteOf({ opened, local, server }: NoteCopies): ShownNote | null {
  const { feed, item } = opened
  const written = local?.feed ?? server ?? feed
  if (written.content === undefined) return null
  const counted = server ?? feed
  const times = [local?.feed.feedTime, local?.feed.createdAt, server?.feedTime, feed.feedTime]
  return {
    id: feed.id,
    owner: local?.feed.owner || server?.owner || feed.owner || item?.owner || '',
    nickname: server?.nickname || item?.nickname || '',
    content: written.content,
    contentJSON: written.contentJSON ?? '',
    feedType: written.feedType ?? 0,
    labelInfo: written.labelInfo ?? [],
    time: times.map(toMillis).find((time) => time > 0) ?? 0,
    likes_count: counted.likes_count ?? local?.feed.likes_count ?? 0,
    comments_count: counted.comments_count ?? local?.feed.comments_count ?? 0,
    isLiked: counted.isLiked ?? local?.feed.isLiked ?? false,
  }
}

export interface ShownWork extends NotedWork {
  /** The author's record of it. */
  id?: string
  /** The author's rating code. */
  thumb?: number
}

export function workOf({ opened: { item }, local, server }: NoteCopies): ShownWork {
  if (local?.item) return local.item
  const thumb = server?.thumb ?? item?.thumb
  if (!item?.id && server) return { ...server.info, id: server.item, title: server.title, thumb }
  const { info, ...work } = item ?? {}
  return { ...work, ...info, title: info?.title || work.title, thumb }
}
