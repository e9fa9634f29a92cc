/*
 * Answers a film and series database in JSON: searches, details, credits and seasons. Each request
 * passes the key check, then either the search branch or the branch for a single work. Ids are
 * derived, not stored: tmdbId adds a start that depends on the media type, and season and episode
 * ids build on it. Search and detail share common and names, so a work looks the same in both.
 * Works come from the shelf and from manyFilms, the latter found by whole title or by number.
 */
import { TMDB_BASE_URL } from '@/constants/sites'
import { airDate, aired } from '../airing.js'
import { coverName } from '../cover.js'
import { episodesOf, find, idAt, ofKind, workAt } from '../shelf.js'
import { json, pageOf, type Site } from '../site.js'
import { manyFilms, oneOfMany } from '../works/many-films.js'
import type { Season, Work } from '../works/work.js'

/** Films and series are numbered apart: many a number stands for one of each. */
const STARTS = { movie: 27_100, tv: 27_000 }
const PAGE = 20

const isFilm = ofKind('film')
const isSeries = ofKind('series')
/**
 * A work bound to another site is left out, here and in the search and detail branches that use
 * this test.
 */
export const onTmdb = (work: Work): boolean =>
  (!work.only || work.only === 'tmdb') && (isFilm(work) || isSeries(work))

const mediaType = (work: Work) => (isSeries(work) ? 'tv' : 'movie')

const byName = new Map<string, Work>()

/** Of the many films only the one whose whole title is asked for, so that they stand in nobody's way. */
function oneNamed(keyword: string): Work[] {
  // The map is filled at the first search and kept. Of two films with the same title, ignoring
  // case, the later one stays.
  if (byName.size === 0) {
    for (const film of manyFilms()) byName.set(film.title.toLowerCase(), film)
  }
  const film = byName.get(keyword.trim().toLowerCase())
  return film && onTmdb(film) ? [film] : []
}

/**
 * The start depends on the media type, so an id means nothing without knowing whether it is a
 * movie or a tv one.
 */
export const tmdbId = (work: Work): number => idAt(STARTS[mediaType(work)], work)

/** Names are numbered by what they are. */
const numberOf = (name: string): number =>
  [...name].reduce((sum, sign) => (sum * 31 + (sign.codePointAt(0) ?? 0)) % 1_000_003, 7)

export const poster = (work: Work): string => `/${coverName(work)}.jpg`

/**
 * The figures follow from the work's id and so stay the same between requests: id 464 gives
 * popularity 24, an average of 8.4 and 4248 votes.
 */
const common = (work: Work) => ({
  id: tmdbId(work),
  adult: false,
  overview: work.synopsis,
  original_language: work.language,
  poster_path: poster(work),
  backdrop_path: `/${coverName(work, 0)}.jpg`,
  popularity: 10 + (work.id % 90),
  vote_average: 7 + (work.id % 25) / 10,
  vote_count: 1000 + work.id * 7,
})

/**
 * Films and series carry the same facts under different keys; without an original title the title
 * fills both.
 */
const names = (work: Work) =>
  isSeries(work)
    ? {
        name: work.title,
        original_name: work.original ?? work.title,
        first_air_date: work.date,
      }
    : {
        title: work.title,
        original_title: work.original ?? work.title,
        release_date: work.date,
        video: false,
      }

/** People whose own name was searched for stand among the works. */
function people(keyword: string, works: Work[]) {
  const all = works.flatMap(({ by, cast = [] }) => [...by, ...cast])
  // The set keeps a name that occurs in several works from giving several people, so at most one
  // record comes out.
  return [...new Set(all)]
    .filter((name) => name === keyword.trim())
    .map((name) => ({
      id: numberOf(name),
      media_type: 'person',
      name,
      original_name: name,
      profile_path: null,
      known_for_department: 'Acting',
      known_for: works.map((work) => ({ ...common(work), media_type: mediaType(work) })),
    }))
}

/**
 * Two digits are left for the season, and episodeRecord adds two more: show 27005, season 2,
 * episode 3 gives 2700502 and then 270050203. Ids stay distinct as long as both numbers are below
 * 100.
 */
const seasonId = (work: Work, number: number): number => tmdbId(work) * 100 + number

const seasonRecord = (work: Work, { date, episodes }: Season, number: number) => ({
  air_date: date,
  episode_count: episodes,
  id: seasonId(work, number),
  name: `第 ${number} 季`,
  overview: '',
  poster_path: poster(work),
  season_number: number,
  vote_average: 8,
})

const episodeRecord = (work: Work, dates: Season, season: number, number: number) => ({
  air_date: airDate(dates, number),
  episode_number: number,
  episode_type: 'standard',
  id: seasonId(work, season) * 100 + number,
  name: `第 ${number} 集`,
  overview: '',
  production_code: '',
  runtime: work.minutes ?? null,
  season_number: season,
  show_id: tmdbId(work),
  still_path: `/${coverName(work, number)}.jpg`,
  vote_average: 8,
  vote_count: 100,
})

