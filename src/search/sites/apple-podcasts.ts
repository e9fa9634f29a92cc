import { COMMON } from '@/constants/common'
import { ITUNES_BASE } from '@/constants/sites'
import { getRaw, getRawJSON } from '@/services/client'
import type { CatalogueDetail, PodcastEpisode, SearchHit, Work } from '@/types/search'
import { expectFields, type Fields, listOf } from '@/utils/json'
import { textOf } from '@/utils/text'
import { attempt, SITE_PATIENCE_MS } from './site'

const EPISODES_PATIENCE_MS = 15000
const DESCRIPTION_PATIENCE_MS = 8000
const FEED_PATIENCE_MS = 20000

/** Every podcast stands in this category; it says nothing as a genre. */
const EVERY_PODCAST = '播客'

/** The entries that the catalogue answers; null on any failure. */
async function ask(path: string, timeout = SITE_PATIENCE_MS): Promise<unknown> {
  const headers = { Accept: 'application/json' }
  const answer = await getRawJSON(`${ITUNES_BASE}/${path}`, { timeout, headers })
  return answer === null ? null : expectFields(answer).results
}

const getFeed = (address: string, timeout: number): Promise<string | null> =>
  getRaw(address, {
    timeout,
    headers: { Accept: 'application/rss+xml, application/xml, text/xml, */*' },
  })

const coverOf = ({ artworkUrl600, artworkUrl100 }: Fields): string =>
  textOf(artworkUrl600 || artworkUrl100).replace('http:', 'https:')

function readHit(entry: Fields): SearchHit {
  return {
    id: textOf(entry.collectionId),
    title: textOf(entry.collectionName),
    image: coverOf(entry),
    author: [textOf(entry.artistName)],
    type: COMMON.SOUND,
    pubdate: textOf(entry.releaseDate).slice(0, 'YYYY'.length),
    origin: 'applepodcast',
  }
}

export async function searchApplePodCastItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('SearchApplePodCastItem', [], async () => {
    const term = encodeURIComponent(keyword)
    const results = await ask(`search?term=${term}&media=podcast&country=cn&limit=20`)
    return listOf(results).map((entry) => readHit(expectFields(entry)))
  })
}

const ENTITIES: [entity: string, sign: string][] = [
  ['&lt;', '<'],
  ['&gt;', '>'],
  ['&amp;', '&'],
  ['&quot;', '"'],
  ['&#39;', "'"],
  ['&nbsp;', ' '],
]

/** The plain text of an element that holds HTML, bare, escaped or as CDATA. */
function cleanContent(content: string): string {
  const text = content
    .replace(/<!\[CDATA\[|\]\]>/g, '')
    .replace(/<br\s*\/?>|<\/p>/gi, '\n')
    .replace(/<[^<>]+>/g, '')
  return ENTITIES.reduce((result, [entity, sign]) => result.replaceAll(entity, sign), text)
    .replace(/\n{3,}/g, '\n\n')
    .trim()
}

/**
 * The elements of that name with what they hold. Anybody can publish a feed: one pattern for a whole
 * element would search to the end of the text for each that is never closed, for minutes.
 */
function* elementsOf(text: string, name: string): Generator<string> {
  const tags = new RegExp(`<(/?)${name}(?![\\w:-])[^<>]*>`, 'gi')
  let start = -1
  for (const { 0: tag, 1: end, index } of text.matchAll(tags)) {
    if (!end && start < 0) start = index + tag.length
    if (!end || start < 0) continue
    yield text.slice(start, index)
    start = -1
  }
}

/** The text of the first element of that name; empty when there is none. */
function pickTag(text: string, name: string): string {
  const [content = ''] = elementsOf(text, name)
  return cleanContent(content)
}

/** What a feed says of the podcast itself, before its first episode. */
export function extractPodcastDescription(feed: string): string {
  const channel = feed.slice(Math.max(0, feed.search(/<channel\b/i)))
  const end = channel.search(/<item\b|<\/channel>/i)
  const head = end < 0 ? channel : channel.slice(0, end)
  return pickTag(head, 'itunes:summary') || pickTag(head, 'description')
}

