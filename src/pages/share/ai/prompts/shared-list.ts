/*
 * Describes a shared list for a poster, as wording and as a fingerprint, both from
 * serializeSharedListAiData. Title, description and records are taken as
 * normalizeSharedListShareData prepares them, while the counts of members and items come from the
 * list itself.
 */
import { t } from '@/i18n/i18n'
import type { SharedListShare } from '@/types/share'
import { normalizeSharedListShareData } from '@/views/posters/shared-list/share-data'
import {
  buildShareAiPrompt,
  fingerprintOf,
  type ShareAiOptions,
  type ShareAiPrompt,
} from './prompt'

export function serializeSharedListAiData(item: SharedListShare) {
  // This t is imported and not taken from a hook, so the function can also run outside a
  // component.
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

export const buildSharedListAiPrompt = (
  item: SharedListShare,
  nickname: string,
  options: ShareAiOptions,
): ShareAiPrompt =>
  buildShareAiPrompt(
    {
      poster: 'poster for a curated list',
      use: 'Use all supplied entries.',
      facts: 'titles, creators, years, or counts',
      nickname,
      marker: 'LIST DATA',
      // Takes no limit, unlike the callbacks for notes and items: the records are given as
      // normalized.
      data: () => serializeSharedListAiData(item),
    },
    options,
  )

export const buildSharedListAiFingerprint = (
  item: SharedListShare,
  options: ShareAiOptions,
): string => fingerprintOf({ data: serializeSharedListAiData(item) }, options)
