import { atom } from 'jotai'
import type { UserItem } from '@/types/record'

/** What the user has picked so far, in that order. */
export const pickedItemsAtom = atom<readonly UserItem[]>([])

/** Of a work read several times the list may have several rows; they are picked as one. */
export const togglePick = (picks: readonly UserItem[], item: UserItem): readonly UserItem[] => {
  const others = picks.filter(({ id }) => id !== item.id)
  return others.length < picks.length ? others : [...picks, item]
}
