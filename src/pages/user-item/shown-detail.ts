import { COMMON } from '@/constants/common'
import type { UserItem } from '@/types/record'
import type { CatalogueDetail } from '@/types/search'
import { movieDateKey, movieDateSource, resolvedMovieDate } from '@/works/film-dates'
import { mapLocalItemToRemote } from '@/works/item-mapping'
import {
  cleanText,
  hasMeaningfulDetail,
  isSelfCreatedItem,
  resolveExactOrigin,
} from '@/works/work-detail'

export interface ShownDetail extends CatalogueDetail {
  /** It is made of the record's own fields. */
  isLocal?: boolean
}

/** Names the catalogue entry that describes the record: what was found under another no longer counts. */
export const detailSource = (item: UserItem, uid: string): string =>
  JSON.stringify([
    item.id,
    item.did,
    resolveExactOrigin(item),
    item.type,
    item.extra.letterboxd?.tmdbId,
    item.tickets.mediaType,
    uid,
  ])

const describesItself = (item: UserItem, uid: string): boolean =>
  !!cleanText(item.desc) || !!item.extra.localDetail || isSelfCreatedItem(item, uid)

/** A film with a description of its own may still lack its full date. */
const lacksFilmDate = (item: UserItem, uid: string): boolean =>
  item.type === COMMON.MOVIE &&
  movieDateKey(item) !== '' &&
  !item.extra.pubdateEdited &&
  resolvedMovieDate(item).date === '' &&
  !isSelfCreatedItem(item, uid)

export const needsCatalogue = (item: UserItem, uid: string): boolean =>
  !describesItself(item, uid) || lacksFilmDate(item, uid)

/**
 * The record's own description, else the catalogue's. `found` is what the catalogue answered,
 * undefined as long as it has not; null means that the description is still to come.
 */
export function shownDetail(
  item: UserItem,
  uid: string,
  found: CatalogueDetail | null | undefined,
): ShownDetail | null {
  const own: ShownDetail = { ...mapLocalItemToRemote(item.type, item), isLocal: true }
  if (describesItself(item, uid)) {
    if (!found || !lacksFilmDate(item, uid) || !movieDateSource(item, found)) return own
    const { movieDateKey: key, isTvSeries, premiereDate, releaseDate } = found
    return { ...own, movieDateKey: key, isTvSeries, premiereDate, releaseDate }
  }
  if (found === undefined) return null
  if (!hasMeaningfulDetail(found, item)) return own
  const episodes = Math.floor(Number(item.extra.episodes))
  return episodes > 0 ? { ...found, episodes } : found
}
