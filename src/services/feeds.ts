import type { LabelRef } from '@/types/record'
import type { Envelope, ServerFeed } from '@/types/server'
import { del, get, post } from './client'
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

export interface FeedPage {
  feeds: ServerFeed[]
  page: number
  size: number
}

/** Everyone's public notes of a topic; none on any failure, and for a topic that only the user has. */
export async function getAllLabelFeeds(
  { label }: Pick<LabelRef, 'label'>,
  page: number,
  size = 10,
  type = 1,
): Promise<FeedPage> {
  const answer = label
    ? await get<Envelope<unknown[]>>('feeds/get_label', { label, page, size, type }).catch(
        () => null,
      )
    : null
  const found = answer?.code === 200 && Array.isArray(answer.data) ? answer.data : []
  return { feeds: found.map(readServerFeed), page, size }
}