function readGenres({ primaryGenreName, genres }: Fields): string[] {
  const names = [textOf(primaryGenreName), ...listOf(genres).map(textOf)]
  return [...new Set(names)].filter((name) => name && name !== EVERY_PODCAST)
}

/** The detail of a podcast; what cannot be had of it stays empty. */
export async function getApplePodCastDetail({ did, image = '' }: Work): Promise<CatalogueDetail> {
  const detail: CatalogueDetail = {
    desc: '',
    pic: image,
    genre: [],
    episodes: 0,
    releaseDate: '',
  }
  await attempt('GetApplePodCastDetail', undefined, async () => {
    const results = await ask(`lookup?id=${encodeURIComponent(textOf(did))}&country=cn`)
    const [first] = listOf(results)
    if (!first) return
    const podcast = expectFields(first)
    detail.pic = coverOf(podcast) || image.replace('http:', 'https:')
    detail.genre = readGenres(podcast)
    detail.episodes = Number(podcast.trackCount ?? 0)
    detail.releaseDate = textOf(podcast.releaseDate).slice(0, 'YYYY-MM-DD'.length)
    const feed = podcast.feedUrl
      ? await getFeed(textOf(podcast.feedUrl), DESCRIPTION_PATIENCE_MS)
      : null
    if (feed) detail.desc = extractPodcastDescription(feed)
  })
  return detail
}

/** Whole seconds; 0 for anything that is no length. */
const wholeSeconds = (seconds: number): number =>
  Number.isFinite(seconds) && seconds > 0 ? Math.round(seconds) : 0

/** "1:02:03", "45:30" or bare seconds. */
export const parseEpisodeDuration = (text: string): number =>
  wholeSeconds(text.split(':').reduce((total, part) => total * 60 + Number(part), 0))

const mapPodcastEpisodes = (results: unknown): PodcastEpisode[] =>
  listOf(results)
    .filter((entry) => !!entry)
    .map(expectFields)
    .filter(({ wrapperType }) => wrapperType === 'podcastEpisode')
    .map(({ trackName, releaseDate, trackTimeMillis }) => ({
      title: textOf(trackName).trim(),
      pubDate: textOf(releaseDate),
      duration: wholeSeconds(Number(trackTimeMillis) / 1000),
    }))
    .filter(({ title }) => title)

export interface PodcastEpisodes {
  episodes: PodcastEpisode[]
  /** Where the older ones stand; empty when the catalogue does not tell. */
  feedUrl: string
}

/** A podcast's newest episodes. */
export const getApplePodCastEpisodes = (id: string | number): Promise<PodcastEpisodes> =>
  attempt('GetApplePodCastEpisodes', { episodes: [], feedUrl: '' }, async () => {
    const podcast = encodeURIComponent(id)
    // The time keeps an older answer from being served again.
    const query = `id=${podcast}&country=cn&entity=podcastEpisode&limit=50&_t=${Date.now()}`
    const results = await ask(`lookup?${query}`, EPISODES_PATIENCE_MS)
    const feeds = listOf(results).map((entry) => textOf(expectFields(entry ?? {}).feedUrl))
    return { episodes: mapPodcastEpisodes(results), feedUrl: feeds.find(Boolean) ?? '' }
  })

export const parsePodcastEpisodes = (feed: string): PodcastEpisode[] =>
  [...elementsOf(feed, 'item')]
    .map((item) => ({
      title: pickTag(item, 'title'),
      pubDate: pickTag(item, 'pubDate'),
      duration: parseEpisodeDuration(pickTag(item, 'itunes:duration')),
    }))
    .filter(({ title }) => title)

/** All episodes that a podcast's own feed lists. */
export const getPodcastEpisodesFromFeed = (address: string): Promise<PodcastEpisode[]> =>
  attempt('GetPodcastEpisodesFromFeed', [], async () =>
    parsePodcastEpisodes((await getFeed(address, FEED_PATIENCE_MS)) ?? ''),
  )

/** Adds the episodes that the list does not hold yet. */
export function mergeEpisodes(current: PodcastEpisode[], more: PodcastEpisode[]): PodcastEpisode[] {
  const known = new Set(current.map(({ title }) => title))
  return [...current, ...more.filter(({ title }) => !known.has(title))]
}
