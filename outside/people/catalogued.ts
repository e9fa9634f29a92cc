/*
 * Describes the works of the shelf by the catalogues that have them. `sourcesOf` finds these, and
 * `describe` takes number, origin and cover from the first. This is done once for the whole shelf
 * when the module loads; `works` and `catalogued` both draw on the result, so a work without a
 * catalogue is missing from the one and makes the other throw.
 */
import type { ItemType } from '@/types/item'
import type { MediaType } from '@/types/search'
import type { NotedWork } from '@/types/server'
import { shelf } from '../shelf.js'
import { doubanCover, doubanId, shelfOf } from '../sites/douban-shelves.js'
import { onGeek } from '../sites/geek.js'
import { artwork, podcastId } from '../sites/itunes.js'
import { onManbo } from '../sites/manbo.js'
import { onMaoer } from '../sites/maoer.js'
import { onTmdb, poster, tmdbId } from '../sites/tmdb.js'
import { onXimalaya } from '../sites/ximalaya.js'
import type { Kind, Work } from '../works/work.js'

/**
 * Every kind needs an entry here, or the record does not compile. Several kinds share a type, so
 * the kind cannot be told from it.
 */
const TYPES: Record<Kind, ItemType> = {
  book: 1,
  film: 2,
  series: 2,
  podcast: 3,
  album: 3,
  drama: 3,
  audiobook: 3,
  course: 3,
  stage: 4,
  concert: 4,
  game: 5,
  script: 5,
}

const TMDB_COVERS = 'https://image.tmdb.org/t/p/w780'

interface Source {
  id: string
  origin: string
  image: string
}

/** Catalogues that have some works to themselves. */
const ELSEWHERE = new Map([
  ['geek', { origin: 'geek', find: onGeek }],
  ['manbo', { origin: 'manbo', find: onManbo }],
  ['maoer', { origin: 'maoer', find: onMaoer }],
  ['ximalaya', { origin: 'ximalay', find: onXimalaya }],
])

/** The catalogues that have the work; people find it at the first. */
function sourcesOf(work: Work): Source[] {
  // A work that belongs to one of these catalogues has that single source; Douban and TMDB are not
  // looked at.
  const elsewhere = ELSEWHERE.get(work.only ?? '')
  if (elsewhere) {
    const { id, image } = elsewhere.find(work)
    return [{ id: String(id), origin: elsewhere.origin, image }]
  }
  if (work.kind === 'podcast') {
    return [{ id: String(podcastId(work)), origin: 'applepodcast', image: artwork(work, 600) }]
  }
  // The order matters: a film that both have goes by its Douban number and cover, and TMDB appears
  // only in `originList`. With neither the list is empty.
  return [
    ...(shelfOf(work) ? [{ id: doubanId(work), origin: 'douban', image: doubanCover(work) }] : []),
    ...(onTmdb(work)
      ? [{ id: String(tmdbId(work)), origin: 'tmdb', image: `${TMDB_COVERS}${poster(work)}` }]
      : []),
  ]
}

interface CataloguedWork extends Required<Omit<NotedWork, 'customImage' | 'mediaType'>> {
  /**
   * The number at `origin`, which is the first entry of `originList`.
   */
  did: string
  /** Films and series of one catalogue may share a number. */
  mediaType?: MediaType
  originList: { id: string; origin: string }[]
}

/**
 * Gives undefined for a work without sources. `mediaType` is set only when TMDB comes first, as
 * spreading `false` adds no field.
 */
function describe(work: Work): CataloguedWork | undefined {
  const sources = sourcesOf(work)
  const [source] = sources
  return (
    source && {
      did: source.id,
      origin: source.origin,
      image: source.image,
      type: TYPES[work.kind],
      title: work.title,
      subtitle: work.subtitle ?? work.original ?? '',
      author: [...work.by, ...(work.cast ?? []).slice(0, 2)],
      publisher: work.publisher ?? '',
      pubdate: work.date,
      desc: work.synopsis,
      ...(source.origin === 'tmdb' && { mediaType: work.kind === 'series' ? 'tv' : 'movie' }),
      originList: sources.map(({ id, origin }) => ({ id, origin })),
    }
  )
}

/**
 * Works without a catalogue are in here too, with undefined as their value, so test the value and
 * not whether the key exists.
 */
const descriptions = new Map(shelf.map((work) => [work.id, describe(work)]))

/** The works that people can find, by their numbers on the stand-in's shelf. */
export const works: ReadonlyMap<number, Work> = new Map(
  shelf.filter(({ id }) => descriptions.get(id)).map((work) => [work.id, work]),
)

/** A work as records, posts and rankings hold it. */
export function catalogued(id: number): CataloguedWork {
  const description = descriptions.get(id)
  if (!description) throw new Error(`no catalogue has the work ${id}`)
  return description
}
