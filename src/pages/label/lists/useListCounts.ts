import { countListWorks } from '@/db/list-works'
import type { UserLabel } from '@/types/record'
import { useCounted } from '../useCounted'

const COUNTED = ['user_labels', 'user_items'] as const

/** Tells how many works a list holds, live; until they are counted, how many entries it has. */
export function useListCounts(uid: string): (list: UserLabel) => number {
  const counts = useCounted(uid, COUNTED, countListWorks)
  return ({ id, items }) => (counts ? (counts.get(id) ?? 0) : items.length)
}
