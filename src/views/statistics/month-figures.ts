import { COMMON } from '@/constants/common'
import type { TypeKey } from '@/types/item'
import type { RootParams } from '@/types/routes'
import { TYPE_KEY_TO_CODE } from '@/utils/item-types'
import { passTime } from '@/utils/rounds'
import { computeMonthlyActivity, countActiveDays, type MonthToCount } from './activity'
import type { CountedWork } from './counted-work'
import { getMonthRange } from './months'

export type MonthlyKind = RootParams['MonthlyList']['kind']

/** What places a work in a month. */
interface Placing {
  /** The place of the round that it belongs to; 0 is the current one. */
  shua: number
  /** Milliseconds. */
  ts: number
}

interface MonthlyListEntry<W extends CountedWork = CountedWork> extends Placing {
  item: W
}

const PLACINGS: Record<MonthlyKind, (work: CountedWork) => Placing[]> = {
  new: ({ createdAt }) => [{ shua: 0, ts: createdAt }],
  doing: ({ stime, etime }) => (etime ? [] : [{ shua: 0, ts: stime }]),
  done: ({ etime, timeInfo }) => [
    ...timeInfo.slice(1).map((round, i) => ({ shua: i + 1, ts: passTime(round) })),
    { shua: 0, ts: etime },
  ],
  progress: ({ timeInfo }) =>
    timeInfo.flatMap(({ stepInfo }, shua) => stepInfo.map(({ time }) => ({ shua, ts: time }))),
}

/**
 * The works that were added, begun, finished or gone on with in the month, newest first. One that was
 * finished twice is there twice; one with several steps once, by the latest.
 */
export function getMonthlyList<W extends CountedWork>(
  items: readonly W[],
  year: number,
  month: number,
  kind: MonthlyKind,
  mode?: TypeKey,
): MonthlyListEntry<W>[] {
  const { start, end } = getMonthRange(year, month)
  const entries: MonthlyListEntry<W>[] = []
  for (const item of items) {
    if (item.status !== COMMON.NORMAL || (mode && item.type !== TYPE_KEY_TO_CODE[mode])) continue
    const placings = PLACINGS[kind](item).filter(({ ts }) => ts && ts >= start && ts <= end)
    if (kind === 'progress') placings.sort((a, b) => b.ts - a.ts).splice(1)
    for (const placing of placings) entries.push({ item, ...placing })
  }
  return entries.sort((a, b) => b.ts - a.ts)
}

/** How a total differs from the one of the month or year before. */
export interface StatsDelta {
  /** Nothing compares with a time in which nothing was finished. */
  visible: boolean
  direction: 'up' | 'down' | 'none'
  absDelta: number
}

export function compareTotals(current: number, previous: number): StatsDelta {
  if (previous === 0 || current === previous) {
    return { visible: false, direction: 'none', absDelta: 0 }
  }
  return {
    visible: true,
    direction: current > previous ? 'up' : 'down',
    absDelta: Math.abs(current - previous),
  }
}

export interface TypeCount {
  key: TypeKey
  count: number
}

export interface MonthlyStats {
  /** Days with anything recorded. */
  recordDays: number
  heatmapCounts: number[]
  heatmapTypeMasks: number[]
  newFeeds: number
  newCount: number
  doingCount: number
  doneCount: number
  progressCount: number
  /** What was finished, by type. */
  media: TypeCount[]
  delta: StatsDelta
}

/** All figures of a month. */
export function buildMonthlyStats(counted: MonthToCount): MonthlyStats {
  const { items, feedTimes, year, month } = counted
  const { counts, typeMasks } = computeMonthlyActivity(counted)
  const done = getMonthlyList(items, year, month, 'done')
  // Month 0 is the December before.
  const doneBefore = getMonthlyList(items, year, month - 1, 'done')
  return {
    recordDays: countActiveDays(counts),
    heatmapCounts: counts,
    heatmapTypeMasks: typeMasks,
    newFeeds: feedTimes.length,
    newCount: getMonthlyList(items, year, month, 'new').length,
    doingCount: getMonthlyList(items, year, month, 'doing').length,
    doneCount: done.length,
    progressCount: getMonthlyList(items, year, month, 'progress').length,
    media: COMMON.TABS.map((key) => ({
      key,
      count: done.filter(({ item }) => item.type === TYPE_KEY_TO_CODE[key]).length,
    })),
    delta: compareTotals(done.length, doneBefore.length),
  }
}
