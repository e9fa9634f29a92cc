/*
 * Turns an item of the record into the wording for a poster and into a fingerprint, both from
 * serializeUserItemAiData. That function joins fields of the item, its prepared elements and the
 * layout of the 'index' card. The fingerprint covers all progress records of that layout, while
 * the prompt's data callback can keep fewer.
 */
import type { UserItem } from '@/types/record'
import type { UserItemShareElements } from '@/views/posters/work/elements'
import { getUserItemShareLayout } from '@/views/posters/work/layout'
import {
  buildShareAiPrompt,
  fingerprintOf,
  type ShareAiOptions,
  type ShareAiPrompt,
} from './prompt'

interface UserItemPoster {
  item: UserItem
  elements: UserItemShareElements
}

export function serializeUserItemAiData({ item, elements }: UserItemPoster) {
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

export function buildUserItemAiPrompt(
  poster: UserItemPoster,
  options: ShareAiOptions,
): ShareAiPrompt {
  const data = serializeUserItemAiData(poster)
  const { currentProgressRecords: steps } = data
  return buildShareAiPrompt(
    {
      poster: 'personal-record sharing poster',
      use: 'Use all supplied data.',
      facts: 'titles, ratings, dates, rounds, progress records, or labels',
      nickname: poster.elements.nickname,
      marker: 'USER ITEM DATA',
      // Keeps the end of the array: with 12 steps and most = 5 the slice starts at 7 and gives the
      // last five. With most = 0 it gives none. The callback counts on most being no larger than
      // steps.length, since slice takes a negative start from the end.
      data: (most) => ({
        ...data,
        currentProgressRecords: steps.slice(steps.length - most),
      }),
      amount: steps.length,
    },
    options,
  )
}

export const buildUserItemAiFingerprint = (
  poster: UserItemPoster,
  options: ShareAiOptions,
): string => fingerprintOf({ data: serializeUserItemAiData(poster) }, options)
