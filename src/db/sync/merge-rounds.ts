import type { ChaseRecord, StepInfoEntry, StepNote, TimeInfoRound } from '@/types/record'
import { formatDateKey, toMillis } from '@/utils/days'
import { isBareDay } from '@/utils/rounds'
import { mergeEntries, mergeMembers } from './merge-entries'

/**
 * For each entry the place of its former self in the list that it came from, or -1 for a new one.
 * Entries have no ids, but all the edits leave their order: the keys are tried one after the other.
 */
function formerPlaces<T>(
  base: readonly T[],
  entries: readonly T[],
  keys: readonly ((entry: T) => unknown)[],
): number[] {
  const places = entries.map(() => -1)
  for (const keyOf of keys) {
    for (let i = entries.length - 1; i >= 0; i -= 1) {
      const key = keyOf(entries[i])
      if (places[i] >= 0 || !key) continue
      const end = places.find((place, later) => later > i && place >= 0) ?? base.length
      const start = places.findLast((place, earlier) => earlier < i && place >= 0) ?? -1
      places[i] = base.findLastIndex(
        (entry, place) => place > start && place < end && keyOf(entry) === key,
      )
    }
  }
  return places
}

/** The new entries by the place of the former one behind them, which is `end` after the last. */
function addedBefore<T>(entries: readonly T[], places: readonly number[], end: number) {
  const added = new Map<number, T[]>()
  let next = end
  for (const [i, entry] of [...entries.entries()].reverse()) {
    if (places[i] >= 0) next = places[i]
    else added.set(next, [entry, ...(added.get(next) ?? [])])
  }
  return (place: number): T[] => added.get(place) ?? []
}

const whole = ({ time, step }: StepInfoEntry) => `${time} ${step}`
const count = ({ step }: StepInfoEntry) => step

/** A podcast's episodes move on by one where another is put before them; two steps can have one minute. */
const stepKeys = (isOpenEnded: boolean) =>
  isOpenEnded ? [whole, ({ time }: StepInfoEntry) => time, count] : [whole, count]

const areTwoEpisodes = (a: StepInfoEntry, b: StepInfoEntry): boolean =>
  Boolean(a.stepTitle && b.stepTitle) && a.stepTitle !== b.stepTitle && a.time !== b.time

/** Whether both sides have added the same step; an episode may have moved on on one of them. */
const isAddedTwice = (a: StepInfoEntry, b: StepInfoEntry, isOpenEnded: boolean): boolean =>
  isOpenEnded
    ? (a.time !== '' && a.time === b.time) || (a.step === b.step && !areTwoEpisodes(a, b))
    : a.step === b.step

/** What both sides have put there, in the same order on every device. */
function mergeSets<V>(base: V[] = [], mine: V[] = [], theirs: V[] = []): V[] {
  const [first = [], second = []] = [mine, theirs].sort()
  return mergeEntries(String, base, first, second)
}

/** Lines with their number among those that are alike. */
const linesOf = (text = ''): [line: string, number: number][] =>
  text === ''
    ? []
    : text
        .split('\n')
        .map((line, i, lines) => [line, lines.slice(0, i).filter((l) => l === line).length])

const mergeTexts = (base?: string, mine?: string, theirs?: string): string =>
  mergeSets(linesOf(base), linesOf(mine), linesOf(theirs))
    .map(([line]) => line)
    .join('\n')

const NOTE_RULES = { merges: { stepTitle: mergeTexts, stepImages: mergeSets<string> } }
const STEP_RULES = { merges: { ...NOTE_RULES.merges, stepSkip: mergeSets<number> } }

const mergeNotes = (base: StepNote = {}, mine: StepNote = {}, theirs: StepNote = {}): StepNote =>
  mergeMembers(base, mine, theirs, NOTE_RULES)

/** What has been written or shown at a place since it was taken out on the other side. */
function addedNote(base: StepNote = {}, note: StepNote = {}): StepNote | undefined {
  const { stepTitle, stepImages } = mergeNotes(base, {}, note)
  return stepTitle || stepImages?.length ? { stepTitle, stepImages } : undefined
}

