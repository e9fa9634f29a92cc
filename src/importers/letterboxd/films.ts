import type { MediaType } from './keys'

export interface LetterboxdFilmReview {
  /** Of the feed's entry or of the archive's. */
  key: string
  /** A day; empty when it is not known. */
  date: string
  watchedDate?: string
  rating?: number
  tags: string[]
  text: string
  html?: string
  uri?: string
}

/** A film with all that one source tells of it. */
export interface LetterboxdFilm {
  key: string
  name: string
  year: string
  filmUri?: string
  slug?: string
  tmdbId?: string
  mediaType?: MediaType
  /** Another film has the same title and year. */
  hasNamesake?: boolean
  status: 'done' | 'todo'
  /** In half stars. */
  rating?: number
  /** The newest first. */
  watchedDates: string[]
  /** No viewing is told of: the only day is that on which the member has ticked the film as seen. */
  isTicked?: boolean
  watchKeys: string[]
  tags: string[]
  reviews: LetterboxdFilmReview[]
  fallbackImage?: string
}

/** Adds what is not there yet. */
export function addNew<T>(list: T[], more: readonly T[]): void {
  for (const one of more) if (!list.includes(one)) list.push(one)
}
