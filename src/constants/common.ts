import { device } from '@/platform/device'

export type TypeKey = 'book' | 'movie' | 'sound' | 'show' | 'entertainment'

/** The five kinds of works: books, films and series, audio, live shows, other entertainment. */
export type ItemType = 1 | 2 | 3 | 4 | 5

/** 0 normal, -1 given up, 1 archived. To do, doing and done follow from a record's dates. */
export type ItemStatus = 0 | -1 | 1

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

  /** The window as it was at start. */
  WIDTH: device.windowWidth,
  HEIGHT: device.windowHeight,
  isPad: device.isPad,
} as const satisfies { TABS: readonly TypeKey[]; [name: string]: unknown }
