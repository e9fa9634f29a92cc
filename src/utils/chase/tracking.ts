import { COMMON } from '@/constants/common'
import type {
  ActiveChaseSource,
  ChaseCacheEntry,
  ChaseCalendarDay,
  ChaseSummary,
  DateKey,
} from '@/types/chase'
import type { ChaseRecord, TimeInfoRound, UserItem } from '@/types/record'
import { dayOfKey, toMillis } from '@/utils/days'
import { compare } from '@/utils/lists'
import { computeChase, isPreviewEnded } from './compute'
import { positive, releaseMinute } from './days'

/** What tracking reads of a record. */
export type ChaseItem = Pick<UserItem, 'type' | 'status' | 'origin' | 'owner' | 'did'> &
  Partial<Pick<UserItem, 'pubdate' | 'tickets' | 'extra' | 'etime'>> & {
    timeInfo: readonly (TimeInfoRound | null)[]
  }

const chaseOf = (round: TimeInfoRound | null | undefined): ChaseRecord | null =>
  typeof round?.chase === 'object' ? round.chase : null

/** What the user tracks of the series; null when it is not tracked. */
export const getChase = ({ timeInfo }: Pick<ChaseItem, 'timeInfo'>): ChaseRecord | null =>
  chaseOf(timeInfo[0])

const isTmdbSeries = ({ tickets }: ChaseItem): boolean => tickets?.mediaType === 'tv'

/** Only a series that is not finished and not laid aside can be tracked. */
export function canChase(item: ChaseItem): boolean {
  if (item.type !== COMMON.MOVIE || item.status !== COMMON.NORMAL) return false
  if (item.origin === 'tmdb' && !isTmdbSeries(item)) return false
  const [round] = item.timeInfo
  return !toMillis(round ? round.etime : item.etime)
}

export const isChaseActive = (item: ChaseItem): boolean => canChase(item) && getChase(item) !== null

/** Whether a catalogue can tell when its episodes come out. */
export function hasAutoSource(item: ChaseItem): boolean {
  if (item.origin === 'douban') return true
  if (item.origin === 'tmdb') return isTmdbSeries(item)
  return /^\d{4}/.test(item.pubdate ?? '')
}

export const getItemTotal = ({ extra }: Pick<ChaseItem, 'extra'>): number | null =>
  positive(extra?.episodes) || null

export const chaseCacheKey = ({ origin, owner, did }: ChaseItem): string =>
  `${origin === owner ? 'local' : origin}-${did}`

export const activeChaseSource = (item: ChaseItem, entry?: ChaseCacheEntry): ActiveChaseSource => ({
  active: true,
  total: getItemTotal(item),
  unreleased: entry?.unreleased === true,
})

/** The rounds with another tracking of the current one; null when nothing changes. */
export function applyChaseToTimeInfo(
  timeInfo: readonly TimeInfoRound[],
  update: (chase: ChaseRecord | null) => ChaseRecord | null,
): TimeInfoRound[] | null {
  const [round = {}, ...earlier] = timeInfo
  const current = chaseOf(round)
  const next = update(current)
  if (next === current) return null
  const { chase: _before, ...rest } = round
  const rounds = [next ? { ...rest, chase: next } : rest, ...earlier]
  const isBare = rounds.length === 1 && Object.keys(rounds[0] ?? {}).length === 0
  return isBare ? [] : rounds
}

/** The rounds with the tracking begun, which also gives the current one a count. */
export function openChaseTimeInfo(
  timeInfo: readonly TimeInfoRound[],
  initial: ChaseRecord,
  total: number | null,
  unit: string,
): TimeInfoRound[] | null {
  const rounds = applyChaseToTimeInfo(timeInfo, (chase) => chase ?? initial)
  const [round, ...earlier] = rounds ?? []
  if (!round || round.total) return rounds
  const episodes = positive(total)
  const counted = {
    ...round,
    total: episodes || 1,
    infinity: episodes === 0,
    unit: round.unit || unit,
    stepInfo: round.stepInfo ?? [],
  }
  return [counted, ...earlier]
}

export function getChaseSummary(
  item: ChaseItem,
  entry: ChaseCacheEntry | undefined,
  now: Date,
): ChaseSummary | null {
  const chase = getChase(item)
  if (!chase || !canChase(item)) return null
  const { updatedTo, ended, upcoming } = computeChase(chase, activeChaseSource(item, entry), now)
  return { updatedTo, ended, upcoming }
}

const isSeries = (
  { origin }: ChaseItem,
  episodes: number,
  entry: ChaseCacheEntry | undefined,
): boolean => entry?.isTv ?? (origin !== 'douban' || episodes > 1)

type ChaseEntryState = 'hidden' | 'entry' | 'ended' | 'loading' | 'upcoming'

/** What the page of a work offers; `episodes` is the catalogue's count. */
export function chaseEntryState(
  item: ChaseItem,
  episodes: number,
  entry: ChaseCacheEntry | undefined,
  loading: boolean,
  now: Date,
): ChaseEntryState {
  if (!canChase(item)) return 'hidden'
  if (getChase(item)) return 'entry'
  if (isPreviewEnded(entry)) return 'ended'
  if (loading) return 'loading'
  if (!isSeries(item, episodes, entry)) return 'hidden'
  return computeChase({}, entry, now).upcoming ? 'upcoming' : 'entry'
}

export const shouldPrefetchChase = (
  item: ChaseItem,
  episodes: number,
  entry: ChaseCacheEntry | undefined,
): boolean =>
  canChase(item) && !getChase(item) && hasAutoSource(item) && isSeries(item, episodes, entry)

/** A day on which episodes of a tracked series come out, with all that is known of the series. */
export type ChaseEvent<T extends ChaseItem> = T & {
  dateKey: DateKey
  ts: number
  chaseDay: ChaseCalendarDay
}

/** By the clock, so that a day with a change of summer time has it right. */
const timeOn = (date: DateKey, minute: number): number => dayOfKey(date).setHours(0, minute)

export function buildChaseEvents<T extends ChaseItem & { id: string }>(
  items: readonly T[],
  now: Date,
): ChaseEvent<T>[] {
  return items
    .flatMap((item) => {
      const chase = getChase(item)
      if (!chase) return []
      const minute = releaseMinute(chase.time) ?? 0
      return computeChase(chase, activeChaseSource(item), now)
        .calendar.filter(({ removed }) => !removed)
        .map((chaseDay) => ({
          ...item,
          dateKey: chaseDay.date,
          ts: timeOn(chaseDay.date, minute),
          chaseDay,
        }))
    })
    .sort((a, b) => compare(b.ts, a.ts) || compare(a.id, b.id))
}
