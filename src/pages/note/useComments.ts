import { useEffect, useEffectEvent, useState } from 'react'
import { withoutShown } from '@/kit/lists/pages'
import { usePages } from '@/kit/lists/usePages'
import { getComments, getFeedLikes } from '@/services/comments'
import type { FeedComment, FeedLike } from '@/types/community'
import { addComment, addPage, noThreads, type ReplyTarget, removeComment } from './threads'

const COMMENT = 0

const likeOf = ({ owner, nickname, avatar }: FeedComment): FeedLike => ({
  userId: owner,
  owner,
  nickname,
  avatar,
})

/** The comments of a note, from its first page on, and who likes it, once somebody asks. */
export function useComments(feedId: string) {
  const [threads, setThreads] = useState(noThreads)
  const [likes, setLikes] = useState<readonly FeedLike[]>([])

  const takeLikes = (page: readonly FeedLike[]) =>
    setLikes((held) => [...held, ...withoutShown(held, page, ({ userId }) => userId)])
  const commentPages = usePages(
    (cursor) => getComments(feedId, cursor),
    (page) => {
      setThreads((held) =>
        addPage(
          held,
          page.filter(({ type }) => type === COMMENT),
        ),
      )
      // Old servers keep likes with the comments.
      takeLikes(page.filter(({ type }) => type !== COMMENT).map(likeOf))
    },
  )
  const likePages = usePages((cursor) => getFeedLikes(feedId, cursor), takeLikes)

  const loadFirst = useEffectEvent(() => void commentPages.load())
  useEffect(() => loadFirst(), [])

  return {
    threads,
    likes,
    commentPages,
    likePages,
    add: (comment: FeedComment, target: ReplyTarget | null) =>
      setThreads((held) => addComment(held, comment, target)),
    drop: (comment: FeedComment) => setThreads((held) => removeComment(held, comment)),
  }
}
