/*
 * Converts between a record's columns and the shape of a catalogue's detail, in both directions.
 * Books have their own member names; any other type uses the film names, with the publisher column
 * holding directors and the translator column scriptwriters. The way back is not an exact inverse:
 * the ISBN is dropped and an empty synopsis becomes a placeholder.
 */
import { COMMON } from '@/constants/common'
import type { ItemType } from '@/types/item'
import type { CatalogueDetail, Work } from '@/types/search'
import { splitNames } from '@/utils/text'
import { PENDING_DESC } from './work-detail'

/** A record's own data in the form of a catalogue's detail. */
export function mapLocalItemToRemote(type: ItemType, record: Work): CatalogueDetail {
  // The default covers only an undefined `extra`; null would throw on the next line.
  const { subtitle, author, publisher, translator, pubdate, desc, extra = {} } = record
  const { genre, page, isbn, episodes, duration } = extra
  const shared = { subtitle, desc, genre }
  const translators = splitNames(translator)
  return type === COMMON.BOOK
    ? { ...shared, authors: author, publisher, translators, pubDate: pubdate, pages: page, isbn }
    : {
        ...shared,
        actor: author,
        director: splitNames(publisher),
        scriptwriter: translators,
        releaseDate: pubdate,
        episodes,
        duration,
      }
}

/** The members of a record that a catalogue's detail can give; counts are as the catalogue has them. */
interface RemoteItem extends Pick<Work, 'subtitle' | 'author' | 'publisher' | 'pubdate'> {
  /**
   * Required, unlike in `Work`, since joining a missing list still gives an empty text.
   */
  translator: string
  desc: string
  extra: Pick<CatalogueDetail, 'genre' | 'episodes' | 'duration'> & {
    page?: CatalogueDetail['pages']
  }
}

export function mapRemoteDetailToLocalItem(type: ItemType, detail: CatalogueDetail): RemoteItem {
  const { subtitle, genre, episodes, duration } = detail
  // The placeholder means that `desc` is not empty here, so test it with `realDesc` or `cleanText`
  // rather than for length.
  const desc = detail.desc || PENDING_DESC
  const joined = (names: string[] = []) => names.join(' / ')
  return type === COMMON.BOOK
    ? {
        subtitle,
        author: detail.authors,
        publisher: detail.publisher,
        translator: joined(detail.translators),
        pubdate: detail.pubDate,
        desc,
        extra: { genre, page: detail.pages },
      }
    : {
        subtitle,
        author: detail.actor,
        publisher: joined(detail.director),
        translator: joined(detail.scriptwriter),
        pubdate: detail.releaseDate || detail.premiereDate,
        desc,
        extra: { genre, episodes, duration },
      }
}
