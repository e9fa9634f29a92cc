/*
 * Turns the rounds and notes of a work into one list, newest first. A round yields a start, a
 * completion and one entry for each dated step; every entry travels in a pair with its timestamp,
 * by which the pairs are sorted before the timestamps are dropped again. A timestamp of 0 stands
 * for a missing date throughout, and what has no other date is left out.
 */
import type { Translate } from '@/i18n/i18n'
import {
  getRecordWords,
  getStepSkipText,
  getStepText,
  type RecordWords,
  roundLabel,
} from '@/i18n/phrases'
import type { ItemType } from '@/types/item'
import type { StepInfoEntry, StepNote, TimeInfoRound } from '@/types/record'
import { type DateInput, dayNumber, toMillis } from '@/utils/days'
import { compare } from '@/utils/lists'
import { getRecordTimeInfo, passNumber, type RoundPoint } from '@/utils/rounds'

/** What the timeline reads of a work. */
export interface TimelineWork {
  id: string
  type: ItemType
  stime: string
  etime: string
  timeInfo: TimeInfoRound[]
}

/** What the timeline reads of a note; the rest passes through for the row that draws it. */
export interface TimelineNote {
  id: string
  content: string
  feedTime?: DateInput
  time?: DateInput
  createdAt?: DateInput
}

/** A start, a completion or a step of a round. */
export interface ProgressEntry extends Partial<StepInfoEntry>, StepNote {
  render: 'time'
  time: string
  _timelineTs: number
  content: string
  /** Which round it is, when the work has more than one. */
  tag?: string
  skipText?: string
  stepStart?: number
  stepEnd?: number
  /**
   * Decides between entries of the same moment, the higher first; notes count as 0 and so stand
   * above these negative values.
   */
  priority: number
  actionInfo: RoundPoint & { time: string }
}

export type TimelineEntry<N extends TimelineNote = TimelineNote> = ProgressEntry | N

/**
 * The timestamp is kept beside its entry, so sorting need not work out dates at each comparison.
 */
export interface EntryPair<N extends TimelineNote> {
  entry: TimelineEntry<N>
  ts: number
}

/**
 * `render` alone tells the two kinds apart, so a note must not carry the value 'time' there.
 */
export const isProgressEntry = (entry: TimelineEntry): entry is ProgressEntry =>
  'render' in entry && entry.render === 'time'

/**
 * In order of preference: the first date that isn't 0 counts, so a note with `feedTime` 0 is
 * placed by its `time`, and by `createdAt` if that is missing too.
 */
const datesOf = (entry: TimelineEntry): DateInput[] =>
  isProgressEntry(entry) ? [entry.time] : [entry.feedTime, entry.time, entry.createdAt]

/** The date that counts for an entry, as it is stored. */
export const getTimelineTime = (entry: TimelineEntry): DateInput =>
  datesOf(entry).find((date) => toMillis(date) !== 0)

export const getTimelineTimestamp = (entry: TimelineEntry): number =>
  isProgressEntry(entry) ? entry._timelineTs : toMillis(getTimelineTime(entry))

/** Tells the entries of one work apart, and stays the same when they are built anew. */
export function getTimelineEntryKey(entry: TimelineEntry): string {
  if (!isProgressEntry(entry)) return `feed:${entry.id}`
  // Built from positions: the third step of the second round is `progress:1:step:2`. A round that
  // moves within the list therefore changes its keys.
  const { index, type, stepIndex = '' } = entry.actionInfo
  return `progress:${index}:${type}:${stepIndex}`
}

