import type { ChangedIds, Changes } from '@/db/changes'
import { readObject } from '@/db/columns'
import type { Database } from '@/db/database'
import { inList } from '@/db/json-rows'
import type { Row } from '@/db/schema'
import { batches } from '@/db/writer'
import type { UserItemExtra, UserItemTickets } from '@/types/record'
import { createPauses } from '@/utils/timing'
import type { ImportRows } from '../rows'
import type { ImportRun } from '../run'
import { extractYear, LETTERBOXD_ORIGIN, TMDB_ORIGIN, titleKey } from './keys'
import { type MatchedFilm, shortCodeOf } from './tmdb'

const COLUMNS = ['id', 'did', 'origin', 'title', 'subtitle', 'pubdate', 'extra', 'tickets'] as const
type FilmRow = Pick<Row<'user_items'>, (typeof COLUMNS)[number]>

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

function describeRow(row: FilmRow): KnownFilm {
  const { id, did, origin, title, subtitle, pubdate } = row
  const { letterboxd = {} } = row.extra.includes('"letterboxd"')
    ? readObject<UserItemExtra>(row.extra)
    : {}
  const isSeries =
    letterboxd.mediaType === 'tv' || readObject<UserItemTickets>(row.tickets).mediaType === 'tv'
  const tmdbId = origin === TMDB_ORIGIN ? did : letterboxd.tmdbId
  const tmdb = tmdbId ? `tmdb ${isSeries ? 'tv' : 'movie'} ${tmdbId}` : ''
  const { filmUri, slug = '' } = letterboxd
  const year = extractYear(pubdate)
  return {
    tmdb,
    code: shortCodeOf(filmUri),
    slug,
    signs: [
      `id ${id}`,
      origin === LETTERBOXD_ORIGIN ? `did ${did}` : '',
      filmUri ? `uri ${filmUri}` : '',
      slug ? `slug ${slug}` : '',
      tmdb,
    ].filter(Boolean),
    titles: [
      ...titlesWith(year, [title, subtitle]),
      ...(origin === LETTERBOXD_ORIGIN && !tmdb ? undescribed(title, year) : []),
    ],
  }
}

function describeFilm(id: string, { film, metadata }: MatchedFilm): KnownFilm {
  const tmdbId = metadata.tmdbId ?? film.tmdbId
  const tmdb = tmdbId ? `tmdb ${metadata.mediaType} ${tmdbId}` : ''
  const { filmUri, slug = '' } = film
  return {
    tmdb,
    code: shortCodeOf(filmUri),
    slug,
    signs: [
      `id ${id}`,
      `did ${metadata.did}`,
      filmUri ? `uri ${filmUri}` : '',
      slug ? `slug ${slug}` : '',
      tmdb,
    ].filter(Boolean),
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

/**
 * The films of the record by what they are known again by. The user goes on editing while an import runs,
 * so it follows the record's changes.
 */
export class KnownFilms {
  private readonly films = new Map<string, KnownFilm>()
  private readonly ids = new Map<string, Set<string>>()
  private changed: ChangedIds = 'all'
  readonly stop: () => void

  constructor(database: Database) {
    this.stop = database.onChange(['user_items'], (changes: Changes) => {
      const ids = changes.get('user_items') ?? []
      const both = ids === 'all' || this.changed === 'all'
      this.changed = both ? 'all' : new Set([...this.changed, ...ids])
    })
  }

  /** Before a write, so that the whole record need not be read within it. */
  async prepare(run: ImportRun): Promise<void> {
    if (this.changed !== 'all') return
    this.changed = new Set()
    const pause = createPauses()
    const ids = await run.write((rows) => this.allIds(rows))
    for (const part of batches(ids)) {
      await run.write((rows) => this.read(rows, part))
      await pause()
    }
  }

  /** Within a write: what has changed since. */
  async catchUp(rows: ImportRows): Promise<void> {
    const { changed } = this
    this.changed = new Set()
    const ids = changed === 'all' ? await this.allIds(rows) : [...changed]
    if (ids.length > 0) await this.read(rows, ids)
  }

  private async allIds(rows: ImportRows): Promise<string[]> {
    const all = await rows.columns('user_items', 'type = 2', [], ['id'])
    const ids = all.map(({ id }) => id)
    return [...new Set([...this.films.keys(), ...ids])]
  }

  private async read(rows: ImportRows, ids: readonly string[]): Promise<void> {
    const list = JSON.stringify(ids)
    const condition = `type = 2 AND id IN ${inList}`
    const found = await rows.columns('user_items', condition, [list], [...COLUMNS])
    for (const id of ids) this.forget(id)
    for (const row of found) this.add(row.id, describeRow(row))
  }

  private forget(id: string): void {
    const film = this.films.get(id)
    if (!film) return
    for (const key of [...film.signs, ...film.titles]) this.ids.get(key)?.delete(id)
    this.films.delete(id)
  }

  private add(id: string, film: KnownFilm): void {
    this.films.set(id, film)
    for (const key of [...film.signs, ...film.titles]) {
      const ids = this.ids.get(key)
      if (ids) ids.add(id)
      else this.ids.set(key, new Set([id]))
    }
  }

  /** The row of the film, which is known by it from then on; `id` is what it gets without one. */
  place(id: string, match: MatchedFilm): string {
    const film = describeFilm(id, match)
    const idsOf = (keys: readonly string[]) => keys.flatMap((key) => [...(this.ids.get(key) ?? [])])
    const [sure] = idsOf(film.signs)
    const alike = idsOf(film.titles).find((other) => {
      const known = this.films.get(other)
      return MARKS.every((mark) => !areDifferent(known?.[mark] ?? '', film[mark]))
    })
    const found = sure ?? alike ?? id
    const before = this.films.get(found)
    this.forget(found)
    this.add(found, {
      tmdb: before?.tmdb || film.tmdb,
      code: before?.code || film.code,
      slug: before?.slug || film.slug,
      signs: [...new Set([...(before?.signs ?? []), ...film.signs])],
      titles: before?.titles ?? film.titles,
    })
    return found
  }
}
