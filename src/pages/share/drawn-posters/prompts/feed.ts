/*
 * Builds the prompt and the fingerprint of a poster for a single note, both from the same
 * serialized data. A prompt that would be too long gets a shorter body and keeps the other fields
 * whole; the fingerprint takes the full body.
 */
import type { SharedNote, SharedWork } from '@/types/share'
import { beginningOf } from '@/utils/text'
import type { FeedShareElements } from '@/views/posters/note/feed-share'
import { buildPosterPrompt, fingerprintOf, type PosterOptions, type PosterPrompt } from './prompt'

interface FeedPoster {
  feed: SharedNote
  relatedItem: SharedWork
  elements: FeedShareElements
}

/**
 * The cover is reduced to yes or no, since the prompt refers to the attached board for the
 * imagery.
 */
const serializeFeedData = ({ feed, relatedItem, elements }: FeedPoster) => ({
  feedId: feed.id,
  title: elements.title,
  type: relatedItem.type ?? '',
  hasCover: elements.cover !== '',
  rating: elements.rating,
  body: elements.body,
  date: elements.dateText,
  nickname: elements.nickname,
})

export function buildFeedPrompt(poster: FeedPoster, options: PosterOptions): PosterPrompt {
  const data = serializeFeedData(poster)
  return buildPosterPrompt(
    {
      poster: 'single-record memory sharing poster',
      use: 'Use all supplied content.',
      facts: 'titles, ratings, dates, or body text',
      nickname: poster.elements.nickname,
      marker: 'FEED DATA',
      // Replaces the body in the spread copy, so data keeps the full text for the next try with
      // another length.
      data: (most) => ({ ...data, body: beginningOf(data.body, most) }),
      amount: data.body.length,
    },
    options,
  )
}

export const buildFeedFingerprint = (poster: FeedPoster, options: PosterOptions): string =>
  fingerprintOf({ data: serializeFeedData(poster) }, options)
