/*
 * Asks TMDB for series by title, for one series by id and for the episodes of a season, and
 * reduces each answer to the few fields declared here. Every request goes through ask, which adds
 * the language and hands the answer to a small reader that picks and converts the fields. Null
 * means that there was no usable answer, while an empty result list stays an empty list.
 */
import { expectFields, type Fields, listOf } from '@/utils/json'
import { textOf } from '@/utils/text'
import { attempt } from '../sites/site'
import { askTmdb } from '../sites/tmdb-api'

export interface TmdbHit {
  id: number
  name: string
  original_name: string
  first_air_date: string
}

export interface TmdbSeason {
  season_number: number
  episode_count: number
}

export interface TmdbShow {
  name: string
  first_air_date: string
  seasons: TmdbSeason[]
  status: string
  /** Whether another episode is announced. */
  hasNext: boolean
}

/** Null on any failure, of which having no key is one. */
const ask = <T>(
  path: string,
  query: readonly string[],
  read: (answer: Fields) => T,
): Promise<T | null> =>
  attempt('TMDB', null, async () => {
    const answer = await askTmdb(path, [...query, 'language=zh-CN'])
    // The reader runs inside attempt too, so a field that it refuses by throwing ends like a
    // failed request.
    return answer && read(answer)
  })

/** The series with such a title, from one year when it is given. */
export function searchTmdbTv(title: string, year: string): Promise<TmdbHit[] | null> {
  // Without a year this is the empty string, which still takes its place in the query list; '2021'
  // gives first_air_date_year=2021.
  const from = year && `first_air_date_year=${encodeURIComponent(year)}`
  return ask('search/tv', [`query=${encodeURIComponent(title)}`, from], ({ results }) => {
    // An answer without a list gives null, not [], so it can't pass for a search without hits.
    if (!Array.isArray(results)) return null
    return results.map(expectFields).map(({ id, name, original_name, first_air_date }) => ({
      id: Number(id),
      name: textOf(name),
      original_name: textOf(original_name),
      first_air_date: textOf(first_air_date),
    }))
  })
}

export const fetchTmdbTv = (id: string | number): Promise<TmdbShow | null> =>
  ask(`tv/${encodeURIComponent(id)}`, [], (show) => ({
    name: textOf(show.name),
    first_air_date: textOf(show.first_air_date),
    seasons: listOf(show.seasons)
      .map(expectFields)
      .map(({ season_number, episode_count }) => ({
        season_number: Number(season_number),
        episode_count: Number(episode_count),
      })),
    status: textOf(show.status),
    hasNext: Boolean(show.next_episode_to_air),
  }))

/** The air date of every episode of a season; empty for one without. */
export const fetchTmdbSeason = (id: string | number, season: number): Promise<string[] | null> =>
  ask(`tv/${encodeURIComponent(id)}/season/${season}`, [], ({ episodes }) =>
    Array.isArray(episodes) ? episodes.map((entry) => textOf(expectFields(entry).air_date)) : null,
  )
