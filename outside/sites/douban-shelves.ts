/*
 * Sorts works onto Douban's shelves and derives their numbers, cover addresses and page addresses
 * from that. `shelfOf` finds the shelf that holds a work, and its fields then decide the host,
 * path and cover folder. `doubanId` and `doubanWork` undo each other, so both must keep to the
 * same two number ranges or links would lead to no work.
 */
import {
  DOUBAN_BASE,
  DOUBAN_BOOK_BASE,
  DOUBAN_MOVIE_BASE,
  DOUBAN_MUSIC_BASE,
} from '@/constants/sites'
import { coverName } from '../cover.js'
import { idAt, ofKind, workAt } from '../shelf.js'
import type { Work } from '../works/work.js'

const START = 1_290_000
/** Every book has another edition, with a page of its own. */
const SECOND_EDITIONS = 1_390_000

export type Category = 'book' | 'movie' | 'music' | 'drama' | 'game'

interface Shelf {
  category: Category
  /**
   * The number by which a search request picks this shelf.
   */
  cat: string
  /** Before the number in the address of a work. */
  path: string
  /** Its own site, if it has one. */
  base?: string
  label: string
  /** Where its covers lie. */
  covers: string
  holds(work: Work): boolean
}

export const BOOKS: Shelf = {
  category: 'book',
  cat: '1001',
  path: 'subject',
  base: DOUBAN_BOOK_BASE,
  label: '[书籍]',
  covers: 'view/subject/m/public',
  holds: ofKind('book'),
}
export const FILMS: Shelf = {
  category: 'movie',
  cat: '1002',
  path: 'subject',
  base: DOUBAN_MOVIE_BASE,
  label: '[电影]',
  covers: 'view/photo/s_ratio_poster/public',
  // Works that are marked as being only on `tmdb` get no shelf, and so no page here.
  holds: (work) => ofKind('film', 'series')(work) && work.only !== 'tmdb',
}
export const SHELVES: Shelf[] = [
  BOOKS,
  FILMS,
  {
    category: 'music',
    cat: '1003',
    path: 'subject',
    base: DOUBAN_MUSIC_BASE,
    label: '[音乐]',
    covers: 'view/subject/m/public',
    holds: ofKind('album'),
  },
  {
    category: 'drama',
    cat: '3069',
    path: 'location/drama',
    label: '[舞台剧]',
    covers: 'view/drama_subject_poster/small/public',
    holds: ofKind('stage', 'concert'),
  },
  {
    category: 'game',
    cat: '3114',
    path: 'game',
    label: '[游戏]',
    covers: 'view/subject/small/public',
    holds: ofKind('game'),
  },
]

export const shelfOf = (work: Work): Shelf | undefined => SHELVES.find(({ holds }) => holds(work))

export const doubanId = (work: Work, isSecondEdition = false): string =>
  String(idAt(isSecondEdition ? SECOND_EDITIONS : START, work))

export const doubanWork = (id?: string): Work | undefined => {
  // Both editions lead to the same work: 1290012 and 1390012 are work 12. The ranges stay apart as
  // long as ids are below 100,000.
  const work = workAt(START, id) ?? workAt(SECOND_EDITIONS, id)
  return work && shelfOf(work) ? work : undefined
}

/**
 * Covers are spread over img1 to img3 by id, so work 7 is on img2 each time.
 */
export const doubanCover = (work: Work, folder = shelfOf(work)?.covers): string =>
  `https://img${1 + (work.id % 3)}.doubanio.com/${folder}/${coverName(work)}.jpg`

export const year = ({ date }: Work): string => date.slice(0, 4)

export function subjectAddress(work: Work, isSecondEdition?: boolean): string {
  // Drama and games have no `base` and live under the general address, each with its own path.
  const { base = DOUBAN_BASE, path = 'subject' } = shelfOf(work) ?? {}
  return `${base}/${path}/${doubanId(work, isSecondEdition)}/`
}
