/*
 * Turns a shared list into the texts of its poster. Each entry is reduced to a title and one line
 * about its makers and year, the entries are cut to the limit, and the counts are put into words
 * by the translator that the caller passes.
 */
import type { Translate } from '@/i18n/i18n'
import type { SharedListShare } from '@/types/share'
import type { SharedListItem } from '@/types/shared-list'
import type { ShareTemplate } from '../template'

/**
 * The const assertion keeps the ids as literal types, and satisfies checks that there is at least
 * one template, so the first can be taken as the default.
 */
export const SHARED_LIST_SHARE_TEMPLATES = [
  {
    id: 'plain',
    titleKey: 'share_shared_list_template_plain',
    descriptionKey: 'share_shared_list_template_plain_desc',
  },
] as const satisfies [ShareTemplate, ...ShareTemplate[]]

export const DEFAULT_SHARED_LIST_SHARE_TEMPLATE_ID = SHARED_LIST_SHARE_TEMPLATES[0].id

/** How many entries a poster shows. */
const SHARED_LIST_SHARE_ITEM_LIMIT = 12

export interface SharedListRecord {
  id: string
  image: string
  title: string
  /** Who made it, and when. */
  subtitle: string
}

interface SharedListShareData {
  title: string
  description: string
  subtitle: string
  records: SharedListRecord[]
  /** How many entries are left out, and how the poster says it. */
  restCount: number
  restText: string
}

/**
 * A missing value and an empty list both give an empty text, which lets the caller fall back with
 * ||.
 */
const namesOf = (names: readonly string[] | string = []): string =>
  typeof names === 'string' ? names : names.join(' / ')

/**
 * Empty parts are dropped before joining, so a lone year does not begin with a dot.
 */
const joined = (texts: readonly string[]): string => texts.filter(Boolean).join(' · ')

function recordOf({ id, image, title, info }: SharedListItem): SharedListRecord {
  const makers = namesOf(info.author) || namesOf(info.publisher)
  // The first four digits in a row count as the year: "May 1965" gives 1965. Without a match the
  // year is empty.
  const [year = ''] = /\d{4}/.exec(info.pubdate ?? '') ?? []
  return { id, image, title: info.title || title, subtitle: joined([makers, year]) }
}

/** What the poster of a shared list shows, in the language of this moment. */
export function normalizeSharedListShareData(
  { list, items, memberCount }: SharedListShare,
  t: Translate,
): SharedListShareData {
  const records = items.slice(0, SHARED_LIST_SHARE_ITEM_LIMIT).map(recordOf)
  // Taken from the full length, so 15 entries leave 3 and 12 or fewer leave 0.
  const restCount = items.length - records.length
  return {
    title: list.title,
    description: list.description,
    subtitle: joined([
      t('share_shared_list_item_count', { count: items.length }),
      memberCount > 0 ? t('shared_list_participants', { count: memberCount }) : '',
    ]),
    records,
    restCount,
    restText: restCount > 0 ? t('share_shared_list_rest', { count: restCount }) : '',
  }
}
