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

/** The notes whose like is on its way to the server, each with its user. */
const running = new Set<string>()

/**
 * Likes a note, or takes the like back; it shows at once and goes back when the server fails. Another
 * tap meanwhile waits for the answer: the server might get to the two in the wrong order.
 */
export async function toggleLike({ id, isLiked }: Liked): Promise<void> {
  const { uid } = store.get(userInfoAtom)
  const isShown = () => store.get(likeStatusAtom)[id] ?? isLiked
  const show = (liked: boolean) =>
    store.set(likeStatusAtom, { ...store.get(likeStatusAtom), [id]: liked })
  const isSameUser = () => store.get(userInfoAtom).uid === uid

  let sent = isShown()
  show(!sent)
  const key = `${uid}/${id}`
  if (running.has(key)) return
  running.add(key)
  try {
    while (isSameUser() && isShown() !== sent) {
      await (sent ? unlikeFeed(id) : likeFeed(id))
      sent = !sent
    }
  } catch {
    // The service has logged it.
    if (isSameUser()) show(sent)
  } finally {
    running.delete(key)
  }
}

/** Whether the user likes the note, and how many do: the same everywhere at the same time. */
export function useLike(feed: Liked) {
  const liked = useAtomValue(likeStatusAtom)[feed.id] ?? feed.isLiked
  return { liked, count: likesWith(feed, liked), toggle: () => toggleLike(feed) }
}
