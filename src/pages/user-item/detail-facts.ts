import type { TextKey, Translate } from '@/i18n/i18n'
import type { TypeKey } from '@/types/item'
import type { UserItem } from '@/types/record'
import { getKeyByMode } from '@/utils/item-types'
import { isLongText } from '@/utils/text'
import { type EntryFields, entryFields, localeKeyMapping } from '@/works/entry-fields'
import { regionalMovieDate, resolvedMovieDate } from '@/works/film-dates'
import { cleanText } from '@/works/work-detail'
import { firstText, formatTextValue, toTagList } from '@/works/work-text'
import type { ShownDetail } from './shown-detail'

export interface Fact {
  key: string
  label: string
  value: string
  unit?: string
}

/** All that the page tells of a work, as texts. */
export interface DetailFacts {
  genres: string
  subtitle: string
  specs: Fact[]
  synopsis: string
  crew: Fact[]
  /** Without names the cast stands among the crew, or there is none. */
  cast: { title: string; names: string[] }
}

/** The whole number with which a value begins; 0 when there is none. */
function countOf(value: unknown): number {
  const count = Math.floor(Number.parseFloat(String(value)))
  return Number.isFinite(count) && count > 0 ? count : 0
}

interface Source {
  item: UserItem
  detail: ShownDetail
  kind: TypeKey
  fields: EntryFields
  t: Translate
}

const isTicketing = ({ kind, item }: Source): boolean => kind === 'show' && item.origin === 'maoyan'

/** A film's full date; else one that names no region; else the year. */
function filmDate({ item, detail }: Source): string {
  const { premiereDate, releaseDate } = detail
  const plain = [premiereDate, releaseDate].find((date) => date && !regionalMovieDate(date))
  const year = /\d{4}/.exec(firstText(releaseDate, premiereDate, item.pubdate))?.[0]
  return resolvedMovieDate(item, detail).date || formatTextValue(plain) || (year ?? '')
}

/** At most two facts that tell the work's size and age. */
function specsOf(source: Source): Fact[] {
  const { item, detail, kind, fields, t } = source
  const { pubDate, releaseDate, premiereDate } = detail
  const { extra, pubdate } = item
  const episodes = countOf(detail.episodes ?? extra.episodes)
  const duration = countOf(detail.duration ?? extra.duration)
  const pages = countOf(detail.pages ?? extra.page ?? extra.pages)

  const date = (label: TextKey, value: string): Fact => ({ key: 'date', label: t(label), value })
  const count = (key: string, label: TextKey, number: number, unit: TextKey): Fact => ({
    key,
    label: t(label),
    value: number > 0 ? String(number) : '',
    unit: t(unit),
  })
  const length = (label: TextKey) => count('duration', label, duration, 'detail_unit_minutes')
  const episodesAndLength = (label: TextKey): Fact => {
    if (episodes <= 1) return length(label)
    if (duration === 0) return count('episodes', 'episodes', episodes, 'detail_unit_episodes')
    return {
      key: 'episodesDuration',
      label: t('detail_episodes_duration'),
      value: t('detail_episodes_duration_value', { episodes, duration }),
    }
  }
  const specs = (): Fact[] => {
    switch (kind) {
      case 'book':
        return [
          date('entry_book_date', firstText(pubDate, pubdate)),
          count('pages', 'record_edit_book_pages', pages, 'detail_unit_pages'),
        ]
      case 'sound':
        return [
          date(fields.labels.pubdate, firstText(releaseDate, pubDate, pubdate)),
          episodesAndLength('record_edit_movie_pages'),
        ]
      case 'show':
        return [
          date('entry_show_date', firstText(releaseDate, premiereDate, pubDate, pubdate)),
          length('record_edit_movie_pages'),
        ]
      case 'entertainment':
        return [
          date(fields.labels.pubdate, firstText(releaseDate, pubDate, pubdate)),
          length('record_edit_movie_pages'),
        ]
      default: {
        const series = fields.labels.pubdate === 'entry_tv_date' || episodes > 1
        return [
          date(series ? 'entry_tv_date' : 'entry_movie_date', filmDate(source)),
          episodesAndLength(series ? 'entry_tv_duration' : 'duration'),
        ]
      }
    }
  }
  return specs().filter(({ value }) => value)
}

