/*
 * Turns a tracked record and what its source knows into a numbered episode calendar, and derives
 * from it how far the series has come. buildCalendar merges the dated counts and numbers the
 * episodes up to the cap; computeChase sets those days against the clock, weighs in a catalogue's
 * progress and marks what is out. chaseMonths and chaseHeadline work on such results. No state is
 * shared, and the numbering rests on the date order set while merging.
 */
import type {
  ChaseCacheEntry,
  ChaseCalendarDay,
  ChaseResult,
  ChaseSource,
  ChaseSummary,
  DateKey,
} from '@/types/chase'
import type { ChaseRecord } from '@/types/record'
import { formatDateKey, isDateKey, shiftDateKey, toMillis } from '@/utils/days'
import { datedDays, getChaseCap, isTodayReleased, positive } from './days'

type MergedDay = Omit<ChaseCalendarDay, 'removed' | 'from' | 'to' | 'released'>

/** The user's own counts go before the catalogue's, and these before those of a rule. */
function mergeDays({ days = {}, rules = {} }: ChaseRecord, tmdbDays: Record<DateKey, number> = {}) {
  const dates = [...new Set([days, tmdbDays, rules].flatMap((source) => Object.keys(source)))]
  return dates
    .filter(isDateKey)
    .sort()
    .map((date): MergedDay => {
      // Keeps what lies beneath the user's count, null when no other source has the day. An own 0
      // over a catalogue's 2 gives count 0 and autoCount 2.
      const autoCount = tmdbDays[date] ?? rules[date] ?? null
      const own = days[date]
      if (own !== undefined) return { date, count: own, source: 'manual', edited: true, autoCount }
      const source = date in tmdbDays ? 'tmdb' : 'rule'
      return { date, count: autoCount ?? 0, source, edited: false, autoCount }
    })
}

/** The days with the episodes that fall on them, numbered one after the other. */
export function buildCalendar(chase: ChaseRecord, source?: ChaseSource) {
  const cap = getChaseCap(source)
  const days: ChaseCalendarDay[] = []
  let lastTo = 0
  // An active source brings no catalogue days here, so the calendar then comes from the record's
  // own days and rules.
  for (const day of mergeDays(chase, source?.active ? undefined : source?.tmdbDays)) {
    const count = positive(day.count)
    if (count === 0) {
      days.push({ ...day, removed: true, from: 0, to: 0 })
      continue
    }
    // With a cap of 10 and 8 episodes numbered, a day of 4 becomes 9 to 10. Later days get nothing
    // and are skipped, but the loop goes on because removed days after them are still listed.
    const taken = Math.min(count, cap === null ? count : cap - lastTo)
    if (taken <= 0) continue
    days.push({ ...day, removed: false, from: lastTo + 1, to: lastTo + taken })
    lastTo += taken
  }
  return { days, cap, lastTo }
}

/**
 * Where there is tmdb data, its flag alone decides, even against a complete count from Douban.
 */
const isChaseEnded = (entry: ChaseCacheEntry | undefined): boolean =>
  (entry?.tmdb ? entry.tmdbEnded : entry?.douban?.complete) === true

/** Also when the season's last episode was out for two days when the catalogue was asked. */
export function isPreviewEnded(entry: ChaseCacheEntry | undefined): boolean {
  if (isChaseEnded(entry)) return true
  const fetched = toMillis(entry?.fetchedAt)
  const total = positive(entry?.tmdbTotal)
  const days = datedDays(entry?.tmdbDays)
  const last = days.at(-1)
  if (!fetched || !total || !last) return false
  const aired = days.reduce((sum, [, count]) => sum + count, 0)
  // Fetched on 10 May, the last dated day must be 8 May or earlier.
  return aired >= total && last[0] < shiftDateKey(formatDateKey(fetched), -1)
}

/** What is out by now, and when the rest comes. */
export function computeChase(
  chase: ChaseRecord,
  source: ChaseSource | undefined,
  now: Date,
): ChaseResult {
  const { days, cap, lastTo } = buildCalendar(chase, source)
  const preview = source?.active ? undefined : source
  const today = formatDateKey(now)
  const todayReleased = isTodayReleased(chase, now)
  let scheduled = 0
  let released = 0
  for (const { removed, date, from, to } of days) {
    if (removed || date > today) continue
    scheduled += to - from + 1
    // Today's episodes are scheduled at once but released only when their time has passed.
    if (date < today || todayReleased) released += to - from + 1
  }

  const doubanCount = positive(preview?.douban?.count)
  const hasTmdbDays = Object.keys(preview?.tmdbDays ?? {}).length > 0
  // Douban may be ahead of the dates, but not of what is scheduled up to today.
  const progress = Math.max(released, hasTmdbDays ? Math.min(doubanCount, scheduled) : doubanCount)
  const total = cap ?? lastTo
  const ended = preview ? isChaseEnded(preview) : total > 0 && released >= total
  // An ended series without a cap is closed at the highest number known: with days up to 12 and
  // progress at 10, updatedTo becomes 12. A 0 turns into null, so it is no limit.
  const limit = cap ?? (ended ? Math.max(lastTo, progress) || null : null)
  const shown = ended ? (limit ?? progress) : progress
  const updatedTo = Math.min(shown, limit ?? shown)

  const calendar: ChaseCalendarDay[] = []
  let lastShown = 0
  for (const day of days) {
    if (day.removed) {
      calendar.push(day)
      continue
    }
    const to = Math.min(day.to, limit ?? day.to)
    if (to <= lastShown) continue
    // A day is released only as a whole: with updatedTo at 5, a day of episodes 5 to 6 is not out
    // yet.
    calendar.push({ ...day, from: lastShown + 1, to, released: to <= updatedTo })
    lastShown = to
  }
  return {
    updatedTo,
    ended,
    upcoming: !ended && shown === 0 && source?.unreleased === true,
    pending: !ended && (limit === null || lastShown < limit),
    calendar,
  }
}

const STALE_DAYS = 30

const monthOf = (date: DateKey): string => date.slice(0, 7)

/** "YYYY-MM" from the first month to the last; the present one among them while the series goes on. */
export function chaseMonths(
  calendar: readonly ChaseCalendarDay[],
  today: DateKey,
  { ended }: Pick<ChaseSummary, 'ended'>,
): string[] {
  const dates = calendar
    .map(({ date }) => date)
    .filter(isDateKey)
    .sort()
  const lastActive = calendar.findLast(({ removed }) => !removed)?.date
  const finished =
    ended || (lastActive !== undefined && lastActive < shiftDateKey(today, -STALE_DAYS))
  const months = [...dates, ...(finished && dates.length > 0 ? [] : [today])].map(monthOf).sort()
  const [first = monthOf(today)] = months
  const last = months.at(-1) ?? first
  const all: string[] = []
  // Seven days after the 28th fall in the next month whatever its length, so no month is skipped
  // or repeated.
  for (let month = first; month <= last; month = monthOf(shiftDateKey(`${month}-28`, 7)))
    all.push(month)
  return all
}

/** The short state in words: a text key with its number. */
export function chaseHeadline({ updatedTo, ended, upcoming }: ChaseSummary) {
  if (ended) {
    return updatedTo > 0
      ? ({ key: 'chase_ended_total', count: updatedTo } as const)
      : ({ key: 'chase_ended', count: 0 } as const)
  }
  if (upcoming) return { key: 'chase_upcoming', count: 0 } as const
  return updatedTo > 0
    ? ({ key: 'chase_updated_to', count: updatedTo } as const)
    : ({ key: 'chase_not_aired', count: 0 } as const)
}
