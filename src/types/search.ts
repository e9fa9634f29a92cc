import type { ItemType } from '@/constants/common'

/** One work as a search or a recommendation found it. */
export interface SearchHit {
  id: string | number
  title: string
  subtitle?: string
  image: string
  customImage?: string
  author: string[]
  type: ItemType
  publisher?: string
  pubdate?: string
  translator?: string
  /** The catalogue's code. */
  origin: string
  description?: string
  /** How far the title is from the words searched for. */
  distance?: number
}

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
  seasons?: unknown[]
  seasonInfo?: unknown
}
