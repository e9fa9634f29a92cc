/*
 * Turns one work of the user's record into a poster prompt and a fingerprint. Both start from the
 * same serialized data, but only the prompt may shorten the progress records.
 */
import type { UserItem } from '@/types/record'
import type { UserItemShareElements } from '@/views/posters/work/elements'
import { getUserItemShareLayout } from '@/views/posters/work/layout'
import { buildPosterPrompt, fingerprintOf, type PosterOptions, type PosterPrompt } from './prompt'

interface UserItemPoster {
  item: UserItem
  elements: UserItemShareElements
}

function serializeUserItemData({ item, elements }: UserItemPoster) {
  // Only this card shows all labels.
  const { labels, timeline, progressRecords } = getUserItemShareLayout('index', elements)
  return {
    userItemId: item.id,
    type: item.type,
    hasCover: elements.cover !== '',
    title: elements.title,
    publication: elements.meta,
    rating: elements.rating,
    collectedAt: elements.dateText,
    nickname: elements.nickname ?? '',
    rounds: timeline,
    currentProgressRecords: progressRecords,
    labels,
  }
}

export function buildUserItemPrompt(poster: UserItemPoster, options: PosterOptions): PosterPrompt {
  // Serialized once; the callback below only replaces the progress records in a copy.
  const data = serializeUserItemData(poster)
  const { currentProgressRecords: steps } = data
  return buildPosterPrompt(
    {
      poster: 'personal-record sharing poster',
      use: 'Use all supplied data.',
      facts: 'titles, ratings, dates, rounds, progress records, or labels',
      nickname: poster.elements.nickname,
      marker: 'USER ITEM DATA',
      // Keeps the last records, which are the newest. With 5 steps and most at 2 the slice starts
      // at 3; with most at 0 it starts at 5 and is empty, where slice(-most) would return all of
      // them.
      data: (most) => ({
        ...data,
        currentProgressRecords: steps.slice(steps.length - most),
      }),
      amount: steps.length,
    },
    options,
  )
}

/**
 * Covers all progress records, including those that a shortened prompt leaves out.
 */
export const buildUserItemFingerprint = (poster: UserItemPoster, options: PosterOptions): string =>
  fingerprintOf({ data: serializeUserItemData(poster) }, options)
