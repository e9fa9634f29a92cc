import { commentCountsAtom } from '@/state/community'
import { store } from '@/state/store'
import type { Complaint, CursorPage, FollowCompletion, SeqPage } from '@/types/community'
import type { LabelRef } from '@/types/record'
import type { Envelope, ServerFeed } from '@/types/server'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { del, get, post, type Query } from './client'
import { ONCE_AT_A_FORM } from './exchange'
import { countOf } from './members'
import { askList, askPage, askSeqPage } from './pages'
import { readServerFeed } from './server-feed'

/** The answer's data; whatever is no success is logged and rejects. */
async function succeed(name: string, ask: Promise<Envelope | null>): Promise<unknown> {
  try {
    const answer = await ask
    if (answer?.code !== 200) throw answer ?? new Error('the server did not get to it')
    return answer.data
  } catch (error) {
    console.warn(`[${name}]`, error)
    throw error
  }
}

const likePath = (feedId: string): string => `feeds/${encodeURIComponent(feedId)}/like`

export const likeFeed = (feedId: string): Promise<unknown> =>
  succeed('likeFeed', post(likePath(feedId), {}))

export const unlikeFeed = (feedId: string): Promise<unknown> =>
  succeed('unlikeFeed', del(likePath(feedId)))

/**
 * Asks for notes, which bring the latest number of their comments: it holds over what their pages have
 * counted before, but not over a comment that was sent meanwhile.
 */
async function counted<T>(ask: Promise<T>, notesOf: (answer: T) => readonly ServerFeed[]) {
  const before = store.get(commentCountsAtom)
  const answer = await ask
  const now = store.get(commentCountsAtom)
  const older = notesOf(answer).filter(
    ({ id, comments_count }) =>
      now[id] !== undefined && now[id] === before[id] && now[id] !== comments_count,
  )
  if (older.length > 0) {
    const latest = older.map(({ id, comments_count }) => [id, comments_count])
    store.set(commentCountsAtom, { ...now, ...Object.fromEntries(latest) })
  }
  return answer
}

const askNotes = (path: string, query: Query): Promise<ServerFeed[] | null> =>
  counted(askList(path, query, readServerFeed), (notes) => notes ?? [])

export interface FeedPage {
  feeds: ServerFeed[]
  page: number
  size: number
  /** The server has not answered: there may well be something. */
  failed?: boolean
}

const feedPage = (feeds: ServerFeed[] | null, page: number, size: number): FeedPage => ({
  feeds: feeds ?? [],
  page,
  size,
  ...(!feeds && { failed: true }),
})

/** Everyone's public notes of a topic; none on any failure, and for a topic that only the user has. */
export async function getAllLabelFeeds(
  { label }: Pick<LabelRef, 'label'>,
  page: number,
  size = 10,
  type = 1,
): Promise<FeedPage> {
  const feeds = label ? await askNotes('feeds/get_label', { label, page, size, type }) : []
  return feedPage(feeds, page, size)
}

/** A user's public notes by page number; none on any failure. */
export async function getFeedsByUser(
  id: string,
  page: number,
  size = 10,
  type = 1,
): Promise<FeedPage> {
  const feeds = await askNotes('feeds/get_user', { id, page, size, type })
  return feedPage(feeds, page, size)
}

/** A user's public notes from a cursor on; the empty page on any failure. */
export const getUserFeeds = (
  uid: string,
  lastFeedId = '',
  size = 20,
): Promise<CursorPage<ServerFeed>> =>
  counted(
    askPage(
      `feeds/user/${encodeURIComponent(uid)}`,
      { size, lastFeedId: lastFeedId || undefined },
      readServerFeed,
    ),
    ({ list }) => list,
  )

/** The notes of those whom the user follows; the empty page on any failure. */
export const getFollowTimeline = (lastSeqId = 0, size = 20): Promise<SeqPage<ServerFeed>> =>
  counted(askSeqPage('feeds/timeline', { lastSeqId, size }, readServerFeed), ({ list }) => list)

const readCompletion = (row: Fields): FollowCompletion => ({
  user_item_id: textOf(row.user_item_id),
  owner_id: textOf(row.owner_id),
  item_title: textOf(row.item_title),
  item_image: textOf(row.item_image),
  thumb: countOf(row.thumb, -1),
  nickname: textOf(row.nickname),
  etime: textOf(row.etime),
})

/** What those whom the user follows have completed lately; null on any failure. */
export const getFollowCompletions = (): Promise<FollowCompletion[] | null> =>
  askList('feeds/follow-completions', {}, readCompletion)

/** One note; null when the server does not give it. */
export async function getFeedById(id: string): Promise<ServerFeed | null> {
  const answer = await get<Envelope>(`feeds/${encodeURIComponent(id)}`).catch(() => null)
  return answer?.code === 200 && answer.data ? readServerFeed(answer.data) : null
}

/** Tells the makers of the app what is wrong with a note. */
export const uploadComplaint = ({
  type,
  ...complaint
}: {
  feed: string
  message: string
  type: Complaint
  /** The author, where known. */
  user?: string
}): Promise<unknown> =>
  succeed(
    'uploadComplaint',
    post('user/upload_complaint', { ...complaint, category: type }, ONCE_AT_A_FORM),
  )
