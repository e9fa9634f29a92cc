export type Kind =
  | 'book'
  | 'film'
  | 'series'
  | 'podcast'
  | 'album'
  | 'drama'
  | 'audiobook'
  | 'course'
  | 'stage'
  | 'concert'
  | 'game'
  | 'script'

export interface Season {
  /** "YYYY-MM-DD" of its first episode. */
  date: string
  episodes: number
  /** The days between those on which episodes come out, and how many come then. */
  everyDays?: number
  perDay?: number
}

/** One work as every site tells of it, each in its own words. */
export interface Work {
  /** Stays with the work: all its ids at the sites are made from it. */
  id: number
  kind: Kind
  /** As Chinese sites call it. */
  title: string
  /** In its own language, where that is another. */
  original?: string
  /** Under which it is known abroad, where that is another name still. */
  english?: string
  subtitle?: string
  language: 'zh' | 'ja' | 'ko' | 'en' | 'fr' | 'es' | 'it' | 'ru' | 'de'
  /** "YYYY", "YYYY-MM" or "YYYY-MM-DD". */
  date: string
  genre: string[]
  /** Who made it: authors, directors, hosts, musicians, studios. */
  by: string[]
  writers?: string[]
  cast?: string[]
  translators?: string[]
  /** Publisher, label, company or station. */
  publisher?: string
  synopsis: string
  pages?: number
  isbn?: string
  minutes?: number
  /** Some of an album's. */
  songs?: string[]
  /** Of a series. */
  seasons?: Season[]
  /** Of a podcast, an audio drama, a course. */
  episodes?: number
  /** The one site that has the work to itself, such as a web novel or a short series. */
  only?: string
}

/** Works of one kind, without the kind in every entry. */
export const worksOf = (kind: Kind, works: Omit<Work, 'kind'>[]): Work[] =>
  works.map((work) => ({ kind, ...work }))
