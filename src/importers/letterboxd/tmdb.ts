import { TMDB_IMAGE_BASE } from '@/constants/settings'
import {
  LETTERBOXD_BASE,
  LETTERBOXD_SHORT_BASE,
  LETTERBOXD_USER_AGENT,
  TMDB_API_KEY,
  TMDB_BASE_URL,
} from '@/constants/sites'
import { httpRequest } from '@/platform/http'
import { logFailure } from '@/services/exchange'
import { entriesOf, expectFields, type Fields, fieldsOf, listOf } from '@/utils/json'
import { textOf } from '@/utils/text'
import { ImportGivenUp, type ImportRun } from '../run'
import type { LetterboxdFilm } from './films'
import {
  extractFilmSlugFromUrl,
  extractYear,
  letterboxdFallbackDid,
  letterboxdTmdbDid,
  type MediaType,
  titleKey,
} from './keys'
import type { TmdbMatches } from './tmdb-matches'

const PATIENCE_MS = 15000
const RETRIES = 3
const PAUSE_MS = 1000
/** Whoever is told to come back later than that has failed. */
const LONGEST_PAUSE_MS = 60_000
const MOST_ACTORS = 10

const PAGE_HEADERS = {
  'User-Agent': LETTERBOXD_USER_AGENT,
  Accept: 'text/html,application/xhtml+xml,*/*;q=0.8',
}

/** Films keep their actors as authors, directors as publisher and writers as translator. */
interface LetterboxdFilmMetadata {
  did: string
  tmdbId?: string
  mediaType: MediaType
  title: string
  subtitle: string
  image: string
  author: string[]
  publisher: string
  translator: string
  pubdate: string
  desc: string
  extra: { genre?: string[]; duration?: number; episodes?: number }
  /** Whether TMDB knows the film. */
  matched: boolean
}

export interface MatchedFilm {
  film: LetterboxdFilm
  metadata: LetterboxdFilmMetadata
  /** TMDB could not be reached: not even an answer of refusal came. */
  unanswered?: boolean
  /** TMDB could not tell just now; it may know the film. */
  isOpen?: boolean
}

class TmdbHttpError extends Error {
  override name = 'TmdbHttpError'

  constructor(
    message: string,
    readonly status: number,
    readonly retryAfterMs?: number,
  ) {
    super(message)
  }
}

function parseRetryAfterMs(header: string | null): number | undefined {
  const text = header?.trim()
  if (!text) return undefined
  const seconds = Number(text)
  if (seconds > 0 && Number.isFinite(seconds)) return seconds * 1000
  const time = Date.parse(text)
  return Number.isNaN(time) ? undefined : Math.max(0, time - Date.now())
}

/** How the matcher asks and waits: as its run does. */
type Way = Pick<ImportRun, 'ask' | 'wait'> & { matches: TmdbMatches }

async function requestJson(path: string, query: string): Promise<Fields> {
  const answer = await httpRequest(`${TMDB_BASE_URL}/3${path}?${query}`, {
    headers: { Accept: 'application/json' },
    timeout: PATIENCE_MS,
  })
  const { status } = answer
  const text = await answer.text()
  if (status === 429) {
    const hint = parseRetryAfterMs(answer.headers.get('retry-after'))
    throw new TmdbHttpError(`TMDB 429 for ${path}`, status, hint)
  }
  if (status < 200 || status > 299) {
    throw new TmdbHttpError(`TMDB HTTP ${status} for ${path}`, status)
  }
  return expectFields(JSON.parse(text))
}

/** The pause before the next attempt; nothing when there is to be none. */
function pauseAfter(error: unknown, retry: number): number | undefined {
  if (retry === RETRIES || error instanceof ImportGivenUp) return undefined
  const usual = PAUSE_MS * 2 ** retry
  if (!(error instanceof TmdbHttpError)) return usual
  const { status, retryAfterMs = usual } = error
  if (status !== 429 && status < 500) return undefined
  return retryAfterMs <= LONGEST_PAUSE_MS ? retryAfterMs : undefined
}

async function fetchTmdbJson(
  way: Way,
  path: string,
  params: Record<string, string>,
): Promise<Fields> {
  const query = Object.entries({ ...params, language: 'zh-CN', api_key: TMDB_API_KEY })
    .filter(([, value]) => value)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
    .join('&')
  for (let retry = 0; ; retry += 1) {
    try {
      return await way.ask(() => requestJson(path, query))
    } catch (error) {
      const pause = pauseAfter(error, retry)
      if (pause === undefined) throw error
      await way.wait(pause)
    }
  }
}

