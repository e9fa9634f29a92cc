/*
 * Turns the feed of a user's latest marks into the lists worth reading again. Parsed items are cut
 * off at the last guid seen, and the rest are reduced to distinct pairs of category and status.
 */
import {
  DOUBAN_BASE,
  DOUBAN_BOOK_BASE,
  DOUBAN_MOVIE_BASE,
  DOUBAN_MUSIC_BASE,
} from '@/constants/sites'
import type { DoubanCategory, DoubanStatus } from '@/search/sites/douban-mobile'
import { readFeed } from '../feed'

export interface DoubanRssItem {
  guid: string
  category?: DoubanCategory
  status?: DoubanStatus
}

/** A list of marks that has grown. */
export interface DoubanRssTarget {
  category: DoubanCategory
  status: DoubanStatus
}

/**
 * Drops the scheme, so that http and https links both match.
 */
const at = (base: string, path: string): string => base.replace(/^https?:/, '') + path

const PLACES: readonly (readonly [string, DoubanCategory])[] = [
  [at(DOUBAN_BOOK_BASE, '/subject/'), 'book'],
  [at(DOUBAN_MOVIE_BASE, '/subject/'), 'movie'],
  [at(DOUBAN_MUSIC_BASE, '/subject/'), 'music'],
  [at(DOUBAN_BASE, '/location/drama/'), 'drama'],
  [at(DOUBAN_BASE, '/game/'), 'game'],
]

const VERBS: readonly (readonly [RegExp, DoubanStatus])[] = [
  [/^(?:最近)?在[读看听玩]/, 'doing'],
  [/^想[读看听玩]/, 'mark'],
  [/^[读看听玩]过/, 'done'],
]

/** The user's latest marks, the newest first. */
export async function parseDoubanRssItems(feed: string): Promise<DoubanRssItem[]> {
  const items = await readFeed(feed)
  return items.flatMap((item) => {
    const [guid, link, title] = ['guid', 'link', 'title'].map((name) => item.get(name) ?? '')
    if (!guid) return []
    const category = PLACES.find(([place]) => link.includes(place))?.[1]
    const status = VERBS.find(([verb]) => verb.test(title))?.[1]
    // An item of unknown category or status is kept, since its guid may still be the last one
    // seen.
    return [{ guid, category, status }]
  })
}

/** Those that are newer than the last one seen. */
export function takeNewRssItems(items: readonly DoubanRssItem[], lastGuid = ''): DoubanRssItem[] {
  // With guids a, b, c and b as the last, only a is new; when the last is not found, all are.
  const place = items.findIndex(({ guid }) => guid === lastGuid)
  return items.slice(0, place < 0 ? undefined : place)
}

export function collectRssTargets(items: readonly DoubanRssItem[]): DoubanRssTarget[] {
  const targets = new Map<string, DoubanRssTarget>()
  for (const { category, status } of items) {
    // The text key merges equal pairs, which as objects would stay apart.
    if (category && status) targets.set(`${category} ${status}`, { category, status })
  }
  return [...targets.values()]
}
