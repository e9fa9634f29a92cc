import { idOf, withoutShown } from '@/kit/lists/pages'
import type { FeedComment } from '@/types/community'

/** The comments of a note: those that begin a thread, and under the id of each its replies. */
interface Threads {
  first: readonly FeedComment[]
  replies: Readonly<Record<string, readonly FeedComment[]>>
}

export const noThreads: Threads = { first: [], replies: {} }

/** What a comment answers. */
export interface ReplyTarget {
  commentId: string
  /** The comment that begins the thread. */
  parentCommentId: string
  userId: string
  nickname: string
}

export const targetOf = ({ id, replyToComment, owner, nickname }: FeedComment): ReplyTarget => ({
  commentId: id,
  parentCommentId: replyToComment || id,
  userId: owner,
  nickname,
})

/** Appends what is not there yet: the user's own new comments come with a later page, too. */
const append = (
  held: readonly FeedComment[] = [],
  more: readonly FeedComment[],
): readonly FeedComment[] => [...held, ...withoutShown(held, more, idOf)]

/** Adds a page of comments; it holds the replies of a thread from old to new, which are shown the other way. */
export function addPage({ first, replies }: Threads, page: readonly FeedComment[]): Threads {
  const answers = page.filter(({ replyToComment }) => replyToComment !== '').reverse()
  const grown = { ...replies }
  for (const answer of answers) {
    const { replyToComment: id } = answer
    grown[id] = append(grown[id], [answer])
  }
  const begun = page.filter(({ replyToComment }) => replyToComment === '')
  return { first: append(first, begun), replies: grown }
}

/** Puts a new comment where its author looks for it: on top, or next to what it answers. */
export function addComment(
  threads: Threads,
  comment: FeedComment,
  target: ReplyTarget | null,
): Threads {
  const { first, replies } = threads
  // Its answer may come after the page that has it already.
  const isHeld = [first, ...Object.values(replies)].flat().some(({ id }) => id === comment.id)
  if (isHeld) return threads
  if (!target) return { first: [comment, ...first], replies }
  const { commentId, parentCommentId } = target
  const thread = replies[parentCommentId] ?? []
  const answered = thread.findIndex(({ id }) => id === commentId)
  const place = commentId === parentCommentId ? 0 : answered < 0 ? thread.length : answered + 1
  return { first, replies: { ...replies, [parentCommentId]: thread.toSpliced(place, 0, comment) } }
}

/** With the first comment of a thread its replies go, too. */
export function removeComment({ first, replies }: Threads, { id }: FeedComment): Threads {
  const kept = Object.entries(replies)
    .filter(([thread]) => thread !== id)
    .map(([thread, list]) => [thread, list.filter((reply) => reply.id !== id)] as const)
  return { first: first.filter((comment) => comment.id !== id), replies: Object.fromEntries(kept) }
}

export type ThreadRow =
  | { kind: 'comment'; key: string; comment: FeedComment }
  /** The first and the last in the box of the thread have round corners. */
  | { kind: 'reply'; key: string; comment: FeedComment; isFirst: boolean; isLast: boolean }
  | { kind: 'more'; key: string; thread: string; count: number }

/** One row below the other; of a thread that is not open only the first reply. */
export const threadRows = (
  { first, replies }: Threads,
  open: ReadonlySet<string>,
): readonly ThreadRow[] =>
  first.flatMap((comment): ThreadRow[] => {
    const { id } = comment
    const answers = replies[id] ?? []
    const isOpen = open.has(id) || answers.length <= 1
    const shown = isOpen ? answers : answers.slice(0, 1)
    return [
      { kind: 'comment', key: id, comment },
      ...shown.map((reply, index) => ({
        kind: 'reply' as const,
        key: reply.id,
        comment: reply,
        isFirst: index === 0,
        isLast: isOpen && index === shown.length - 1,
      })),
      ...(isOpen
        ? []
        : [{ kind: 'more' as const, key: `${id}-more`, thread: id, count: answers.length - 1 }]),
    ]
  })