function castOf(source: Source): { names: string[]; asChips: boolean } {
  const { detail, kind } = source
  const names = [...new Set(toTagList(detail.actor))]
  const fits = kind === 'movie' || kind === 'show' || (kind === 'sound' && names.length > 2)
  return { names, asChips: fits && !isTicketing(source) && names.length > 0 }
}

function crewOf(source: Source, castNames: readonly string[]): Fact[] {
  const { item, detail, kind, fields, t } = source
  const { labels, lists } = fields
  const fact = (key: string, label: TextKey, value: unknown): Fact => ({
    key,
    label: t(label),
    value: formatTextValue(value),
  })
  const ownPublisher = detail.isLocal && !lists.includes('publisher')
  const publisher = fact(
    'publisher',
    labels.publisher,
    ownPublisher ? item.publisher : detail.director,
  )
  const translator = fact('translator', labels.translator, detail.scriptwriter)
  const crew = (): Fact[] => {
    switch (kind) {
      case 'entertainment': {
        const label = localeKeyMapping('translator', kind)
        return [
          fact('author', labels.author, detail.actor),
          publisher,
          fact('translator', label, detail.scriptwriter),
        ]
      }
      case 'book':
        return [
          fact('authors', 'record_edit_book_auth', detail.authors),
          fact('translators', 'record_edit_translator', detail.translators),
          fact('publisher', 'record_edit_book_pub', detail.publisher),
          { key: 'isbn', label: 'ISBN', value: formatTextValue(detail.isbn) },
        ]
      case 'sound':
        return [fact('author', labels.author, castNames), publisher, translator]
      case 'show':
        return [
          fact('venue', 'entry_venue', isTicketing(source) ? detail.actor : ''),
          publisher,
          translator,
        ]
      default: {
        const { regional } = resolvedMovieDate(item, detail)
        return [publisher, translator, fact('regional', 'premiereDate', regional)]
      }
    }
  }
  return crew().filter(({ value }) => value)
}

export function detailFacts(item: UserItem, detail: ShownDetail, t: Translate): DetailFacts {
  const key = getKeyByMode(item.type)
  const kind = key === 'all' ? 'movie' : key
  const source: Source = { item, detail, kind, fields: entryFields(kind, item, detail), t }
  const { names, asChips } = castOf(source)
  const label = kind === 'movie' ? localeKeyMapping('author', kind) : source.fields.labels.author
  const number = names.length > 1 ? ` · ${t('detail_cast_count', { count: names.length })}` : ''
  return {
    genres: toTagList(detail.genre ?? item.extra.genre).join(' · '),
    subtitle: detail.isLocal
      ? formatTextValue(detail.subtitle)
      : firstText(detail.subtitle, item.subtitle),
    specs: specsOf(source),
    synopsis: cleanText(formatTextValue(detail.desc)),
    crew: crewOf(source, asChips ? [] : names),
    cast: { title: t(label) + number, names: asChips ? names : [] },
  }
}

const HALF_WIDTH = 26

/** Two short facts share a row; a long one has its own. */
export function pairCrewCells(cells: readonly Fact[]): Fact[][] {
  const rows: Fact[][] = []
  let open: Fact[] | null = null
  for (const cell of cells) {
    if (cell.key === 'regional' || cell.value.length > HALF_WIDTH) {
      rows.push([cell])
      open = null
    } else if (open) {
      open.push(cell)
      open = null
    } else {
      open = [cell]
      rows.push(open)
    }
  }
  return rows
}

const SHORT_SYNOPSIS = 105

/** Whether a synopsis would take more than the lines that are shown of it at first. */
export const isLongSynopsis = (text: string): boolean => isLongText(text, SHORT_SYNOPSIS)
