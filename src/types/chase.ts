import type { ChaseRecord } from './record'

// To chase a series (追剧) is to follow it while its episodes come out.

/** "YYYY-MM-DD", a local day; such texts compare in the order of the days. */
export type DateKey = string

/** Episodes by the day on which they come out. */
export type EpisodeDays = Record<DateKey, number>

export type ChaseRule = NonNullable<ChaseRecord['rule']>

/** What the catalogues tell of the airing of a series. */
export interface ChaseCacheEntry {
  /** ISO texts: when it was last asked for, and when every answer last came. */
  attemptAt?: string
  fetchedAt?: string
  /** Douban's subject of a work from elsewhere; null when there is no single match. */
  matched?: { id: string } | null
  isTv?: boolean
  /** Up to which episode Douban knows the series, or how many a finished one has. */
  douban?: { count: number; complete: boolean } | null
  unreleased?: boolean
  premiere?: DateKey
  doubanTotal?: number
  /** The show and season used, with a name once it has answered; null when there is none. */
  tmdb?: { id: number; season: number; name?: string; year?: string } | null
  tmdbDays?: EpisodeDays
  tmdbTotal?: number
  tmdbEnded?: boolean
}

/** A tracked series is computed from its own days; the catalogues only say whether it has begun. */
export interface ActiveChaseSource {
  active: true
  total: number | null
  unreleased: boolean
}

export type ChaseSource = ActiveChaseSource | (ChaseCacheEntry & { active?: undefined })

export interface ChaseCalendarDay {
  date: DateKey
  count: number
  source: 'manual' | 'tmdb' | 'rule'
  edited: boolean
  /** What the day would have without the user's own count. */
  autoCount: number | null
  removed: boolean
  /** The first and the last episode of the day; 0 when it was removed. */
  from: number
  to: number
  released?: boolean
}

export interface ChaseSummary {
  /** How many episodes are out. */
  updatedTo: number
  ended: boolean
  /** Nothing is out, and the work is not released yet. */
  upcoming: boolean
}

export interface ChaseResult extends ChaseSummary {
  /** Episodes are still to be scheduled. */
  pending: boolean
  calendar: ChaseCalendarDay[]
}
