import { atom } from 'jotai'
import type { Recommendation } from '@/types/discover'
import type { ItemType } from '@/types/item'
import { ofUserAtom } from './of-user'

interface RecommendState {
  /** Those still to show: what the user has recorded meanwhile is not among them. */
  items: Recommendation[]
  /** Titles that the server need not name again. */
  lastRecommendations: string[]
  /** On how many records they are based. */
  total: number
}

type RecommendStates = { [T in ItemType]?: RecommendState }

const states = ofUserAtom<RecommendStates>({})

/** What was recommended in this run of the app; a write merges. */
export const recommendAtom = atom(
  (get) => get(states),
  (get, set, change: RecommendStates) => set(states, { ...get(states), ...change }),
)