/**
 * What both sides have added, each in its own order, and the same step once. The one that has come further
 * goes last: there the user is.
 */
function mergeNewSteps(
  mine: StepInfoEntry[],
  theirs: StepInfoEntry[],
  isOpenEnded: boolean,
): StepInfoEntry[] {
  const [own, other] = [[...mine], [...theirs]]
  const merged: StepInfoEntry[] = []
  for (;;) {
    const [a, b] = [own.at(-1), other.at(-1)]
    if (!a || !b) return [...own, ...other, ...merged.reverse()]
    const isOwnLast = a.step === b.step ? a.time > b.time : a.step > b.step
    const [entry, from, rest] = isOwnLast ? [a, own, other] : [b, other, own]
    from.pop()
    const place = rest.findLastIndex((twin) => isAddedTwice(twin, entry, isOpenEnded))
    const [twin] = place < 0 ? [] : rest.splice(place, 1)
    const [first, second] = twin && twin.time > entry.time ? [entry, twin] : [twin, entry]
    const { step } = entry
    merged.push(first ? { ...mergeMembers({}, first, second, STEP_RULES), step } : entry)
  }
}

/** Two episodes of a podcast, each counted as the next one: what follows moves on by one. */
function countApart(steps: readonly StepInfoEntry[]): StepInfoEntry[] {
  let moved = 0
  return steps.map((entry, i) => {
    const before = steps[i - 1]
    if (before?.step === entry.step && areTwoEpisodes(before, entry)) moved += 1
    return { ...entry, step: entry.step + moved }
  })
}

const isRising = (steps: readonly StepInfoEntry[]): boolean =>
  steps.every(({ step }, i) => i === 0 || steps[i - 1].step <= step)

function mergeSteps(
  base: StepInfoEntry[] = [],
  mine: StepInfoEntry[] = [],
  theirs: StepInfoEntry[] = [],
  isOpenEnded = false,
): StepInfoEntry[] {
  const keys = stepKeys(isOpenEnded)
  const [ownPlaces, otherPlaces] = [mine, theirs].map((steps) => formerPlaces(base, steps, keys))
  const ownNew = addedBefore(mine, ownPlaces, base.length)
  const otherNew = addedBefore(theirs, otherPlaces, base.length)
  const merged = [...base, undefined].flatMap((entry, place): StepInfoEntry[] => {
    const added = mergeNewSteps(ownNew(place), otherNew(place), isOpenEnded)
    if (!entry) return added
    const own = mine[ownPlaces.indexOf(place)]
    const other = theirs[otherPlaces.indexOf(place)]
    if (own && other) return [...added, mergeMembers(entry, own, other, STEP_RULES)]
    const left = own ?? other
    const note = addedNote(entry, left)
    return left && note ? [...added, { ...left, ...note }] : added
  })
  // Only who has corrected the count goes back.
  if (isRising(mine) && isRising(theirs)) merged.sort((a, b) => a.step - b.step)
  return isOpenEnded ? countApart(merged) : merged
}

const mergeChase = (base: ChaseRecord = {}, mine: ChaseRecord, theirs: ChaseRecord) => ({
  ...mergeMembers(base, mine, theirs),
  ...(mine.days && theirs.days && { days: mergeMembers(base.days ?? {}, mine.days, theirs.days) }),
  ...(mine.rules &&
    theirs.rules && { rules: mergeMembers(base.rules ?? {}, mine.rules, theirs.rules) }),
})

type Time = TimeInfoRound['stime']

/** What was begun or ended on both sides was so when the first of them said it. */
const mergeDates = (base: Time, mine: Time, theirs: Time): Time =>
  base || toMillis(mine) <= toMillis(theirs) ? mine : theirs

const ROUND_RULES = {
  wholes: [['total', 'unit', 'infinity']],
  merges: {
    stime: mergeDates,
    etime: mergeDates,
    stime_step: mergeNotes,
    etime_step: mergeNotes,
  },
} as const

