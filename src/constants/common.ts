import type { TypeKey } from '@/types/item'

export const COMMON = {
  UNKNOWN: 0,
  BOOK: 1,
  MOVIE: 2,
  SOUND: 3,
  SHOW: 4,
  ENTERTAINMENT: 5,

  /** The key of type n stands at n - 1. */
  TABS: ['book', 'movie', 'sound', 'show', 'entertainment'],

  FEED: 100,
  IMPRESSION: 200,

  NORMAL: 0,
  GIVEUP: -1,
  ARCHIVE: 1,
} as const satisfies { TABS: readonly TypeKey[]; [name: string]: unknown }
