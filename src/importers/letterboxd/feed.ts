/*
 * Fetches a member's RSS feed and turns its entries into films. The entered name is reduced to a
 * user name, the request is repeated after passing failures, and each entry of the feed is read
 * into an item whose description yields poster, spoiler mark and review. Items of the same film
 * are then merged, relying on the feed's order to let the newest values win. The description
 * parser also serves the reviews of the export archive.
 */
import { LETTERBOXD_BASE, LETTERBOXD_USER_AGENT } from '@/constants/sites'
import { httpRequest } from '@/platform/http'
import { isTimeout } from '@/platform/http-answer'
import { isTooDeep } from '@/utils/html-depth'
import { escapeHtml } from '@/utils/text'
import { sleep } from '@/utils/timing'
import { type FeedItem, readFeed } from '../feed'
import { LetterboxdRequestError } from './errors'
import { addNew, type LetterboxdFilm } from './films'
import {
  buildFilmKey,
  extractFilmSlugFromUrl,
  extractYear,
  HOST,
  type MediaType,
  toLocalDateKey,
} from './keys'

const PATIENCE_MS = 15000
/**
 * Repeats after the first request, so at most four are sent.
 */
const RETRIES = 3
/**
 * Doubles with each retry: 3, 6 and 12 seconds.
 */
const REFUSED_PAUSE_MS = 3000
/**
 * Grows evenly instead: 1.5, 3 and 4.5 seconds.
 */
const NETWORK_PAUSE_MS = 1500

const HEADERS = {
  'User-Agent': LETTERBOXD_USER_AGENT,
  Accept: 'application/rss+xml, application/xml, text/xml;q=0.9, */*;q=0.8',
}

/**
 * The host must follow the start, a slash or a dot, so a www address matches but a longer name
 * that merely ends in the host does not.
 */
const PROFILE = new RegExp(`(?:^|[/.])${HOST}/([^/?#]+)`, 'i')

