import type { SharedNote, SharedWork } from '@/types/share'
import type { FeedShareElements } from '@/views/posters/note/feed-share'
import { buildShareAiPrompt, fingerprintOf, type ShareAiOptions } from './prompt'

interface FeedPoster {
  feed: SharedNote
  relatedItem: SharedWork
  elements: FeedShareElements
}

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

export const buildFeedAiPrompt = (poster: FeedPoster, options: ShareAiOptions): string =>
  buildShareAiPrompt(
    {
      poster: 'single-record memory sharing poster',
      use: 'Use all supplied content.',
      facts: 'titles, ratings, dates, or body text',
      nickname: poster.elements.nickname,
      marker: 'FEED DATA',
      data: serializeFeedAiData(poster),
    },
    options,
  )

export const buildFeedAiFingerprint = (poster: FeedPoster, options: ShareAiOptions): string =>
  fingerprintOf({ data: serializeFeedAiData(poster) }, options)