function mergeRound(
  base: TimeInfoRound,
  mine: TimeInfoRound,
  theirs: TimeInfoRound,
): TimeInfoRound {
  const merged = mergeMembers(base, mine, theirs, ROUND_RULES)
  if (mine.stepInfo || theirs.stepInfo) {
    merged.stepInfo = mergeSteps(base.stepInfo, mine.stepInfo, theirs.stepInfo, merged.infinity)
  }
  if (mine.chase && theirs.chase) merged.chase = mergeChase(base.chase, mine.chase, theirs.chase)
  const sides = [theirs, mine]
  const isOneSides = sides.some(
    ({ stime, etime }) => stime === merged.stime && etime === merged.etime,
  )
  // A start moved here behind the end that was set there: the dates are only right together.
  if (!isOneSides && startOf(merged) > endOf(merged)) {
    merged.stime = sides.find(({ etime }) => etime === merged.etime)?.stime
  }
  return merged
}

const startOf = ({ stime, etime }: TimeInfoRound): number => toMillis(stime || etime)
const endOf = ({ etime }: TimeInfoRound): number => toMillis(etime) || Infinity

/** A viewing that both devices have entered, each at its own minute. */
const isOneDay = (a: TimeInfoRound, b: TimeInfoRound): boolean =>
  isBareDay(a) && isBareDay(b) && formatDateKey(endOf(a)) === formatDateKey(endOf(b))

/** Nobody is in two rounds of a work at once: such are one, begun on two devices. */
const isOneRound = (a: TimeInfoRound, b: TimeInfoRound): boolean =>
  startOf(a) === startOf(b) || (startOf(a) < endOf(b) && startOf(b) < endOf(a)) || isOneDay(a, b)

/** The newest first, as in the list. */
function mergeNewRounds(mine: TimeInfoRound[], theirs: TimeInfoRound[]): TimeInfoRound[] {
  if (mine.length === 0 || theirs.length === 0) return [...mine, ...theirs]
  const others = [...theirs]
  // From the oldest: one without an end lies before all that were begun after it.
  const own = [...mine].reverse().map((round) => {
    const same = others.findLastIndex((other) => isOneRound(round, other))
    if (same < 0) return round
    const [other] = others.splice(same, 1)
    const [first, second] = startOf(round) <= startOf(other) ? [round, other] : [other, round]
    return mergeRound({}, first, second)
  })
  return [...own, ...others].sort((a, b) => startOf(b) - startOf(a))
}

/** Of a round that was deleted on the other side there stays what has been added to it since. */
function remainderOf(base: TimeInfoRound, round: TimeInfoRound | undefined): TimeInfoRound[] {
  if (!round) return []
  const stepInfo = mergeSteps(base.stepInfo, [], round.stepInfo, round.infinity)
  const stime_step = addedNote(base.stime_step, round.stime_step)
  const etime_step = addedNote(base.etime_step, round.etime_step)
  const isLeft = stepInfo.length > 0 || stime_step || etime_step
  return isLeft ? [{ ...round, stepInfo, stime_step, etime_step }] : []
}

/**
 * Merges the rounds of a work, their steps one by one. A round is known by its start; one whose start
 * was corrected by its place among the others, counted from the oldest.
 */
export function mergeRounds(
  base: readonly TimeInfoRound[],
  mine: readonly TimeInfoRound[],
  theirs: readonly TimeInfoRound[],
): TimeInfoRound[] {
  const keys = [({ stime }: TimeInfoRound) => stime, () => 'any']
  const ownPlaces = formerPlaces(base, mine, keys)
  const otherPlaces = formerPlaces(base, theirs, keys)
  const ownNew = addedBefore(mine, ownPlaces, base.length)
  const otherNew = addedBefore(theirs, otherPlaces, base.length)
  return [...base, undefined].flatMap((round, place) => {
    const own = mine[ownPlaces.indexOf(place)]
    const other = theirs[otherPlaces.indexOf(place)]
    const begun = mergeNewRounds(ownNew(place), otherNew(place))
    if (!round) return begun
    if (own && other) return [...begun, mergeRound(round, own, other)]
    return [...begun, ...remainderOf(round, own ?? other)]
  })
}
