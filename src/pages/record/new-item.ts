import { COMMON } from '@/constants/common'
import type { NewUserItem } from '@/db/user-items'
import type { ItemStatus } from '@/types/item'
import type { DriveLink } from '@/types/record'
import type { CatalogueDetail, Work } from '@/types/search'
import { serializeChannels } from '@/utils/channels'
import { movieDateForAdd } from '@/works/film-dates'
import { pageCount } from '@/works/page-count'
import type { SavedDates } from './record-dates'

/** A catalogue's hit with its detail, or a work that was typed in. */
export interface WorkToAdd extends Work {
  status?: ItemStatus
  detail?: CatalogueDetail
  translators?: string[]
  page?: number | string
  pages?: number | string
}

export interface ItemSettings {
  thumb: number
  /** Their codes or ids. */
  channels: readonly string[]
  /** The file of the cloud drive that it plays. */
  source: DriveLink | null
  dates: SavedDates
}

const MOST_ACTORS = 5

/** The credits and the length that only the detail tells. */
function creditsFrom(detail: CatalogueDetail, work: WorkToAdd): Partial<NewUserItem> {
  const { actor = [], director = [] } = detail
  const credits: Partial<NewUserItem> = {}
  if (!work.author?.length && actor.length > 0) credits.author = actor.slice(0, MOST_ACTORS)
  if (!work.publisher && director.length > 0) credits.publisher = director.join(' / ')
  const page = pageCount(detail.pages)
  if (page > 0 && !work.page && !work.pages) credits.page = page
  return credits
}

/** The record that a work becomes. */
export function newItemOf(
  work: WorkToAdd,
  { thumb, channels, source, dates }: ItemSettings,
): NewUserItem {
  const {
    id,
    detail = {},
    mediaType,
    sourceDate: _source,
    customImage: _cover,
    tickets,
    ...fields
  } = work
  const did = String(work.did || (id ?? ''))
  const type = work.type ?? COMMON.BOOK
  return {
    ...fields,
    did,
    type,
    thumb,
    channel: serializeChannels(channels),
    tickets: { ...tickets, ...(mediaType && { mediaType }), ...source },
    ...(work.translators && { translator: work.translators.join(',') }),
    ...creditsFrom(detail, work),
    ...(type === COMMON.MOVIE && movieDateForAdd({ ...work, did }, detail)),
    ...dates,
  }
}
