import type { CursorPage, FeedComment, FeedLike } from '@/types/community'
import type { Envelope } from '@/types/server'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { showMsg, whileLoading } from '@/utils/toast'
import { del, post } from './client'
import { AT_A_FORM, ONCE_AT_A_FORM } from './exchange'
import { countOf, membersOf } from './members'
import { askPage } from './pages'

const PAGE_SIZE = 20

function readComment(row: Fields): FeedComment {
  const owner = membersOf(row.ownerSrc)
  const answered = membersOf(row.replyToUserSrc)
  return {
    id: textOf(row.objectId),
    content: textOf(row.content),
    owner: textOf(owner.objectId),
    nickname: textOf(owner.nickname),
    avatar: textOf(owner.avatar),
    replyToUser: textOf(answered.objectId),
    replyToNickName: textOf(answered.nickname),
    replyToComment: textOf(row.replyToComment),
    type: countOf(row.type),
    time: textOf(row.createdAt),
  }
}

/** The comments of a note, newest threads first; the empty page on any failure. */
export const getComments = (
  feedId: string,
  lastCommentId = '',
  size = PAGE_SIZE,
): Promise<CursorPage<FeedComment>> =>
  askPage(
    `comments/${encodeURIComponent(feedId)}`,
    { size, lastCommentId: lastCommentId || undefined },
    readComment,
  )

const readLike = ({ userId, owner, nickname, avatar }: Fields): FeedLike => ({
  userId: textOf(userId),
  owner: textOf(owner),
  nickname: textOf(nickname),
  avatar: textOf(avatar),
})

/** Who likes a note; the empty page on any failure. */
export const getFeedLikes = (
  feedId: string,
  lastId = '',
  size = PAGE_SIZE,
): Promise<CursorPage<FeedLike>> =>
  askPage(
    `feeds/${encodeURIComponent(feedId)}/likes`,
    { size, lastId: lastId || undefined },
    readLike,
  )

interface NewComment {
  content: string
  replyToFeed: string
  /** The first comment of the thread, the comment that the reply answers, and who has written that. */
  replyToComment?: string
  answeredComment?: string
  replyToUser?: string
}

/** The new comment's id; false when it was not sent, and the user is told why. */
export const addUserItemComment = ({
  content,
  replyToFeed,
  replyToComment,
  answeredComment,
  replyToUser,
}: NewComment): Promise<string | false> =>
  whileLoading(async () => {
    const reply = replyToComment ? { replyToUser, replyToComment, answeredComment } : {}
    const body = { feedId: replyToFeed, content, ...reply }
    const answer = await post<Envelope<{ commentId?: string }>>(
      'comments/add',
      body,
      ONCE_AT_A_FORM,
    ).catch(() => null)
    const id = answer?.code === 200 && textOf(answer.data?.commentId)
    showMsg(id ? '发送成功' : textOf(answer?.msg) || '发送失败，请重试')
    return id || false
  })

/** How many comments are gone with it; false when the server has not removed it. */
export async function deleteComment(commentId: string, feedId: string): Promise<number | false> {
  const path = `comments/${encodeURIComponent(commentId)}?feedId=${encodeURIComponent(feedId)}`
  const answer = await del<Envelope<{ deleted?: number }>>(path, AT_A_FORM).catch(() => null)
  return answer?.code === 200 ? countOf(answer.data?.deleted, 1) : false
}
