import type { TimeInfoRound } from '@/types/record'
import { type DateInput, toMillis } from '@/utils/days'
import { compare } from '@/utils/lists'
import { getRecordTimeInfo } from '@/utils/rounds'
import {
  compareTimelineEntriesWithTs,
  type EntryPair,
  type TimelineNote,
} from '@/views/timeline/entries'

const NEVER = Number.NEGATIVE_INFINITY

/** A time of 0 is none. */
export const later = (time: number, other: number): number =>
  other !== 0 && other > time ? other : time

/** The time of a work's newest start, step or completion, found without computing its entries. */
export function newestProgress(item: {
  stime: string
  etime: string
  timeInfo: TimeInfoRound[]
}): number {
  let newest = NEVER
  const see = (time: DateInput) => {
    newest = later(newest, toMillis(time))
  }
  for (const { stime, etime, stepInfo } of getRecordTimeInfo(item)) {
    see(stime)
    see(etime)
    if (Array.isArray(stepInfo)) for (const { time } of stepInfo) see(time)
  }
  return newest
}

interface TimelineEvent<W, N extends TimelineNote> extends EntryPair<N> {
  item: W
  /** The work's place in the record, which decides between equals. */
  place: number
}

/** Works whose entries are computed in one go. */
const BATCH = 16

/**
 * The entries of all works in the order of the timeline. A work's entries are asked for only when
 * nothing newer than `newestOf` tells of it is left.
 */
export function* newestFirst<W, N extends TimelineNote>(
  items: readonly W[],
  newestOf: (item: W) => number,
  pairsOf: (item: W) => readonly EntryPair<N>[],
): Generator<TimelineEvent<W, N>, void> {
  const queue = items
    .map((item, place) => ({ item, place, newest: newestOf(item) }))
    .filter(({ newest }) => newest !== NEVER)
    .sort((a, b) => compare(b.newest, a.newest))

  let waiting: TimelineEvent<W, N>[] = []
  for (let next = 0; next < queue.length; ) {
    const enough = next + BATCH
    let reached = queue[next].newest
    while (next < queue.length && (next < enough || queue[next].newest === reached)) {
      const { item, place, newest } = queue[next]
      for (const { entry, ts } of pairsOf(item)) waiting.push({ item, place, entry, ts })
      reached = newest
      next += 1
    }
    // The works still to come have nothing after this.
    const horizon = queue[next]?.newest ?? NEVER
    const ready = waiting.filter(({ ts }) => ts > horizon)
    waiting = waiting.filter(({ ts }) => ts <= horizon)
    yield* ready.sort(
      (a, b) =>
        compareTimelineEntriesWithTs(a.entry, a.ts, b.entry, b.ts) || compare(a.place, b.place),
    )
  }
}
