import type { UserInfo } from '@/state/user-info'
import type { FeedLike } from '@/types/community'

/** Who likes a note, as far as loaded. The user's own like shows at once, wherever it was given. */
export function likersWith(
  likes: readonly FeedLike[],
  { uid, nickname, avatar }: Pick<UserInfo, 'uid' | 'nickname' | 'avatar'>,
  liked: boolean,
): readonly FeedLike[] {
  if (!liked) return likes.filter(({ owner }) => owner !== uid)
  if (likes.some(({ owner }) => owner === uid)) return likes
  return [{ userId: uid, owner: uid, nickname, avatar }, ...likes]
}
