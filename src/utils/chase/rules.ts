/*
 * Spreads episodes over dates by a rule: so many a day, on given weekdays, within a range.
 * initChase builds the first record from a catalogue entry, with the rhythm from inferRhythm, the
 * end from ruleEndDate and the remaining days from applyRule. ruleDefaults goes the other way and
 * reads the calendar of a record to propose a range for what is left. Changed records are new
 * objects; the given ones stay as they are.
 */
import type { ChaseCacheEntry, ChaseRule, ChaseSource, DateKey, EpisodeDays } from '@/types/chase'
import type { ChaseRecord } from '@/types/record'
import { daysBetween, formatDateKey, isDateKey, shiftDateKey, weekdayOf } from '@/utils/days'
import { buildCalendar } from './compute'
import {
  ALL_WEEKDAYS,
  clampPerDay,
  DEFAULT_PER_DAY,
  datedDays,
  isTodayReleased,
  MAX_RULE_DAYS,
  positive,
  validWeekdays,
} from './days'

/** The days that a rule goes through, in their order. */
function* walk(from: DateKey, to?: DateKey): Generator<DateKey> {
  // Stops after MAX_RULE_DAYS even without an end date, so callers may leave out the end.
  for (let n = 0, day = from; n < MAX_RULE_DAYS; n += 1, day = shiftDateKey(from, n)) {
    if (to !== undefined && day > to) return
    yield day
  }
}

/** The tracked days with those of the rule; null when it adds none. The user's own days stay. */
export function applyRule(chase: ChaseRecord, rule: ChaseRule): ChaseRecord | null {
  const { from, to } = rule
  const perDay = positive(rule.perDay)
  const weekdays = validWeekdays(rule.weekdays)
  if (!isDateKey(from) || !isDateKey(to) || to < from || perDay === 0 || weekdays.length === 0) {
    return null
  }
  // Earlier rule days inside the range go, also on weekdays the new rule does not cover, so a new
  // rule replaces the old one there instead of adding to it.
  const kept = Object.entries(chase.rules ?? {}).filter(([date]) => date < from || date > to)
  const added = [...walk(from, to)].filter(
    (day) => chase.days?.[day] === undefined && weekdays.includes(weekdayOf(day)),
  )
  if (added.length === 0) return null
  const rules = Object.fromEntries([...kept, ...added.map((day) => [day, perDay] as const)])
  return { ...chase, rules }
}

const RHYTHM_DAYS = 14

/** On which weekdays how many episodes came out lately. */
export function inferRhythm(days: EpisodeDays | undefined) {
  const dated = datedDays(days)
  const last = dated.at(-1)
  if (!last) return null
  const recent = dated.filter(([date]) => date > shiftDateKey(last[0], -RHYTHM_DAYS))
  const span = daysBetween(recent[0]?.[0] ?? last[0], last[0]) + 1
  // As many dated days as the span is long means no gap. Three days in a row thus give all seven
  // weekdays, and so does a single day; with a gap, only the weekdays seen count.
  const weekdays =
    recent.length === span
      ? [...ALL_WEEKDAYS]
      : validWeekdays(recent.map(([date]) => weekdayOf(date)))
  const times = new Map<number, number>()
  for (const [, count] of recent) times.set(count, (times.get(count) ?? 0) + 1)
  const most = Math.max(...times.values())
  // On a tie the latest count wins: 2, 2, 1, 1 gives 1.
  const usual = recent.findLast(([, count]) => times.get(count) === most)
  return { weekdays, perDay: clampPerDay(usual?.[1]) }
}

/** The day on which a rule has brought so many episodes. */
export function ruleEndDate(
  from: DateKey,
  weekdays: readonly number[],
  perDay: number,
  remaining: number,
): DateKey {
  const count = positive(perDay)
  const valid = validWeekdays(weekdays)
  if (!isDateKey(from) || count === 0 || valid.length === 0 || remaining <= 0) return from
  // With 5 remaining and 2 a day, the rest goes 3, 1, -1, so the third matching day is the end.
  let left = remaining
  for (const day of walk(from)) {
    if (!valid.includes(weekdayOf(day))) continue
    left -= count
    if (left <= 0) return day
  }
  return shiftDateKey(from, MAX_RULE_DAYS - 1)
}

/** How the tracking of a series begins: with its air dates, and their rhythm for the rest. */
export function initChase(
  entry: ChaseCacheEntry | undefined,
  total: number | null,
  today: DateKey,
): ChaseRecord {
  const known = datedDays(entry?.tmdb ? entry.tmdbDays : undefined)
  const rhythm = inferRhythm(Object.fromEntries(known))
  const [first] = known
  const last = known.at(-1)
  if (!rhythm || !first || !last) {
    const premiere = isDateKey(entry?.premiere) ? entry.premiere : undefined
    if (!premiere && !entry?.douban) return {}
    const from = premiere ?? today
    // A premiere still to come would give 0 or less, so at least one day is counted. For 24
    // episodes in 10 days the pace is 2.4, rounded to 2.
    const elapsed = Math.max(1, daysBetween(from, today) + 1)
    const count = positive(entry?.douban?.count)
    const perDay = count > 0 ? clampPerDay(Math.round(count / elapsed)) : DEFAULT_PER_DAY
    return { rule: { weekdays: [...ALL_WEEKDAYS], perDay, from } }
  }
  // The catalogue's days are copied into the rules because buildCalendar leaves out tmdbDays once
  // the source is active.
  const base: ChaseRecord = {
    rules: Object.fromEntries(known),
    rule: { ...rhythm, from: first[0] },
  }
  // An unknown total counts as 0 and leaves nothing missing. With 24 in total and 20 dated, the
  // rule has to bring 4 more.
  const missing = positive(total) - known.reduce((sum, [, count]) => sum + count, 0)
  if (missing <= 0) return base
  const from = shiftDateKey(last[0], 1)
  const to = ruleEndDate(from, rhythm.weekdays, rhythm.perDay, missing)
  return applyRule(base, { ...rhythm, from, to }) ?? base
}

/** What the editor of the rule begins with. */
export function ruleDefaults(
  chase: ChaseRecord,
  source: ChaseSource | undefined,
  now: Date,
  start?: DateKey,
): Required<ChaseRule> {
  const { rule } = chase
  const valid = validWeekdays(rule?.weekdays)
  const weekdays = valid.length > 0 ? valid : [...ALL_WEEKDAYS]
  const perDay = clampPerDay(rule?.perDay || DEFAULT_PER_DAY)
  if (!start && isDateKey(rule?.from) && isDateKey(rule.to)) {
    return { from: rule.from, to: rule.to, weekdays, perDay }
  }
  const { days, cap } = buildCalendar(chase, source)
  const active = days.filter(({ removed }) => !removed)
  const today = formatDateKey(now)
  if (active.length === 0) {
    const from = isDateKey(rule?.from) ? rule.from : today
    return { from, to: cap ? ruleEndDate(from, weekdays, perDay, cap) : from, weekdays, perDay }
  }
  const next = isTodayReleased(chase, now) ? shiftDateKey(today, 1) : today
  const from = start ?? active.find(({ date }) => date >= next)?.date ?? next
  // The number reached before the start is taken off the cap: 10 of 24 leaves 14, which at 2 a day
  // takes seven matching days.
  const before = active.findLast(({ date }) => date < from)?.to ?? 0
  // Sorting picks the later of the two dates, so the range never ends before it starts.
  const [, last = from] = [from, active.at(-1)?.date ?? from].sort()
  const to = cap ? ruleEndDate(from, weekdays, perDay, cap - before) : last
  return { from, to, weekdays, perDay }
}
