/*
 * Turns a shared list into a poster prompt and a fingerprint, both from the same serialized data,
 * so a change in what the service would be told also reaches the fingerprint.
 */
import { t } from '@/i18n/i18n'
import type { SharedListShare } from '@/types/share'
import { normalizeSharedListShareData } from '@/views/posters/shared-list/share-data'
import { buildPosterPrompt, fingerprintOf, type PosterOptions, type PosterPrompt } from './prompt'

/**
 * The total counts the whole list, while the records are those the normalizer lets through: of 15
 * entries 12 are told and restCount is 3.
 */
function serializeSharedListData(item: SharedListShare) {
  const { title, description, restCount, records } = normalizeSharedListShareData(item, t)
  return {
    listId: item.id,
    title,
    description,
    memberCount: item.memberCount,
    totalCount: item.items.length,
    hiddenCount: restCount,
    records: records.map((record) => ({
      title: record.title,
      meta: record.subtitle,
      hasCover: record.image !== '',
    })),
  }
}

export const buildSharedListPrompt = (
  item: SharedListShare,
  nickname: string,
  options: PosterOptions,
): PosterPrompt =>
  buildPosterPrompt(
    {
      poster: 'poster for a curated list',
      use: 'Use all supplied entries.',
      facts: 'titles, creators, years, or counts',
      nickname,
      marker: 'LIST DATA',
      data: () => serializeSharedListData(item),
    },
    options,
  )

/**
 * The nickname is no part of this, so the same list with the same options keeps its fingerprint
 * under another nickname.
 */
export const buildSharedListFingerprint = (item: SharedListShare, options: PosterOptions): string =>
  fingerprintOf({ data: serializeSharedListData(item) }, options)
