import { atom } from 'jotai'
import type { Recommendation } from '@/types/discover'
import type { ItemType } from '@/types/item'
import { userInfoAtom } from './user-info'

interface RecommendState {
  /** Those still to show: what the user has recorded meanwhile is not among them. */
  items: Recommendation[]
  /** Titles that the server need not name again. */
  lastRecommendations: string[]
  /** On how many records they are based. */
  total: number
}

type RecommendStates = { [T in ItemType]?: RecommendState }

const NONE: RecommendStates = {}
const kept = atom({ uid: '', states: NONE })

/** What was recommended in this run of the app; the next account on the device starts anew. */
export const recommendAtom = atom(
  (get) => {
    const { uid, states } = get(kept)
    return uid === get(userInfoAtom).uid ? states : NONE
  },
  (get, set, change: RecommendStates) => {
    const states = { ...get(recommendAtom), ...change }
    set(kept, { uid: get(userInfoAtom).uid, states })
  },
)
