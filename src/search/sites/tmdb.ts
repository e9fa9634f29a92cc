/*
 * Searches films and series at TMDB and reads their details, seasons and episodes into the app's
 * types. Requests go through ask, which adds the language and gets null when there is no answer. A
 * detail takes up to three steps, one after the other: the work itself, then for a series the
 * episodes of its newest season, then the credits. The exported operations read their answers
 * inside attempt, so an answer of the wrong shape ends in a neutral value and not in an error for
 * the caller.
 */
import { COMMON } from '@/constants/common'
import { TMDB_IMAGE_BASE } from '@/constants/settings'
import type {
  CatalogueDetail,
  EpisodeRecord,
  MediaType,
  SearchHit,
  SeasonRecord,
  Work,
} from '@/types/search'
import { isOssImageUrl } from '@/utils/images'
import { expectEntries, expectFields, type Fields, listOf } from '@/utils/json'
import { compare } from '@/utils/lists'
import { textOf } from '@/utils/text'
import { movieSearchDate } from '@/works/film-dates'
import { attempt } from './site'
import { askTmdb } from './tmdb-api'

const ask = (path: string, ...query: string[]): Promise<Fields | null> =>
  askTmdb(path, [...query, 'language=zh'])

/**
 * The path brings its own leading slash: "/h.jpg" at w342 ends in "/t/p/w342/h.jpg". Without a
 * path the result is empty, not an address that leads nowhere.
 */
const imageAt = (path: unknown, size: 'w300' | 'w342' | 'w780'): string =>
  path ? `${TMDB_IMAGE_BASE}/t/p/${size}${textOf(path)}` : ''

/**
 * Gives null for people and any other kind, which the search then drops. Films and series keep
 * title, original title and date under different names, so these are picked by kind first and read
 * in one way after that.
 */
function readHit(entry: Fields): SearchHit | null {
  const { id, media_type: mediaType, original_language: language } = entry
  if (mediaType !== 'movie' && mediaType !== 'tv') return null
  const [title, original, date] =
    mediaType === 'tv'
      ? [entry.name, entry.original_name, entry.first_air_date]
      : [entry.title, entry.original_title, entry.release_date]
  return {
    id: Number(id),
    title: textOf(title),
    subtitle: language === 'zh' ? '' : textOf(original),
    image: imageAt(entry.poster_path, 'w342'),
    author: [],
    type: COMMON.MOVIE,
    ...movieSearchDate(date),
    origin: 'tmdb',
    description: textOf(entry.overview),
    mediaType,
  }
}

/** Films and series; there is one page of them. */
export async function searchTMDBItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('SearchTMDBItem', [], async () => {
    const query = `query=${encodeURIComponent(keyword)}`
    const answer = await ask('search/multi', `page=${page}`, query, 'include_adult=true')
    // An empty array adds nothing in flatMap, which is how the nulls of readHit disappear.
    return listOf(answer?.results).flatMap((entry) => readHit(expectFields(entry)) ?? [])
  })
}

/** Only what the app shows: crews and guests of a long season would fill the store with megabytes. */
function readEpisode(value: unknown): EpisodeRecord {
  const entry = expectFields(value)
  return {
    id: Number(entry.id),
    name: textOf(entry.name),
    episode_number: Number(entry.episode_number),
    season_number: Number(entry.season_number),
    runtime: typeof entry.runtime === 'number' ? entry.runtime : null,
    image: imageAt(entry.still_path, 'w300'),
  }
}

/** The episodes of one season; an empty object when they are not to be had. */
export function getTvSeason(
  tvId: string | number,
  seasonNumber: string | number = 1,
): Promise<EpisodeRecord[] | Record<string, never>> {
  return attempt('GetTvSeason', {}, async () => {
    // Both values are encoded so that a slash or a question mark in them cannot change the path.
    const season = encodeURIComponent(seasonNumber)
    const answer = await ask(`tv/${encodeURIComponent(tvId)}/season/${season}`)
    // Callers must tell the empty object from an array: a season with an empty list gives [], one
    // without a list gives {}.
    return Array.isArray(answer?.episodes) ? answer.episodes.map(readEpisode) : {}
  })
}

