/*
 * Turns a note and its related work into the wording for a poster and into a fingerprint of the
 * same data. Both start from serializeFeedAiData, so a field added there reaches the two together.
 * The fingerprint is taken over the whole body, even where the prompt's data callback shortens it.
 */
import type { SharedNote, SharedWork } from '@/types/share'
import { beginningOf } from '@/utils/text'
import type { FeedShareElements } from '@/views/posters/note/feed-share'
import {
  buildShareAiPrompt,
  fingerprintOf,
  type ShareAiOptions,
  type ShareAiPrompt,
} from './prompt'

interface FeedPoster {
  feed: SharedNote
  relatedItem: SharedWork
  elements: FeedShareElements
}

/**
 * A cover is given as a yes or no, without its address, and a missing type becomes an empty text.
 */
export const serializeFeedAiData = ({ feed, relatedItem, elements }: FeedPoster) => ({
  feedId: feed.id,
  title: elements.title,
  type: relatedItem.type ?? '',
  hasCover: elements.cover !== '',
  rating: elements.rating,
  body: elements.body,
  date: elements.dateText,
  nickname: elements.nickname,
})

export function buildFeedAiPrompt(poster: FeedPoster, options: ShareAiOptions): ShareAiPrompt {
  const data = serializeFeedAiData(poster)
  return buildShareAiPrompt(
    {
      poster: 'single-record memory sharing poster',
      use: 'Use all supplied content.',
      facts: 'titles, ratings, dates, or body text',
      nickname: poster.elements.nickname,
      marker: 'FEED DATA',
      // The later body replaces the one from the spread: with most = 200 and a body of 900, its
      // beginning is left and the other fields stay as they are.
      data: (most) => ({ ...data, body: beginningOf(data.body, most) }),
      amount: data.body.length,
    },
    options,
  )
}

export const buildFeedAiFingerprint = (poster: FeedPoster, options: ShareAiOptions): string =>
  fingerprintOf({ data: serializeFeedAiData(poster) }, options)