function detail(work: Work) {
  const { count, complete } = aired(work)
  const shared = {
    ...common(work),
    ...names(work),
    genres: work.genre.map((name) => ({ id: numberOf(name) % 20_000, name })),
    homepage: '',
    status: isFilm(work) ? 'Released' : complete ? 'Ended' : 'Returning Series',
    tagline: '',
  }
  // Films leave here, so what follows deals with series alone.
  if (isFilm(work)) return { ...shared, imdb_id: null, runtime: work.minutes ?? null }
  const { seasons = [], minutes } = work
  const latest = seasons.at(-1)
  // The next episode is numbered count + 1 within the last season. It is null once the series is
  // complete or when it has no seasons.
  return {
    ...shared,
    created_by: [],
    episode_run_time: minutes ? [minutes] : [],
    in_production: !complete,
    next_episode_to_air:
      complete || !latest ? null : episodeRecord(work, latest, seasons.length, count + 1),
    last_air_date: latest?.date ?? null,
    number_of_episodes: episodesOf(work),
    number_of_seasons: seasons.length,
    seasons: seasons.map((season, i) => seasonRecord(work, season, i + 1)),
  }
}

const person = (name: string) => ({
  adult: false,
  id: numberOf(name),
  name,
  original_name: name,
  profile_path: null,
  credit_id: String(numberOf(name)),
})

/**
 * Names in by are listed as directors and writers as a second group, so a person in both stands
 * twice in the crew, with the same id.
 */
const credits = (work: Work) => ({
  id: tmdbId(work),
  cast: (work.cast ?? []).map((name, order) => ({ ...person(name), character: '', order })),
  crew: [
    ...work.by.map((name) => ({ ...person(name), department: 'Directing', job: 'Director' })),
    ...(work.writers ?? []).map((name) => ({
      ...person(name),
      department: 'Writing',
      job: 'Writer',
    })),
  ],
})

/**
 * One answer shared by the unknown work and the unknown season.
 */
const MISSING = json(
  {
    success: false,
    status_code: 34,
    status_message: 'The resource you requested could not be found.',
  },
  404,
)

export const tmdb: Site = {
  name: 'tmdb',
  bases: [TMDB_BASE_URL],
  answer({ path, query }) {
    // A missing key is read as empty text and fails the pattern like any malformed one. This runs
    // before the path is looked at.
    if (!/^[0-9a-f]{32}$/.test(query.get('api_key') ?? '')) {
      const status_message = 'Invalid API key: You must be granted a valid key.'
      return json({ status_code: 7, status_message, success: false }, 401)
    }
    const [, kind] = /^\/3\/search\/(multi|movie|tv)$/.exec(path) ?? []
    if (kind) {
      const keyword = query.get('query') ?? ''
      // The year has another parameter name for series than for films.
      const year = query.get(kind === 'tv' ? 'first_air_date_year' : 'year')
      // A multi search takes both media types and ignores the year. Otherwise the date has to
      // begin with the year, so 2019 fits 2019-05-01.
      const works = [...find(keyword, onTmdb), ...oneNamed(keyword)].filter(
        (work) =>
          ['multi', mediaType(work)].includes(kind) &&
          (kind === 'multi' || !year || work.date.startsWith(year)),
      )
      // People come first and count towards pages and totals: 41 results make 3 pages.
      const results = [
        ...(kind === 'multi' ? people(keyword, works) : []),
        ...works.map((work) => ({
          ...common(work),
          ...names(work),
          ...(kind === 'multi' && { media_type: mediaType(work) }),
          genre_ids: work.genre.map((name) => numberOf(name) % 20_000),
        })),
      ]
      const page = Number(query.get('page') || 1)
      return json({
        page,
        results: pageOf(results, page, PAGE),
        total_pages: Math.ceil(results.length / PAGE),
        total_results: results.length,
      })
    }

    const [, type, id, rest = ''] = /^\/3\/(movie|tv)\/(\d+)(\/.*)?$/.exec(path) ?? []
    // A path that doesn't match has no type and takes the movie start, but the type check below
    // then turns it into a 404.
    const start = STARTS[type === 'tv' ? 'tv' : 'movie']
    // The shelf is asked first. For the many films the start is taken off by hand: movie 27150 is
    // number 50 among them.
    const work = workAt(start, id) ?? oneOfMany(Number(id) - start)
    if (!work || !onTmdb(work) || mediaType(work) !== type) return MISSING
    if (!rest) {
      const more = query.get('append_to_response')?.split(',') ?? []
      // Credits are the one addition that is honoured; other names in the list are passed over.
      return json({ ...detail(work), ...(more.includes('credits') && { credits: credits(work) }) })
    }
    if (rest === '/credits') return json(credits(work))
    // Any other ending gives NaN, and season 0 gives index -1; neither finds a season, so both end
    // in the 404 below.
    const number = Number(/^\/season\/(\d+)$/.exec(rest)?.[1])
    const season = work.seasons?.[number - 1]
    if (!season) return MISSING
    // All episodes of the season are listed, including those whose air date is still to come.
    return json({
      ...seasonRecord(work, season, number),
      episodes: Array.from({ length: season.episodes }, (_, i) =>
        episodeRecord(work, season, number, i + 1),
      ),
    })
  },
}
