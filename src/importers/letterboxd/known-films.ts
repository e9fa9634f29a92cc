import { readObject } from '@/db/columns'
import type { Database } from '@/db/database'
import type { Row } from '@/db/schema'
import type { UserItemExtra, UserItemTickets } from '@/types/record'
import { KnownRows } from '../known-rows'
import { extractYear, LETTERBOXD_ORIGIN, TMDB_ORIGIN, titleKey } from './keys'
import { type MatchedFilm, shortCodeOf } from './tmdb'

const COLUMNS = ['did', 'origin', 'title', 'subtitle', 'pubdate', 'extra', 'tickets'] as const
type FilmRow = Pick<Row<'user_items'>, 'id' | (typeof COLUMNS)[number]>

/** What tells one film of the record from another. */
interface KnownFilm {
  /** The film's type and id at TMDB. */
  tmdb: string
  /** The short link that Letterboxd has for the film. */
  code: string
  /** Its name in Letterboxd's addresses. */
  slug: string
  /** Each of them is a sure sign. */
  signs: string[]
  /** With the year. Other films may have the same. */
  titles: string[]
}

function titlesWith(year: string, titles: readonly string[]): string[] {
  if (!year) return []
  const keys = new Set(titles.map(titleKey).filter(Boolean))
  return [...keys].map((key) => `title ${year} ${key}`)
}

/** A film that TMDB did not tell of has Letterboxd's year, which may be another than TMDB's. */
const undescribed = (name: string, year: string): string[] =>
  titlesWith(year, [name]).map((title) => `undescribed ${title}`)

interface Marks {
  tmdbType: string | undefined
  tmdbId: string | undefined
  filmUri?: string
  slug?: string
}

/** What a film is known by for sure, besides its own id and that at its catalogue. */
function marksOf(ids: readonly string[], { tmdbType, tmdbId, filmUri, slug = '' }: Marks) {
  const tmdb = tmdbId ? `tmdb ${tmdbType} ${tmdbId}` : ''
  return {
    tmdb,
    code: shortCodeOf(filmUri),
    slug,
    signs: [...ids, filmUri ? `uri ${filmUri}` : '', slug ? `slug ${slug}` : '', tmdb].filter(
      Boolean,
    ),
  }
}

function describeRow(row: FilmRow): KnownFilm {
  const { id, did, origin, title, subtitle, pubdate } = row
  const { letterboxd = {} } = row.extra.includes('"letterboxd"')
    ? readObject<UserItemExtra>(row.extra)
    : {}
  const isSeries =
    letterboxd.mediaType === 'tv' || readObject<UserItemTickets>(row.tickets).mediaType === 'tv'
  const marks = marksOf([`id ${id}`, origin === LETTERBOXD_ORIGIN ? `did ${did}` : ''], {
    ...letterboxd,
    tmdbType: isSeries ? 'tv' : 'movie',
    tmdbId: origin === TMDB_ORIGIN ? did : letterboxd.tmdbId,
  })
  const year = extractYear(pubdate)
  return {
    ...marks,
    titles: [
      ...titlesWith(year, [title, subtitle]),
      ...(origin === LETTERBOXD_ORIGIN && !marks.tmdb ? undescribed(title, year) : []),
    ],
  }
}

function describeFilm(id: string, { film, metadata }: MatchedFilm): KnownFilm {
  return {
    ...marksOf([`id ${id}`, `did ${metadata.did}`], {
      ...film,
      tmdbType: metadata.mediaType,
      tmdbId: metadata.tmdbId ?? film.tmdbId,
    }),
    titles: [
      ...titlesWith(extractYear(metadata.pubdate || film.year), [
        metadata.title,
        metadata.subtitle,
        film.name,
      ]),
      ...undescribed(film.name, film.year),
    ],
  }
}

/** Two films that differ in one of them are not the same, whatever they are called. */
const MARKS = ['tmdb', 'code', 'slug'] as const

const areDifferent = (a: string, b: string): boolean => a !== '' && b !== '' && a !== b

/** The films of the record as Letterboxd's are looked for among them. */
export class KnownFilms extends KnownRows<(typeof COLUMNS)[number], KnownFilm> {
  constructor(database: Database) {
    super(database, COLUMNS, 'type = 2')
  }

  protected describe(row: FilmRow): KnownFilm {
    return describeRow(row)
  }

  protected keysOf({ signs, titles }: KnownFilm): string[] {
    return [...signs, ...titles]
  }

  /** The row of the film, which is known by it from then on; `id` is what it gets without one. */
  place(id: string, match: MatchedFilm): string {
    const film = describeFilm(id, match)
    const [sure] = this.idsOf(film.signs)
    const alike = this.idsOf(film.titles).find((other) => {
      const known = this.works.get(other)
      return MARKS.every((mark) => !areDifferent(known?.[mark] ?? '', film[mark]))
    })
    const found = sure ?? alike ?? id
    const before = this.works.get(found)
    this.learn(found, {
      tmdb: before?.tmdb || film.tmdb,
      code: before?.code || film.code,
      slug: before?.slug || film.slug,
      signs: [...new Set([...(before?.signs ?? []), ...film.signs])],
      titles: before?.titles ?? film.titles,
    })
    return found
  }
}
