import { useAtomValue } from 'jotai'
import { likeFeed, unlikeFeed } from '@/services/feeds'
import { likeStatusAtom } from '@/state/likes'
import { store } from '@/state/store'
import { userInfoAtom } from '@/state/user-info'
import type { ServerFeed } from '@/types/server'

type Liked = Pick<ServerFeed, 'id' | 'isLiked' | 'likes_count'>

/** The server's count holds the user's like as it was then. */
export const likesWith = ({ isLiked, likes_count }: Liked, liked: boolean): number =>
  Math.max(likes_count + Number(liked) - Number(isLiked), Number(liked))

/** The notes whose likes each user is changing. */
const running = new Map<string, Promise<void>>()

/** Likes a note, or takes the like back; it shows at once and goes back when the server fails. */
export function toggleLike({ id, isLiked }: Liked): Promise<void> {
  const { uid } = store.get(userInfoAtom)
  const liked = () => store.get(likeStatusAtom)[id] ?? isLiked
  const show = (now: boolean) =>
    store.set(likeStatusAtom, { ...store.get(likeStatusAtom), [id]: now })
  const before = liked()
  show(!before)

  // One request after the other, until the server knows what is shown: of two the later may arrive first.
  const tell = async () => {
    let told = before
    while (store.get(userInfoAtom).uid === uid && liked() !== told) {
      const now = liked()
      try {
        await (now ? likeFeed(id) : unlikeFeed(id))
        told = now
      } catch {
        // The service has logged it.
        if (store.get(userInfoAtom).uid === uid) show(told)
        return
      }
    }
  }
  const key = `${uid}/${id}`
  const work = running.get(key) ?? tell().finally(() => running.delete(key))
  running.set(key, work)
  return work
}

/** Whether the user likes the note, and how many do: the same everywhere at the same time. */
export function useLike(feed: Liked) {
  const liked = useAtomValue(likeStatusAtom)[feed.id] ?? feed.isLiked
  return { liked, count: likesWith(feed, liked), toggle: () => toggleLike(feed) }
}
