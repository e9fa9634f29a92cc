import { useAtomValue } from 'jotai'
import { useState } from 'react'
import { useAlone } from '@/kit/useAlone'
import { userInfoAtom } from '@/state/user-info'
import type { FeedComment } from '@/types/community'
import { sendComment } from './send-comment'
import type { ReplyTarget } from './threads'

/** The comment that the user writes. It stays until it is sent, whatever happens on the way. */
export function useSend(
  feedId: string,
  onSent: (comment: FeedComment, target: ReplyTarget | null) => void,
) {
  const author = useAtomValue(userInfoAtom)
  const [text, setText] = useState('')
  const [target, setTarget] = useState<ReplyTarget | null>(null)
  const { alone } = useAlone()

  const send = () =>
    alone(async () => {
      const content = text.trim()
      if (content === '') return
      const sent = await sendComment(feedId, content, target, author)
      if (!sent) return
      // What was written since is another comment.
      setText((now) => (now === text ? '' : now))
      setTarget((now) => (now === target ? null : now))
      onSent(sent, target)
    })
  return { text, setText, target, setTarget, send }
}
