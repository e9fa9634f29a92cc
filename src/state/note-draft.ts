import { useAtom } from 'jotai'
import type { FeedType } from '@/types/record'
import { fieldsOf } from '@/utils/json'
import { keptAtom } from './kept'

/** A new note that has not been sent yet. */
export interface DraftFeed {
  /** The work's id, once there is one. */
  item?: string
  /** HTML */
  feed: string
  /** Who wrote it; drafts of older versions do not tell. */
  owner?: string
}

function readDraft(stored: unknown): DraftFeed | '' {
  const { item, feed, owner } = fieldsOf(stored)
  if (typeof feed !== 'string' || !feed) return ''
  return {
    ...(typeof item === 'string' && { item }),
    feed,
    ...(typeof owner === 'string' && { owner }),
  }
}

/** One draft for the whole app; the empty text without one. */
export const draftFeedAtom = keptAtom<DraftFeed | ''>('draftFeed', '', readDraft)

const lastFeedTypeAtom = keptAtom<FeedType>('lastFeedType', 0, (stored) => (stored === 1 ? 1 : 0))

/** Who could read the last note: new ones begin with it. */
export const useLastFeedType = () => useAtom(lastFeedTypeAtom)
