import type { ItemType } from '@/types/item'

/** The type on which a search begins: the one that Home shows. */
export const SearchContext: { current: ItemType } = { current: 1 }

/** True while Home's tabs are swiped; rows ignore taps meanwhile. */
export const TouchContext = { current: false }
