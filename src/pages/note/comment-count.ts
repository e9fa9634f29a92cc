import { commentCountsAtom } from '@/state/community'
import { store } from '@/state/store'

export function setCount(feedId: string, count: number): void {
  store.set(commentCountsAtom, {
    ...store.get(commentCountsAtom),
    [feedId]: Math.max(0, count),
  })
}

/** Some more comments, or fewer; nothing happens while nobody knows how many there are. */
export function addToCount(feedId: string, more: number, known?: number): void {
  const count = store.get(commentCountsAtom)[feedId] ?? known
  if (count !== undefined) setCount(feedId, count + more)
}
