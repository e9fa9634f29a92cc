import type { ItemType, TypeKey } from './item'
import type { UserItemExtra } from './record'

/** One work as a search found it: in a catalogue, or (origin "local") in the user's own record. */
export interface SearchHit {
  /** The work's id at its catalogue; of an own record, the record's id. */
  id: string | number
  /** The work's id at its catalogue, as text. Searches set it on own records only, screens on all. */
  did?: string
  title: string
  subtitle?: string
  /** A full address, or the bare file name of a Douban cover. */
  image: string
  customImage?: string
  /** Absent only where a catalogue does not know anybody. */
  author?: string[]
  type: ItemType
  publisher?: string
  pubdate?: string
  translator?: string
  /** The catalogue's code. */
  origin: string
  description?: string
  mediaType?: MediaType
  /** "YYYY", "YYYY-MM" or "YYYY-MM-DD" of a film, or "". */
  sourceDate?: string
  fiction?: number
  /** How far the title is from the words searched for. */
  distance?: number
}

export type MediaType = 'movie' | 'tv'

/** What the rules read of a work, be it a search hit, a record or its plain form. */
export interface Work {
  id?: string | number
  did?: string | number
  title?: string
  subtitle?: string
  type?: ItemType
  /** The catalogue's code; the owner's uid or "local" for a work typed in by hand. */
  origin?: string
  owner?: string
  image?: string
  customImage?: string
  author?: string[]
  publisher?: string
  translator?: string
  pubdate?: string
  desc?: string
  mediaType?: MediaType
  sourceDate?: string
  tickets?: { mediaType?: MediaType }
  extra?: UserItemExtra
}

/** A work as other lists know it, to be shown before the user keeps it. */
export interface PreviewWork extends Work {
  /** A search hit's synopsis. */
  description?: string
  genre?: string[] | string
  pages?: number | string
}

/** The sources to ask for each type, by the names that users see. */
export type SearchOriginTable = { [K in TypeKey]?: string[] }

/** What a catalogue tells of a work; every member may be missing. */
export interface CatalogueDetail {
  desc?: string
  subtitle?: string
  pic?: string
  image?: string
  poster_path?: string
  backdrop_path?: string
  publisher?: string
  pubDate?: string
  isbn?: string
  premiereDate?: string
  releaseDate?: string
  genre?: string[]
  authors?: string[]
  translators?: string[]
  director?: string[]
  scriptwriter?: string[]
  actor?: string[]
  pages?: number | string
  episodes?: number | string
  duration?: number | string
  isTvSeries?: boolean
  /** Of a TMDB series: its seasons, the newest first. */
  seasons?: SeasonRecord[]
  /** The episodes of the newest season. */
  seasonInfo?: EpisodeRecord[] | Record<string, never>
  /** Ties a film's detail to its record; never stored. */
  movieDateKey?: string
}

/** What the app reads of a season; catalogues add more. */
export interface SeasonRecord {
  id: number
  name: string
  season_number: number
  air_date?: string | null
}

export interface EpisodeRecord {
  id: number
  name: string
  episode_number: number
  season_number: number
  /** Minutes. */
  runtime?: number | null
  /** The address of a still picture, or "". */
  image: string
}

export interface PodcastEpisode {
  title: string
  /** As the source gives it, or "". */
  pubDate: string
  /** Seconds; 0 when unknown. */
  duration: number
}