/**
 * Keeps all fields of the entry, unlike readEpisode, and overrides those that need a sure type. An
 * empty or missing date becomes null, which byAirDate puts last.
 */
function readSeason(value: unknown): SeasonRecord {
  const entry = expectFields(value)
  return {
    ...entry,
    id: Number(entry.id),
    name: textOf(entry.name),
    season_number: Number(entry.season_number),
    air_date: textOf(entry.air_date) || null,
  }
}

/** The newest first; a season without a date has not been aired and counts as the earliest. */
const byAirDate = (a: SeasonRecord, b: SeasonRecord): number =>
  compare(b.air_date ?? '', a.air_date ?? '')

/**
 * The seasons must be sorted before the first is taken, as its episodes are the ones fetched. With
 * dates 2019-01-04, 2021-03-02 and null, the season of 2021 comes first. Without seasons no
 * request is made and seasonInfo is left out, so the empty one from emptyDetail stays. A failure
 * in getTvSeason is caught there and costs only the episodes.
 */
async function readSeries(answer: Fields, id: string): Promise<CatalogueDetail> {
  const seasons = listOf(answer.seasons).map(readSeason).sort(byAirDate)
  return {
    premiereDate: textOf(answer.first_air_date),
    episodes: Number(answer.number_of_episodes ?? 0),
    duration: Number(listOf(answer.episode_run_time)[0] ?? 0),
    seasons,
    ...(seasons[0] && { seasonInfo: await getTvSeason(id, seasons[0].season_number) }),
  }
}

const namesOf = (entries: Fields[]): string[] => entries.map(({ name }) => textOf(name))

/**
 * Without credits this gives an empty object, so spreading it over a detail leaves the empty lists
 * in place. The jobs must match exactly: a "Screenplay" entry is not counted as a writer.
 */
async function readPeople(path: string): Promise<CatalogueDetail> {
  const answer = await ask(`${path}/credits`)
  if (!answer) return {}
  const crew = expectEntries(answer.crew)
  return {
    actor: namesOf(expectEntries(answer.cast)),
    director: namesOf(crew.filter(({ job }) => job === 'Director')),
    scriptwriter: namesOf(crew.filter(({ job }) => job === 'Writer')),
  }
}

/**
 * The base under a detail: what is known is spread over it, so the fields listed here are present
 * even when the answer lacks them.
 */
const emptyDetail = (kind: MediaType) =>
  ({
    poster_path: '',
    backdrop_path: '',
    desc: '',
    premiereDate: '',
    releaseDate: '',
    genre: [],
    director: [],
    scriptwriter: [],
    actor: [],
    episodes: 0,
    isTvSeries: kind === 'tv',
    duration: 0,
    seasons: [],
    seasonInfo: {},
  }) satisfies CatalogueDetail

/** The detail of one film or series; without an answer an empty one. */
export function getTMDBDetail(item: Work): Promise<CatalogueDetail | null> {
  return attempt('SearchTMDBItemDetail', null, async () => {
    const kind = item.mediaType || item.tickets?.mediaType || 'movie'
    const id = textOf(item.did)
    const path = `${kind}/${encodeURIComponent(id)}`
    const answer = await ask(path)
    // An answer with another id describes another work and is dropped. Both ids are compared as
    // text, since did may be the number 7 or the text "7". An answer without an id is accepted.
    if (!answer || (answer.id && textOf(answer.id) !== id)) return emptyDetail(kind)

    // A cover that the user has uploaded stays.
    const own = isOssImageUrl(item.image) && item.image
    const cover = own || imageAt(answer.poster_path, 'w780')
    const { release_date, runtime } = answer
    // The order of the spreads matters: the empty detail comes first, and the parts read from the
    // answers replace its fields.
    return {
      ...emptyDetail(kind),
      desc: textOf(answer.overview),
      genre: namesOf(expectEntries(answer.genres ?? [])),
      poster_path: cover,
      backdrop_path: cover,
      ...(kind === 'tv'
        ? await readSeries(answer, id)
        : { releaseDate: textOf(release_date), duration: Number(runtime ?? 0) }),
      ...(await readPeople(path)),
    }
  })
}
