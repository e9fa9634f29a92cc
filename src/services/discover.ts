import type { DiscoverSectionData, RecommendResult } from '@/types/discover'
import type { ItemType } from '@/types/item'
import type { Envelope } from '@/types/server'
import { DateFormatter } from '@/utils/dates'
import { expectAnswer, get, post } from './client'

const DISCOVER_MS = 10_000
const RECOMMEND_MS = 100_000

/** Works to find without searching; a failed request rejects. */
export async function fetchDiscover(type: ItemType): Promise<DiscoverSectionData[]> {
  const query = { type, day: DateFormatter(new Date()) }
  const answer = expectAnswer(
    await get<Envelope<DiscoverSectionData[]>>('discover', query, { timeout: DISCOVER_MS }),
  )
  return answer.code === 200 ? (answer.data ?? []) : []
}

/** The server's own words for why there are no recommendations. */
export class RecommendRefusal extends Error {}

/** Works that may please the user, without those named before. */
export async function fetchRecommendations(
  type: ItemType,
  last_recommendations: readonly string[] = [],
): Promise<RecommendResult> {
  const answer = await post<Envelope<RecommendResult>>(
    'recommend',
    { type, last_recommendations },
    { timeout: RECOMMEND_MS },
  )
  if (answer?.code !== 200 || !answer.data) throw new RecommendRefusal(answer?.msg || '推荐失败')
  return answer.data
}
