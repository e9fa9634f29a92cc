import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import { getUserItemsByIds, searchUserItems } from '@/db/user-item-queries'
import { endingWith, logFailure } from '@/services/exchange'
import type { ItemType } from '@/types/item'
import type { UserItemWithInfo } from '@/types/record'
import type { SearchHit, SearchOriginTable } from '@/types/search'
import { getLargeCoverImage } from '@/utils/images'
import { finderAmong } from '@/utils/same-work'
import { type Catalogue, COVER_SOURCES, type CoverSource, SOURCES, type Source } from './catalogues'
import { minDistance } from './distance'
import { SITE_PATIENCE_MS } from './sites/site'

function toHit({ id, did, type, image, customImage, info, tickets }: UserItemWithInfo): SearchHit {
  const { title, subtitle, publisher, author, pubdate } = info
  return {
    id,
    did,
    title,
    subtitle,
    publisher,
    author,
    pubdate,
    type,
    image,
    customImage,
    origin: 'local',
    ...(tickets.mediaType && { mediaType: tickets.mediaType }),
  }
}

async function findOwn(
  database: Database,
  keyword: string,
  type: ItemType,
): Promise<UserItemWithInfo[]> {
  try {
    return await searchUserItems(database, keyword, type)
  } catch (error) {
    console.warn('searchLocalItem', error)
    return []
  }
}

/** The user's own works with the keyword in the title, an author or the publisher, newest first. */
export const searchLocalItem = async (
  database: Database,
  keyword: string,
  type: ItemType = COMMON.BOOK,
): Promise<SearchHit[]> => (await findOwn(database, keyword, type)).map(toHit)

/** The user's own works of these ids, as far as there are any. */
export const findLocalItems = async (
  database: Database,
  ids: readonly string[],
): Promise<SearchHit[]> => (await getUserItemsByIds(database, ids)).map(toHit)

/** No work has a longer one, and comparing it would take seconds. */
const MOST_TITLE = 2000

const isHit = ({ title }: SearchHit): boolean =>
  typeof title === 'string' && title !== '' && title.length <= MOST_TITLE

/** A catalogue that fails, answers nonsense or takes too long costs the search its own hits alone. */
async function ask(
  { search, most }: Catalogue,
  keyword: string,
  page: number,
  given?: AbortSignal,
): Promise<SearchHit[]> {
  const stopper = new AbortController()
  const stop = () => stopper.abort()
  const timer = setTimeout(stop, SITE_PATIENCE_MS)
  given?.addEventListener('abort', stop)
  const none = new Promise<SearchHit[]>((resolve) => {
    stopper.signal.addEventListener('abort', () => resolve([]))
  })
  try {
    const answer = endingWith(stopper.signal, () => search(keyword, page))
    const hits = await Promise.race([answer, none])
    return hits.filter(isHit).slice(0, most)
  } catch (error) {
    logFailure('SearchItem ERROR', error)
    return []
  } finally {
    clearTimeout(timer)
    given?.removeEventListener('abort', stop)
  }
}

/** The hits with their distances from the keyword, the nearest first. */
const ranked = (
  keyword: string,
  hits: readonly SearchHit[],
): (SearchHit & { distance: number })[] =>
  hits
    .map((hit) => ({ ...hit, distance: minDistance(keyword, hit.title) }))
    .sort((a, b) => a.distance - b.distance)

interface SearchOptions {
  /** Told what was found so far, and which sources have not answered yet. */
  onProgress?: (hits: SearchHit[], waiting: readonly string[]) => void
  /** Ends the waiting for the sources. */
  signal?: AbortSignal
}

/**
 * The user's own works (on the first page), then what the chosen sources have, the nearest first.
 * It waits for the slowest source; the progress tells of the user's own works at once, and then of
 * each source.
 */
export async function searchItem(
  database: Database,
  keyword: string,
  type: ItemType = COMMON.BOOK,
  page = 1,
  sources: SearchOriginTable = {},
  { onProgress, signal }: SearchOptions = {},
): Promise<SearchHit[]> {
  const labels = sources[COMMON.TABS[type - 1]] ?? []
  const chosen = SOURCES[type].filter(({ label }) => labels.includes(label))
  const found = new Map<string, readonly SearchHit[]>()
  let own: SearchHit[] | undefined
  let recordOf: ReturnType<typeof finderAmong> = () => undefined

  const hits = (): SearchHit[] => {
    const others = chosen
      .flatMap(({ label }) => found.get(label) ?? [])
      .filter((hit) => !recordOf({ ...hit, did: hit.id }))
    return [...(own ?? []), ...ranked(keyword, others)]
  }
  const report = () => {
    const waiting = chosen.map(({ label }) => label).filter((label) => !found.has(label))
    // Without the user's own works nobody knows which hits they keep already.
    if (own) onProgress?.(hits(), waiting)
  }
  const askOwn = async () => {
    const records = page === 1 ? await findOwn(database, keyword, type) : []
    recordOf = finderAmong(records)
    own = records.map(toHit)
    report()
  }
  const askSource = async (source: Source) => {
    found.set(source.label, await ask(source, keyword, page, signal))
    report()
  }
  await Promise.all([askOwn(), ...chosen.map(askSource)])
  return hits()
}

async function askForCovers(
  source: CoverSource,
  keyword: string,
  page: number,
): Promise<SearchHit[]> {
  const found = await ask(source, keyword, page)
  const hits = source.nearest ? ranked(keyword, found).slice(0, source.nearest) : found
  return source.large ? hits.map((hit) => ({ ...hit, image: getLargeCoverImage(hit.image) })) : hits
}

/** Works whose covers a user may want for a book or a film, whatever sources they have chosen. */
export async function searchItemCover(
  keyword: string,
  type: ItemType = COMMON.BOOK,
  page = 1,
): Promise<(SearchHit & { distance: number })[]> {
  const sources = COVER_SOURCES[type] ?? []
  const found = await Promise.all(sources.map((source) => askForCovers(source, keyword, page)))
  return ranked(keyword, found.flat())
}
