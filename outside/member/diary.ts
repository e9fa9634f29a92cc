import { manyFilms } from '../works/many-films.js'
import type { Work } from '../works/work.js'
import { DAY, type Mark, marksUntil } from './history.js'
import { REVIEWS, SPOILERS, TAGS } from './reviews.js'

const CHINA = 8 * 60 * 60_000
/** What was seen before is there without a day. */
export const JOINED = '2019-01-05'

/** Under which films are known abroad, where neither title is in Latin letters. */
const NAMES: Record<number, string> = {
  211: 'Let the Bullets Fly',
  214: 'A Chinese Odyssey Part Two: Cinderella',
  223: 'Dying to Survive',
  306: 'The Long Season',
  316: 'Brush Up Life',
}

const isLatin = (name: string): boolean => !/[\u0370-\u1fff\u2e80-\uffef]/.test(name)

export function nameOf({ id, english, original, title }: Work): string {
  return NAMES[id] ?? english ?? (original && isLatin(original) ? original : title)
}

/** Letterboxd has films, and series that end with their first season. */
const isThere = (mark: Mark): boolean =>
  mark.work.kind === 'film' || (mark.work.seasons?.length === 1 && isLatin(nameOf(mark.work)))

export interface Viewing {
  work: Work
  /** Of the entry. */
  number: number
  /** When it was entered, the evening of the viewing. */
  time: number
  watched: string
  again: boolean
  /** In half stars; 0 without one. */
  rating: number
  tags: string[]
  review: string
  spoils: boolean
}

export const dayOf = (time: number): string => new Date(time + CHINA).toISOString().slice(0, 10)

function viewing({ work, time, again, stars }: Mark): Viewing {
  const review = REVIEWS[work.id]?.[again ? 1 : 0] ?? ''
  return {
    work,
    number: Math.floor(time / DAY) * 100_000 + work.id,
    time,
    watched: dayOf(time),
    again,
    rating: stars && stars - (work.id % 2) / 2,
    tags: again ? [] : (TAGS[work.id] ?? []),
    review,
    spoils: review !== '' && SPOILERS.includes(work.id),
  }
}

const viewings = (day: number): Viewing[] =>
  marksUntil(day)
    .filter((mark) => mark.status === 'done' && isThere(mark))
    .map(viewing)

/** The newest first. */
export const diary = (day: number): Viewing[] =>
  viewings(day).filter(({ watched }) => watched > JOINED)

/** What was seen before, each once. */
export const seenBefore = (day: number): Viewing[] =>
  viewings(day).filter(({ watched, again }) => watched <= JOINED && !again)

export function watchlist(day: number): Mark[] {
  const marks = marksUntil(day).filter(isThere)
  const seen = new Set(marks.filter(({ status }) => status === 'done').map(({ work }) => work))
  return marks.filter(({ work, status }) => status === 'mark' && !seen.has(work))
}

/** As if the member had seen so many more, some each week; every third is in the diary. */
export function seenOfMany(count: number): Viewing[] {
  const first = Date.parse(`${JOINED}T12:00:00Z`)
  return manyFilms()
    .slice(0, count)
    .map((work, i) => {
      const time = first + (1 + Math.floor(i / 2.2)) * DAY
      return {
        ...viewing({ work, time, again: false, stars: i % 6, status: 'done', comment: '' }),
        tags: i % 9 ? [] : ['marathon'],
        review: i % 15 ? '' : `Seen late at night.\n${work.synopsis}`,
      }
    })
}
