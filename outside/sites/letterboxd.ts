/*
 * Answers for a film diary site: an RSS feed of one member's viewings, a page for each film, and
 * redirects from short links. Slugs tie these together, as slugOf writes them into links and
 * filmsBySlug finds the work again when a page is asked for. Short links carry a number in base
 * 36, with films and diary entries kept apart by the offset FILMS. The map of films is built on
 * first use and kept, while the diary is asked for anew with the day of the request.
 */
import { LETTERBOXD_BASE, LETTERBOXD_SHORT_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { diary, nameOf, type Viewing } from '../member/diary.js'
import { ofKind, shelf } from '../shelf.js'
import { type Answer, escapeText, html, isBrowser, redirect, type Site, xml } from '../site.js'
import { manyFilms } from '../works/many-films.js'
import type { Work } from '../works/work.js'
import { onTmdb, tmdbId } from './tmdb.js'

/** The one person with a public diary there. */
export const VIEWER = { name: 'nomra', shown: 'Someone by the shelf' }

/** Films have the numbers above those of diary entries. */
const FILMS = 1_000_000_000

export const yearOf = ({ date }: Work): string => date.slice(0, 4)

/**
 * Accents and apostrophes are dropped before other signs turn into hyphens, or they would split
 * words: "Amélie's Day" gives "amelies-day", not "ame-lie-s-day".
 */
const slugOf = (work: Work): string =>
  nameOf(work)
    .normalize('NFKD')
    .replace(/[\u0300-\u036f'’]/g, '')
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')

const filmAddress = (work: Work): string => `${LETTERBOXD_BASE}/film/${slugOf(work)}/`

/**
 * Written in base 36 and read back by followShort: 1_000_000_001, a film with id 1, becomes
 * GJDGXT.
 */
const shortAddress = (number: number): string =>
  `${LETTERBOXD_SHORT_BASE}/${number.toString(36).toUpperCase()}`

/** What the export archive calls a film and a diary entry. */
export const shortFilm = ({ id }: Work): string => shortAddress(FILMS + id)
export const shortEntry = ({ number }: Viewing): string => shortAddress(number)

let films: Map<string, Work> | undefined

/**
 * Where two works share a slug the later one wins, so a film from manyFilms replaces one from the
 * shelf.
 */
function filmsBySlug(): Map<string, Work> {
  films ??= new Map(
    [...shelf.filter(ofKind('film', 'series')), ...manyFilms()].map((work) => [slugOf(work), work]),
  )
  return films
}

/** Letterboxd lets a few tags through and shows everything else as text. */
function reviewHtml(typed: string): string {
  // Blank lines part paragraphs and single breaks stay inside them: "a\nb\n\nc" becomes one
  // paragraph with a line break and a second one for c.
  return typed
    .split(/\n{2,}/)
    .map((part) => {
      // Escaping comes first, then the bare tags i, b and blockquote are restored. A tag with
      // attributes doesn't match and stays visible as text.
      const text = escapeText(part).replace(/&lt;(\/?(?:i|b|blockquote))&gt;/g, '<$1>')
      return `<p>${text.replaceAll('\n', '<br />')}</p>`
    })
    .join(' ')
}

const poster = (work: Work): string =>
  `https://a.ltrbxd.com/resized/film-poster/${work.id}/${coverName(work)}.jpg?v=1`

/**
 * The repeat count is cut to a whole number, so 3.5 gives three stars and then the half sign. A
 * rating of 0 adds nothing to the title.
 */
const stars = (rating: number): string =>
  rating ? ` - ${'★'.repeat(rating)}${rating % 1 ? '½' : ''}` : ''

/** Letterboxd writes in the time of New Zealand, where it is at home. */
const homeTime = (time: number): string =>
  new Date(time + 13 * 60 * 60_000).toUTCString().replace('GMT', '+1300')

/**
 * A day without a time is parsed as midnight UTC, so it must be shown in UTC too; a zone further
 * west would name the day before.
 */
const longDay = (day: string): string =>
  new Date(day).toLocaleDateString('en-US', { dateStyle: 'full', timeZone: 'UTC' })

/**
 * The like is worked out from the rating alone: 4.5 gives Yes, 4 gives No. A rewatch is marked
 * both in its own element and by the 1/ at the end of the link.
 */
function feedItem(entry: Viewing): string {
  const { work, number, time, watched, again, rating, review, spoils } = entry
  const title = `${nameOf(work)}, ${yearOf(work)}${stars(rating)}${spoils ? ' (contains spoilers)' : ''}`
  const notice = spoils ? '<p><em>This review may contain spoilers.</em></p> ' : ''
  // The spoiler notice goes in only ahead of a review; without one, the text is just the day of
  // watching.
  const text = review ? notice + reviewHtml(review) : `<p>Watched on ${longDay(watched)}.</p>`
  const kind = work.kind === 'series' ? 'tvId' : 'movieId'
  return `<item>
<title>${escapeText(title)}</title>
<link>${LETTERBOXD_BASE}/${VIEWER.name}/film/${slugOf(work)}/${again ? '1/' : ''}</link>
<guid isPermaLink="false">letterboxd-${review ? 'review' : 'watch'}-${number}</guid>
<pubDate>${homeTime(time)}</pubDate>
<letterboxd:watchedDate>${watched}</letterboxd:watchedDate>
<letterboxd:rewatch>${again ? 'Yes' : 'No'}</letterboxd:rewatch>
<letterboxd:filmTitle>${escapeText(nameOf(work))}</letterboxd:filmTitle>
<letterboxd:filmYear>${yearOf(work)}</letterboxd:filmYear>
${rating ? `<letterboxd:memberRating>${rating.toFixed(1)}</letterboxd:memberRating>\n` : ''}<letterboxd:memberLike>${rating > 4 ? 'Yes' : 'No'}</letterboxd:memberLike>
<tmdb:${kind}>${tmdbId(work)}</tmdb:${kind}>
<description><![CDATA[ <p><img src="${poster(work)}"/></p> ${text} ]]></description>
<dc:creator>${VIEWER.shown}</dc:creator>
</item>`
}

/** Lists stand between the entries. */
const LIST = {
  time: Date.parse('2025-09-14T10:00:00Z'),
  item: `<item>
<title>Films for a rainy week</title>
<link>${LETTERBOXD_BASE}/${VIEWER.name}/list/films-for-a-rainy-week/</link>
<guid isPermaLink="false">letterboxd-list-7300001</guid>
<pubDate>${homeTime(Date.parse('2025-09-14T10:00:00Z'))}</pubDate>
<description><![CDATA[ <ul><li><a href="${LETTERBOXD_BASE}/film/seven-samurai/">Seven Samurai</a></li></ul> ]]></description>
<dc:creator>${VIEWER.shown}</dc:creator>
</item>`,
}

const ENTRIES = 50

function feed(day: number): Answer {
  // Sorting comes before the cut, so the list takes one of the fifty places and drops out once
  // fifty entries are newer.
  const items = [LIST, ...diary(day).map((entry) => ({ time: entry.time, item: feedItem(entry) }))]
    .sort((a, b) => b.time - a.time)
    .slice(0, ENTRIES)
  return xml(`<rss version="2.0" xmlns:dc="http://purl.org/dc/elements/1.1/" xmlns:letterboxd="${LETTERBOXD_BASE}" xmlns:tmdb="https://themoviedb.org">
<channel>
<title>Letterboxd - ${VIEWER.shown}</title>
<link>${LETTERBOXD_BASE}/${VIEWER.name}/</link>
${items.map(({ item }) => item).join('\n')}
</channel></rss>`)
}

function filmPage(work: Work): Answer {
  const type = work.kind === 'series' ? 'tv' : 'movie'
  // A work that onTmdb turns down still gets its page, but without the button.
  const link = onTmdb(work)
    ? `<a href="https://www.themoviedb.org/${type}/${tmdbId(work)}/" class="micro-button">TMDB</a>`
    : ''
  const title = `${escapeText(nameOf(work))} (${yearOf(work)})`
  return html(`<head><title>${title} • Letterboxd</title>
<meta property="og:url" content="${filmAddress(work)}" /></head>
<body class="film">
<h1>${title}</h1>
<img src="${poster(work)}" alt="">
<p class="text-link">${work.minutes ?? 0} mins &nbsp; More at ${link}</p>
</body>`)
}

function followShort(code: string, day: number): Answer | undefined {
  // Letters of either case are read, and parsing stops at the first sign that isn't a base 36
  // digit, such as a closing slash. An unreadable code gives NaN, which equals no number, so
  // nothing is found.
  const number = Number.parseInt(code, 36)
  const film = [...filmsBySlug().values()].find(({ id }) => FILMS + id === number)
  if (film) return redirect(filmAddress(film))
  const entry = diary(day).find((entry) => entry.number === number)
  return entry && redirect(`${LETTERBOXD_BASE}/${VIEWER.name}/film/${slugOf(entry.work)}/`)
}

/** The site and its short links. */
export const letterboxd: Site = {
  name: 'letterboxd',
  bases: [LETTERBOXD_BASE, LETTERBOXD_SHORT_BASE],
  answer(request) {
    const { host, path, day } = request
    if (!isBrowser(request)) return html('<title>403 Forbidden</title>', 403)
    // An unknown short code doesn't end here but goes on to the checks below.
    if (LETTERBOXD_SHORT_BASE.endsWith(`//${host}`)) {
      const found = followShort(path.slice(1), day)
      if (found) return found
    }
    if (path.toLowerCase() === `/${VIEWER.name}/rss/`) return feed(day)
    // One segment may stand before film, so the member's own link to a film opens the same page as
    // the plain one. The slash after the slug is required, and whatever follows it is ignored.
    const slug = /^\/(?:[^/]+\/)?film\/([^/]+)\//.exec(path)?.[1]
    const film = slug && filmsBySlug().get(slug)
    return film ? filmPage(film) : html('<title>Letterboxd - Not Found</title>', 404)
  },
}