function roundEntries(
  round: TimeInfoRound,
  index: number,
  number: number,
  words: RecordWords,
  tag: { tag?: string },
  t: Translate,
): ProgressEntry[] {
  const start = toMillis(round.stime)
  const end = toMillis(round.etime)
  const entries: ProgressEntry[] = []
  // Spread after the stored step fields, so that `render` holds whatever they contain.
  const base = { ...tag, render: 'time' as const }

  // A round with only an end still gets a start entry, placed at the end; its `actionInfo.time`
  // stays empty, as no start is stored.
  if (start || end) {
    entries.push({
      ...(start ? round.stime_step : (round.stime_step ?? round.etime_step)),
      ...base,
      time: (start ? round.stime : round.etime) ?? '',
      _timelineTs: start || end,
      content: words.start,
      priority: -100 + number,
      actionInfo: { type: 'stime', index, time: round.stime ?? '' },
    })
  }
  if (end) {
    // Both days count: from the 1st to the 3rd is 3 - 1 + 1 = 3. A round within one day, or
    // without a start, shows no duration.
    const days = start ? dayNumber(end) - dayNumber(start) + 1 : 0
    const duration = days > 1 ? `（${t('record_duration_days', { days })}）` : ''
    entries.push({
      ...round.etime_step,
      ...base,
      time: round.etime ?? '',
      _timelineTs: end,
      content: words.complete + duration,
      priority: -99 + number,
      actionInfo: { type: 'etime', index, time: round.etime ?? '' },
    })
  }

  const steps = Array.isArray(round.stepInfo) ? round.stepInfo : []
  for (const [stepIndex, step] of steps.entries()) {
    const time = toMillis(step.time)
    // Undated steps are skipped here and not filtered out before, because the next one counts on
    // from them: with steps 1, 2 (undated) and 5, the last covers 3 to 5. `stepIndex` also keeps
    // pointing into the stored list.
    if (!time) continue
    entries.push({
      ...step,
      ...base,
      _timelineTs: time,
      content: getStepText(words, { stepInfo: steps, unit: round.unit }, stepIndex),
      skipText: getStepSkipText(step.stepSkip),
      stepStart: (steps[stepIndex - 1]?.step ?? 0) + 1,
      stepEnd: step.step,
      priority: -100 + number,
      actionInfo: { type: 'step', index, stepIndex, time: step.time },
    })
  }
  return entries
}

/** Everything that happened with a work, in no order. */
export function collectItemTimelineEntries<N extends TimelineNote>(
  item: TimelineWork,
  notes: readonly N[],
  t: Translate,
  rounds: readonly (TimeInfoRound | null)[] = getRecordTimeInfo(item),
  wordsOf = getRecordWords(t),
): EntryPair<N>[] {
  // Without an id there is no timeline at all, not even for the notes.
  if (!item.id) return []
  const words = wordsOf(item.type)
  const written = notes.map((note) => ({ entry: note, ts: getTimelineTimestamp(note) }))
  // Empty rounds are passed over inside the callback, so `index` remains the position in the full
  // list, which the keys and `actionInfo` use.
  const progress = rounds.flatMap((round, index) => {
    if (!round) return []
    const number = passNumber({ timeInfo: rounds, shua: index })
    const tag = rounds.length > 1 ? { tag: roundLabel(number, t) } : {}
    return roundEntries(round, index, number, words, tag, t)
  })
  return [
    ...written.filter(({ ts }) => ts !== 0),
    ...progress.map((entry) => ({ entry, ts: entry._timelineTs })),
  ]
}

const priorityOf = (entry: TimelineEntry): number => (isProgressEntry(entry) ? entry.priority : 0)
const isStep = (entry: TimelineEntry): number =>
  isProgressEntry(entry) && entry.actionInfo.type === 'step' ? 1 : 0

/** Newest first; at one moment notes, then completions, steps and starts. */
export function compareTimelineEntriesWithTs(
  a: TimelineEntry,
  aTs: number,
  b: TimelineEntry,
  bTs: number,
): number {
  // Each comparison counts only if those before it give 0. In round 1 the completion has -98 and
  // both start and steps have -99, which is why steps need a check of their own to come before the
  // start. Last, the shorter text goes first.
  return (
    compare(bTs, aTs) ||
    compare(priorityOf(b), priorityOf(a)) ||
    isStep(b) - isStep(a) ||
    (a.content?.length ?? 0) - (b.content?.length ?? 0)
  )
}

/** The timeline of one work, newest first. */
export const buildItemTimeline = <N extends TimelineNote>(
  item: TimelineWork,
  notes: readonly N[],
  t: Translate,
  rounds?: readonly (TimeInfoRound | null)[],
): TimelineEntry<N>[] =>
  collectItemTimelineEntries(item, notes, t, rounds)
    .sort((a, b) => compareTimelineEntriesWithTs(a.entry, a.ts, b.entry, b.ts))
    .map(({ entry }) => entry)