const dedupeStrings = (list: readonly unknown[]): string[] => [
  ...new Set(list.map((one) => textOf(one).trim()).filter(Boolean)),
]

const namesOf = (people: readonly Fields[]): string[] =>
  dedupeStrings(people.map(({ name }) => name))

const above0 = (value: unknown): number | undefined =>
  typeof value === 'number' && value > 0 ? value : undefined

const WRITERS = ['Writer', 'Screenplay', 'Story']

const titlesOf = (entry: Fields): string[] =>
  [entry.title ?? entry.name, entry.original_title ?? entry.original_name].map((title) =>
    textOf(title).trim(),
  )

const dateOf = (entry: Fields): string => textOf(entry.release_date ?? entry.first_air_date)

/** Feeds come from outside; no other address is one of a picture. */
const posterOf = ({ fallbackImage = '' }: LetterboxdFilm): string =>
  /^https?:\/\//i.test(fallbackImage) ? fallbackImage : ''

async function fetchTmdbDetailById(
  way: Way,
  tmdbId: string,
  mediaType: MediaType,
  film: LetterboxdFilm,
): Promise<LetterboxdFilmMetadata> {
  const path = `/${mediaType}/${encodeURIComponent(tmdbId)}`
  const detail = await fetchTmdbJson(way, path, { append_to_response: 'credits' })
  const id = textOf(detail.id) || tmdbId
  const [translated = '', original = ''] = titlesOf(detail)
  const title = translated || original || film.name.trim()
  const { cast, crew } = fieldsOf(detail.credits)
  const staff = entriesOf(crew)
  const directors = staff.filter(({ job }) => job === 'Director')
  const writers = staff.filter(
    ({ job, department }) => WRITERS.includes(textOf(job)) || department === 'Writing',
  )
  const creators = mediaType === 'tv' ? entriesOf(detail.created_by) : []
  const genre = namesOf(entriesOf(detail.genres))
  const duration = above0(mediaType === 'tv' ? listOf(detail.episode_run_time)[0] : detail.runtime)
  const episodes = mediaType === 'tv' ? above0(detail.number_of_episodes) : undefined
  const poster = textOf(detail.poster_path)
  return {
    did: letterboxdTmdbDid(id, mediaType),
    tmdbId: id,
    mediaType,
    title,
    subtitle: original === title ? '' : original,
    image: poster ? `${TMDB_IMAGE_BASE}/t/p/w780${poster}` : posterOf(film),
    author: namesOf(entriesOf(cast).slice(0, MOST_ACTORS)),
    publisher: namesOf([...directors, ...creators]).join(' / '),
    translator: namesOf(writers).join(' / '),
    pubdate: dateOf(detail) || film.year,
    desc: textOf(detail.overview).trim(),
    extra: {
      ...(genre.length > 0 && { genre }),
      ...(duration && { duration }),
      ...(episodes && { episodes }),
    },
    matched: true,
  }
}

/** The part of a short link that names the film. */
export const shortCodeOf = (filmUri = ''): string =>
  filmUri.startsWith(`${LETTERBOXD_SHORT_BASE}/`)
    ? (/^[a-z0-9]+/i.exec(filmUri.slice(LETTERBOXD_SHORT_BASE.length + 1))?.[0] ?? '')
    : ''

const MOST_DID = 100

/** So that every film gets its place in the record. */
function buildFallbackLetterboxdMetadata(film: LetterboxdFilm): LetterboxdFilmMetadata {
  const did = film.slug || shortCodeOf(film.filmUri) || letterboxdFallbackDid(film.key)
  return {
    did: did.slice(0, MOST_DID),
    mediaType: film.mediaType ?? 'movie',
    title: film.name.trim(),
    subtitle: '',
    image: posterOf(film),
    author: [],
    publisher: '',
    translator: '',
    pubdate: extractYear(film.year),
    desc: '',
    extra: {},
    matched: false,
  }
}

