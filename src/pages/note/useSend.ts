import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { useAlone } from '@/kit/useAlone'
import { addUserItemComment } from '@/services/comments'
import { userInfoAtom } from '@/state/user-info'
import type { FeedComment } from '@/types/community'
import type { ReplyTarget } from './threads'

/** The comment that the user writes. It stays until it is sent, whatever happens on the way. */
export function useSend(
  feedId: string,
  onSent: (comment: FeedComment, target: ReplyTarget | null) => void,
) {
  const { uid, nickname, username, avatar } = useAtomValue(userInfoAtom)
  const [text, setText] = useState('')
  const [target, setTarget] = useState<ReplyTarget | null>(null)
  const { alone } = useAlone()

  const send = () =>
    alone(async () => {
      const content = text.trim()
      if (content === '') return
      const { parentCommentId = '', commentId = '', userId = '' } = target ?? {}
      const id = await addUserItemComment({
        content,
        replyToFeed: feedId,
        ...(target && {
          replyToComment: parentCommentId,
          answeredComment: commentId,
          replyToUser: userId,
        }),
      })
      if (id === false) return
      // What was written since is another comment.
      setText((now) => (now === text ? '' : now))
      setTarget((now) => (now === target ? null : now))
      const sent: FeedComment = {
        id,
        content,
        owner: uid,
        nickname: nickname || username,
        avatar,
        replyToUser: userId,
        // Under the comment that it answers it is clear for whom it is.
        replyToNickName: target && commentId !== parentCommentId ? target.nickname : '',
        replyToComment: parentCommentId,
        type: 0,
        time: '刚刚',
      }
      onSent(sent, target)
    })
  return { text, setText, target, setTarget, send }
}
