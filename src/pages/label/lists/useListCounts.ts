import { countListWorks } from '@/db/list-works'
import type { UserLabel } from '@/types/record'
import { useAnswer } from '@/views/useLive'

/** Tells how many works a list holds, live; until they are counted, how many entries it has. */
export function useListCounts(): (list: UserLabel) => number {
  const { answer: counts } = useAnswer(['user_labels', 'user_items'], countListWorks)
  return ({ id, items }) => (counts ? (counts.get(id) ?? 0) : items.length)
}
