/*
 * Gets suggested works from the server in two ways: ready-made sections for a type and a day, and
 * recommendations that leave out works already named. Both take an untyped envelope and rebuild it
 * member by member, so a malformed row yields empty texts or lists. They treat a refusal
 * differently: the sections come back empty, while the recommendations throw.
 */
import type { DiscoverSectionData, RecommendResult } from '@/types/discover'
import type { ItemType } from '@/types/item'
import type { SearchHit } from '@/types/search'
import type { Envelope } from '@/types/server'
import { DateFormatter } from '@/utils/dates'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { expectAnswer, get, post } from './client'
import { countOf, membersOf, rowsOf } from './members'
import { readWork } from './server-feed'

/**
 * Recommendations may take ten times as long as the sections.
 */
const DISCOVER_MS = 10_000
const RECOMMEND_MS = 100_000

const TEXTS = [
  'subtitle',
  'customImage',
  'publisher',
  'pubdate',
  'translator',
  'description',
  'sourceDate',
] as const

/** A record that is made of it keeps whatever members it has. */
function readHit(row: Fields, type: ItemType): SearchHit {
  // The defaults fill in what readWork leaves undefined; the type asked for stands in where the
  // row names none.
  const {
    title = '',
    image = '',
    origin = '',
    author,
    mediaType,
    type: known = type,
  } = readWork(row)
  const hit: SearchHit = { id: textOf(row.id), title, image, origin, author, type: known }
  if (mediaType) hit.mediaType = mediaType
  for (const name of TEXTS) {
    const text = textOf(row[name])
    // Empty texts are left out, so an optional member is either absent or has content.
    if (text) hit[name] = text
  }
  return hit
}

const readSection = ({ section, layout, groups }: Fields, type: ItemType): DiscoverSectionData => ({
  section: textOf(section),
  layout: textOf(layout),
  groups: rowsOf(groups).map(({ group, items }) => ({
    group: textOf(group),
    items: rowsOf(items).map((item) => readHit(item, type)),
  })),
})

/** Works to find without searching; a failed request rejects. */
export async function fetchDiscover(type: ItemType): Promise<DiscoverSectionData[]> {
  const query = { type, day: DateFormatter(new Date()) }
  const answer = expectAnswer(await get<Envelope>('discover', query, { timeout: DISCOVER_MS }))
  // Another code than 200 gives an empty list, not a rejection.
  return answer.code === 200 ? rowsOf(answer.data).map((row) => readSection(row, type)) : []
}

/** The server's own words for why there are no recommendations. */
export class RecommendRefusal extends Error {}

/** Works that may please the user, without those named before. */
export async function fetchRecommendations(
  type: ItemType,
  last_recommendations: readonly string[] = [],
): Promise<RecommendResult> {
  const answer = await post<Envelope>(
    'recommend',
    { type, last_recommendations },
    { timeout: RECOMMEND_MS },
  )
  // A null answer, another code and a 200 without data all end here. With `||` an empty `msg` also
  // gives way to the fallback text.
  if (answer?.code !== 200 || !answer.data) throw new RecommendRefusal(answer?.msg || '推荐失败')
  const { recommendations, total } = membersOf(answer.data)
  return {
    recommendations: rowsOf(recommendations).map(({ title, author, reason }) => ({
      title: textOf(title),
      author: textOf(author),
      reason: textOf(reason),
    })),
    total: countOf(total),
  }
}
