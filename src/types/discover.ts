import type { SearchHit } from './search'

/** What the server offers on the Search screen before anything is searched for. */
export interface DiscoverSectionData {
  /** Its title is the text "discover_" + this. */
  section: string
  /** "card" shows one work large, anything else a row of posters. */
  layout?: string
  groups?: DiscoverGroup[]
}

interface DiscoverGroup {
  /** Its tab is the text "discover_group_" + this. */
  group: string
  items?: SearchHit[]
}

export interface Recommendation {
  title: string
  /** May be empty. */
  author: string
  reason: string
}

export interface RecommendResult {
  recommendations: Recommendation[]
  /** On how many of the user's records they are based. */
  total: number
}
