import { books } from './works/books.js'
import { films } from './works/films.js'
import { games } from './works/games.js'
import { series } from './works/series.js'
import { shows } from './works/shows.js'
import { sounds } from './works/sounds.js'
import type { Kind, Work } from './works/work.js'

export const shelf: readonly Work[] = [...books, ...films, ...series, ...sounds, ...shows, ...games]

/** Without spaces and marks, in lower case: people rarely type them as they are printed. */
const plain = (text: string): string =>
  text
    .normalize('NFKC')
    .toLowerCase()
    .replace(/[\s\p{P}\p{S}]/gu, '')

const titlesOf = ({ title, original, english, subtitle }: Work): string[] =>
  [title, original, english, subtitle].flatMap((name) => (name ? [plain(name)] : []))

const peopleOf = ({ by, writers = [], cast = [], translators = [] }: Work): string[] =>
  [...by, ...writers, ...cast, ...translators].map(plain)

/** The better a work fits, the higher; 0 when it does not. */
function likeness(work: Work, word: string): number {
  const titles = titlesOf(work)
  if (titles.includes(word)) return 4
  if (titles.some((title) => title.startsWith(word))) return 3
  if (titles.some((title) => title.includes(word))) return 2
  return peopleOf(work).some((name) => name.includes(word)) ? 1 : 0
}

/** The works that fit the whole text, or else each of its words; the likest first. */
export function find(keyword: string, fits: (work: Work) => boolean): Work[] {
  const whole = plain(keyword)
  const words = keyword.split(/\s+/).map(plain).filter(Boolean)
  if (!whole) return []
  return shelf
    .filter(fits)
    .map((work) => ({
      work,
      rank: likeness(work, whole) || Math.min(...words.map((word) => likeness(work, word))),
    }))
    .filter(({ rank }) => rank > 0)
    .sort((a, b) => b.rank - a.rank)
    .map(({ work }) => work)
}

export const ofKind =
  (...kinds: Kind[]) =>
  ({ kind }: Work): boolean =>
    kinds.includes(kind)

/** Sites number their works, each in its own range. */
export const idAt = (start: number, { id }: Work): number => start + id

export const workAt = (start: number, id: string | number | null | undefined): Work | undefined =>
  shelf.find((work) => idAt(start, work) === Number(id))

/** A valid ISBN for every book, so that any of them can be scanned. */
export function isbnOf({ id, isbn }: Work): string {
  if (isbn) return isbn
  const digits = `978700000${id}`
  const sum = [...digits].reduce((sum, digit, i) => sum + Number(digit) * (i % 2 ? 3 : 1), 0)
  return digits + ((10 - (sum % 10)) % 10)
}

export const episodesOf = ({ seasons = [], episodes = 0 }: Work): number =>
  seasons.reduce((sum, season) => sum + season.episodes, episodes)
