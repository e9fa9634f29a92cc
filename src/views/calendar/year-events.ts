import { COMMON } from '@/constants/common'
import type { Translate } from '@/i18n/i18n'
import { getRecordWords, getStepSkipText, getStepText, type RecordWords } from '@/i18n/phrases'
import { type ColorTriple, convertColor } from '@/theme/type-colors'
import type { ItemType } from '@/types/item'
import type { SimpleUserItem, TimeInfoRound } from '@/types/record'
import { type DateInput, dayNumber, formatDateKey, toMillis } from '@/utils/days'
import { compare } from '@/utils/lists'

/** The dates of a work: its own are those of the current round. */
export interface Dated {
  stime: DateInput
  etime: DateInput
  timeInfo: readonly ({
    stime?: DateInput
    etime?: DateInput
    stepInfo?: readonly { time: DateInput }[]
  } | null)[]
}

/** What the calendar reads of a work. */
export interface DatedWork extends Dated {
  type: ItemType
  timeInfo: readonly (TimeInfoRound | null)[]
  shua: number
}

/** A start, a completion or a step of a work, with everything known of the work. */
export type CalendarEvent<W extends DatedWork = SimpleUserItem> = W & {
  /** Milliseconds. */
  ts: number
  dateKey: string
  desc: string
  /** Of an earlier round its place in the record's list; else the number of rounds. */
  shua: number
}

const secondOf = (time: number): number => Math.floor(time / 1000)

/** One thing that happened with a work. */
interface Moment {
  /** Milliseconds. */
  ts: number
  what: 'start' | 'complete' | 'step'
  /** The place of the round that tells of it; none when the work's own dates do. */
  round?: number
  /** The step's place in the round. */
  step?: number
}

/** What happened with a work from `startTs` to `endTs`, both included. */
export function momentsOf(
  { stime, etime, timeInfo }: Dated,
  startTs: number,
  endTs: number,
): Moment[] {
  const moments: Moment[] = []
  const isInRange = (time: number) => time !== 0 && time >= startTs && time <= endTs
  const start = toMillis(stime)
  const end = toMillis(etime)
  if (isInRange(end)) moments.push({ ts: end, what: 'complete' })
  // What was begun and finished on one day only counts as finished.
  const sameDay = isInRange(end) && isInRange(start) && dayNumber(start) === dayNumber(end)
  if (isInRange(start) && !sameDay) moments.push({ ts: start, what: 'start' })

  for (const [round, dates] of timeInfo.entries()) {
    if (!dates) continue
    const began = toMillis(dates.stime)
    const ended = toMillis(dates.etime)
    if (isInRange(ended) && secondOf(ended) !== secondOf(end)) {
      moments.push({ ts: ended, what: 'complete', round })
    }
    if (
      isInRange(began) &&
      secondOf(began) !== secondOf(start) &&
      !(ended && dayNumber(began) === dayNumber(ended))
    ) {
      moments.push({ ts: began, what: 'start', round })
    }
    const steps = Array.isArray(dates.stepInfo) ? dates.stepInfo : []
    for (const [step, { time }] of steps.entries()) {
      const ts = toMillis(time)
      if (isInRange(ts)) moments.push({ ts, what: 'step', round, step })
    }
  }
  return moments
}

function describe(
  { what, round = 0, step = 0 }: Moment,
  work: DatedWork,
  says: RecordWords,
): string {
  if (what !== 'step') return says[what]
  const told = work.timeInfo[round] ?? {}
  return getStepText(says, told, step) + getStepSkipText(told.stepInfo?.[step]?.stepSkip)
}

/** Everything that happened from `startTs` to `endTs`, both included, newest first. */
export function buildYearEvents<W extends DatedWork>(
  items: readonly W[],
  startTs: number,
  endTs: number,
  t: Translate,
): CalendarEvent<W>[] {
  const own: CalendarEvent<W>[] = []
  const ofRounds: CalendarEvent<W>[] = []
  const wordsOf = getRecordWords(t)

  for (const item of items) {
    for (const moment of momentsOf(item, startTs, endTs)) {
      const { ts, round } = moment
      const events = round === undefined ? own : ofRounds
      events.push({
        ...item,
        ts,
        dateKey: formatDateKey(ts),
        desc: describe(moment, item, wordsOf(item.type)),
        shua: round || item.shua,
      })
    }
  }
  return [...own, ...ofRounds].sort((a, b) => compare(b.ts, a.ts))
}

const NOTE_COLOR = '#3F618F'

/** The colour of an event by its type; empty for a type without one. */
export function getDotColor(type: number, colors: readonly ColorTriple[], dark = false): string {
  if (type === COMMON.FEED) return NOTE_COLOR
  if (type === COMMON.IMPRESSION) return dark ? 'white' : 'black'
  return convertColor(colors[type - 1] ?? [])
}