/** The name in what users enter, which may be the address of their page there. */
export function normalizeLetterboxdUsername(input = ''): string {
  const text = input.trim().replace(/^@+/, '')
  // Without a profile address the part before the first slash, question mark or hash is the name:
  // "lin/films?x" gives "lin". Blank input gives an empty name, which the fetch refuses.
  return (PROFILE.exec(text)?.[1] ?? text.split(/[/?#]/)[0] ?? '').trim()
}

async function requestOnce(address: string): Promise<string> {
  try {
    const answer = await httpRequest(address, { headers: HEADERS, timeout: PATIENCE_MS })
    const { status } = answer
    // Read inside the try, so a connection that breaks during the body is reported like any other
    // network failure.
    const text = await answer.text()
    if (status >= 200 && status < 300) return text
    if (status === 404) {
      const message = `Letterboxd user not found (404) for ${address}`
      throw new LetterboxdRequestError(message, 'NOT_FOUND', status)
    }
    const code = status === 403 ? 'FORBIDDEN' : status === 429 ? 'RATE_LIMITED' : 'HTTP'
    throw new LetterboxdRequestError(`HTTP ${status} for ${address}`, code, status)
  } catch (error) {
    // The status errors thrown above land here too and must keep their code.
    if (error instanceof LetterboxdRequestError) throw error
    if (isTimeout(error)) {
      throw new LetterboxdRequestError(`Request timed out for ${address}`, 'TIMEOUT')
    }
    const reason = error instanceof Error ? error.message : String(error)
    throw new LetterboxdRequestError(`Network error for ${address}: ${reason}`, 'NETWORK')
  }
}

/** The feed of a user's latest viewings. */
export async function fetchLetterboxdRss(
  username: string,
  wait: (ms: number) => Promise<void> = sleep,
): Promise<string> {
  const name = normalizeLetterboxdUsername(username)
  if (!name) throw new LetterboxdRequestError('Letterboxd username is empty', 'NOT_FOUND', 404)
  const address = `${LETTERBOXD_BASE}/${encodeURIComponent(name)}/rss/`
  // Ends by returning or throwing. An unknown user and other HTTP failures are final at once;
  // refusals, timeouts and network errors are tried again until the retries are used up, and then
  // the last error goes out.
  for (let retry = 0; ; retry += 1) {
    try {
      return await requestOnce(address)
    } catch (error) {
      const code = error instanceof LetterboxdRequestError ? error.code : 'NETWORK'
      if (code === 'NOT_FOUND' || code === 'HTTP' || retry === RETRIES) throw error
      const refused = code === 'RATE_LIMITED' || code === 'FORBIDDEN'
      await wait(refused ? REFUSED_PAUSE_MS * 2 ** retry : NETWORK_PAUSE_MS * (retry + 1))
    }
  }
}

interface LetterboxdDescriptionParts {
  posterUrl?: string
  hasSpoiler: boolean
  reviewText?: string
  reviewHtml?: string
}

const SPOILER = /^this review may contain spoilers\.?$/i
/** What stands in the place of a review; reviews may begin with the same words. */
const NO_REVIEW = /^watched on (?:[a-z]+day,? )?(?:[a-z]+ \d{1,2}|\d{1,2} [a-z]+),? \d{4}\.?$/i
const INLINE = ['em', 'strong', 'i', 'b']
const BLOCKS = ['p', 'blockquote']

/**
 * Splits a description into plain paragraphs and matching reduced markup. Poster and spoiler mark
 * are returned even if there is no review or none is wanted.
 */
export async function parseLetterboxdDescription(
  html: string,
  isReview: boolean,
): Promise<LetterboxdDescriptionParts> {
  const parts: LetterboxdDescriptionParts = { hasSpoiler: false }
  if (!html || isTooDeep(html)) return parts
  const { Parser } = await import('@/utils/parsers')
  const paragraphs: { text: string; html: string }[] = []
  // Tags written to the markup and not yet closed, innermost last; depth counts open blocks
  // instead.
  const open: string[] = []
  let [text, markup, depth] = ['', '', 0]

  // Ends a paragraph. Line breaks in the plain text shrink to spaces, the spoiler notice only sets
  // its mark, and blank paragraphs vanish.
  const flush = () => {
    const said = text.replace(/\s+/g, ' ').trim()
    if (SPOILER.test(said)) parts.hasSpoiler = true
    else if (said) paragraphs.push({ text: said, html: `<p>${markup.trim()}</p>` })
    text = ''
    markup = ''
  }
  const close = (name: string) => {
    // A closing tag is written only if it fits the innermost open one.
    if (open.at(-1) !== name) return
    markup += `</${name}>`
    open.pop()
  }
  const parser = new Parser({
    onopentag(name, { src = '' }) {
      if (name === 'img') parts.posterUrl ||= src.trim() || undefined
      if (name === 'br') {
        text += '\n'
        markup += '<br/>'
      }
      // Only the outermost block ends a paragraph: a quote with two paragraphs inside goes 1, 2,
      // 1, 2, 1, 0 and is flushed once.
      if (BLOCKS.includes(name)) depth += 1
      if (name === 'blockquote' || INLINE.includes(name)) {
        // Written without attributes; tags outside the two lists leave just their text.
        markup += `<${name}>`
        open.push(name)
      }
    },
    ontext(said) {
      text += said
      // The parser hands over decoded text, so it has to be escaped again before it joins the
      // markup.
      markup += escapeHtml(said)
    },
    onclosetag(name) {
      if (name === 'blockquote' || INLINE.includes(name)) close(name)
      if (!BLOCKS.includes(name) || depth === 0) return
      depth -= 1
      if (depth === 0) flush()
    },
  })
  parser.end(html)
  // Takes up text that stood after the last block or outside any.
  flush()

  const [first] = paragraphs
  const hasReview = first && !(paragraphs.length === 1 && NO_REVIEW.test(first.text))
  if (!isReview || !hasReview) return parts
  return {
    ...parts,
    reviewText: paragraphs.map((one) => one.text).join('\n'),
    reviewHtml: paragraphs.map((one) => one.html).join(''),
  }
}

interface LetterboxdRssItem extends Partial<LetterboxdDescriptionParts> {
  guid: string
  kind: 'watch' | 'review'
  link: string
  pubDate: string
  filmTitle: string
  filmYear: string
  /** A day; empty when it cannot be read. */
  watchedDate: string
  rewatch: boolean
  memberRating?: number
  tmdbId?: string
  mediaType?: MediaType
  slug?: string
}

const KINDS = { 'letterboxd-watch-': 'watch', 'letterboxd-review-': 'review' } as const

/**
 * Gives undefined for entries that are neither viewing nor review, such as lists, and for those
 * without a title. Member names are lowered first, so the lookups must be written in lower case.
 */
async function itemOf(given: FeedItem): Promise<LetterboxdRssItem | undefined> {
  const members = new Map([...given].map(([name, text]) => [name.toLowerCase(), text]))
  const read = (name: string) => members.get(name) ?? ''
  const guid = read('guid')
  const filmTitle = read('letterboxd:filmtitle')
  const kind = Object.entries(KINDS).find(([start]) => guid.startsWith(start))?.[1]
  if (!kind || !filmTitle) return undefined
  const rating = Number(read('letterboxd:memberrating'))
  const movieId = read('tmdb:movieid')
  // A movie id goes before a TV id and decides the media type; anything but digits yields neither.
  const tmdbId = movieId || read('tmdb:tvid')
  const { hasSpoiler, ...described } = await parseLetterboxdDescription(
    read('description'),
    kind === 'review',
  )
  return {
    guid,
    kind,
    link: read('link'),
    pubDate: read('pubdate'),
    filmTitle,
    filmYear: extractYear(read('letterboxd:filmyear')),
    watchedDate: toLocalDateKey(read('letterboxd:watcheddate') || read('pubdate')),
    rewatch: read('letterboxd:rewatch').toLowerCase() === 'yes',
    ...(rating > 0 && rating <= 5 && { memberRating: rating }),
    ...(/^\d+$/.test(tmdbId) && { tmdbId, mediaType: movieId ? 'movie' : 'tv' }),
    slug: extractFilmSlugFromUrl(read('link')),
    ...described,
    ...(hasSpoiler && { hasSpoiler }),
  }
}

/** Viewings and reviews in the feed's order. Fails when the text is no feed. */
export async function parseLetterboxdRss(xml: string): Promise<LetterboxdRssItem[]> {
  const items: LetterboxdRssItem[] = []
  for (const given of await readFeed(xml)) {
    const item = await itemOf(given)
    if (item) items.push(item)
  }
  return items
}

/** The films of the entries, which come newest first. */
export function aggregateRssItemsToFilms(items: readonly LetterboxdRssItem[]): LetterboxdFilm[] {
  const films = new Map<string, LetterboxdFilm>()
  for (const item of items) {
    const { filmTitle: name, filmYear: year, tmdbId, mediaType, guid, reviewText } = item
    const key = buildFilmKey(name, year)
    // The TMDB id groups entries whose titles differ; title and year serve only where there is no
    // id.
    const group = tmdbId ? `tmdb:${mediaType}:${tmdbId}` : key
    const film: LetterboxdFilm = films.get(group) ?? {
      key,
      name,
      year,
      status: 'done',
      watchedDates: [],
      watchKeys: [],
      tags: [],
      reviews: [],
    }
    films.set(group, film)
    // Entries come newest first, so the first value found is the latest, and older entries merely
    // fill gaps.
    film.slug ??= item.slug
    film.tmdbId ??= tmdbId
    film.mediaType ??= mediaType
    film.rating ??= item.memberRating
    film.fallbackImage ??= item.posterUrl
    const day = item.watchedDate
    if (day) addNew(film.watchedDates, [day])
    // Both guid and day are kept: the engine checks the guids of open films against the feed.
    addNew(film.watchKeys, day ? [guid, day] : [guid])
    if (!reviewText || film.reviews.some((review) => review.key === guid)) continue
    film.reviews.push({
      key: guid,
      date: day,
      ...(day && { watchedDate: day }),
      rating: item.memberRating,
      tags: [],
      text: reviewText,
      html: item.reviewHtml,
      ...(item.link && { uri: item.link }),
    })
  }
  // A viewing may be entered long after its day, so feed order alone does not sort the dates.
  for (const { watchedDates } of films.values()) watchedDates.sort().reverse()
  return [...films.values()]
}