/** The one of the same title that is nearest in time, and of several the best known. */
export function pickCandidate(
  results: readonly Fields[],
  name: string,
  year: string,
  tolerance: number,
): Fields | undefined {
  const wanted = titleKey(name)
  const apart = (entry: Fields): number =>
    year ? Math.abs(Number(extractYear(dateOf(entry)) || Number.NaN) - Number(year)) : 0
  const [best] = results
    .filter((entry) => wanted && titlesOf(entry).some((title) => titleKey(title) === wanted))
    .filter((entry) => apart(entry) <= tolerance)
    .sort((a, b) => apart(a) - apart(b) || Number(b.popularity || 0) - Number(a.popularity || 0))
  return best
}

interface TmdbId {
  mediaType: MediaType
  tmdbId: string
  slug?: string
}

const TMDB_LINK = /themoviedb\.org\/(movie|tv)\/(\d+)/i

/** What the film's own page links to. Archives come from anywhere; only Letterboxd is asked. */
async function resolveTmdbIdFromFilmUri(way: Way, uri = ''): Promise<TmdbId | undefined> {
  const isTheirs = [LETTERBOXD_BASE, LETTERBOXD_SHORT_BASE].some((base) =>
    uri.startsWith(`${base}/`),
  )
  if (!isTheirs) return undefined
  try {
    const [address, page] = await way.ask(async () => {
      const answer = await httpRequest(uri, { headers: PAGE_HEADERS, timeout: PATIENCE_MS })
      const text = await answer.text()
      return [answer.address, answer.status >= 200 && answer.status < 300 ? text : '']
    })
    const [, type = '', tmdbId = ''] = TMDB_LINK.exec(page) ?? []
    if (!tmdbId) return undefined
    const mediaType = type.toLowerCase() === 'tv' ? 'tv' : 'movie'
    return { mediaType, tmdbId, slug: extractFilmSlugFromUrl(address || uri) }
  } catch (error) {
    if (error instanceof ImportGivenUp) throw error
    return undefined
  }
}

async function search(way: Way, film: LetterboxdFilm): Promise<TmdbId | undefined> {
  const { name, year, filmUri } = film
  // By its title one of two would be taken for the other.
  const named = film.hasNamesake ? await resolveTmdbIdFromFilmUri(way, filmUri) : undefined
  if (named) return named
  const steps: [MediaType, string, number][] = [
    ['movie', year, 0],
    ['movie', '', 1],
    ['tv', '', 1],
  ]
  for (const [mediaType, onlyYear, tolerance] of steps) {
    if (tolerance === 0 && !onlyYear) continue
    const params = { query: name, year: onlyYear }
    const { results } = await fetchTmdbJson(way, `/search/${mediaType}`, params)
    const found = pickCandidate(entriesOf(results), name, year, tolerance)
    if (found) return { mediaType, tmdbId: textOf(found.id) }
  }
  return film.hasNamesake ? undefined : resolveTmdbIdFromFilmUri(way, filmUri)
}

/** Never fails but when the run is over: a film that TMDB does not know keeps what Letterboxd says. */
export async function matchLetterboxdFilmToTmdb(
  way: Way,
  film: LetterboxdFilm,
): Promise<MatchedFilm> {
  const unmatched = { film, metadata: buildFallbackLetterboxdMetadata(film) }
  if (!TMDB_API_KEY) return unmatched
  const cacheKey = film.filmUri || film.key
  const { tmdbId, mediaType = 'movie' } = film
  try {
    const known = tmdbId ? undefined : way.matches.get(cacheKey)
    const found = tmdbId ? { tmdbId, mediaType } : (known ?? (await search(way, film)))
    if (!found) return unmatched
    const slug = film.slug || found.slug
    const metadata = await fetchTmdbDetailById(way, found.tmdbId, found.mediaType, film)
    if (!known) {
      way.matches.set(cacheKey, {
        tmdbId: metadata.tmdbId ?? found.tmdbId,
        mediaType: found.mediaType,
        ...(slug && { slug }),
        fetchedAt: Date.now(),
      })
    }
    return { film: { ...film, slug }, metadata }
  } catch (error) {
    if (error instanceof ImportGivenUp) throw error
    logFailure('LetterboxdTmdbMatch WARN', error, film.name)
    const status = error instanceof TmdbHttpError ? error.status : undefined
    const isOpen = status === undefined || status === 429 || status >= 500
    return { ...unmatched, unanswered: status === undefined, isOpen }
  }
}
