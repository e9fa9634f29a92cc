import { COMMON } from '@/constants/common'
import type { ItemType, Stage } from '@/types/item'
import type { StepInfoEntry, StepNote, TimeInfoRound } from '@/types/record'
import { type DateInput, formatDateKey, toMillis } from './days'
import { exNumToChineseSimple } from './text'

/**
 * How a work's rounds change. The list has the current round first and is always written whole, so
 * each rule answers a new list and leaves the given one as it is.
 */
type Rounds = readonly TimeInfoRound[]

/** What is to become of a record's rounds, as they are when it is written. */
export type ChangeRounds = (rounds: TimeInfoRound[]) => TimeInfoRound[]

interface Dated {
  stime?: string | null
  etime?: string | null
}

const now = (): string => new Date().toISOString()

export const isValidTime = (time: string | null | undefined): boolean => toMillis(time) !== 0

export const STAGES = ['todo', 'doing', 'done'] as const satisfies readonly Stage[]

/** How far a work or one of its rounds is, which its dates alone tell. */
export function stageOf({ stime, etime }: { stime?: DateInput; etime?: DateInput }): Stage {
  if (toMillis(etime)) return 'done'
  return toMillis(stime) ? 'doing' : 'todo'
}

interface PassDates {
  stime?: string
  etime?: string
}

interface Repeated {
  timeInfo?: readonly (TimeInfoRound | null)[] | null
  /** Which round an entry stands for: its place in the list. */
  shua?: number
}

type Pass<T> = T & PassDates & { shua: number }

/** The earlier rounds as entries of their own in lists. One without an end was over when it began. */
export const earlierPasses = <T extends Repeated & PassDates>(item: T): Pass<T>[] =>
  (item.timeInfo ?? []).slice(1).map((round, i) => ({
    ...item,
    stime: round?.stime || '',
    etime: round?.etime || round?.stime || '',
    shua: i + 1,
  }))

/** One entry for each round; the current one has the work's own dates. */
export const passesOf = <T extends Repeated & PassDates>(item: T): Pass<T>[] => [
  { ...item, shua: 0 },
  ...earlierPasses(item),
]

/** When an earlier round counts, in milliseconds; 0 without a date. */
export const passTime = ({ stime, etime }: { stime?: DateInput; etime?: DateInput }): number =>
  toMillis(etime) || toMillis(stime)

/** Whether it says no more than the day of a viewing. */
export const isBareDay = ({ stime, etime, ...more }: TimeInfoRound): boolean =>
  Boolean(etime) &&
  (!stime || formatDateKey(toMillis(stime)) === formatDateKey(toMillis(etime))) &&
  Object.values(more).every((value) => !value || (Array.isArray(value) && value.length === 0))

/** Which time it was: rounds are counted from the oldest, their places from the newest. */
export const passNumber = ({ timeInfo, shua = 0 }: Repeated): number =>
  (timeInfo?.length ?? 0) - shua

/** The second reading or viewing, or two of them: "二刷". */
export const passText = (count: number): string => `${exNumToChineseSimple(count)}刷`

/** At least one round: a record without any has one implied by its own dates. */
export function getRecordTimeInfo({
  timeInfo,
  stime,
  etime,
}: Dated & { timeInfo?: readonly (TimeInfoRound | null)[] }): TimeInfoRound[] {
  if (timeInfo?.some(Boolean)) return timeInfo.map((round) => round ?? {})
  return [{ stime, etime }]
}

export const lastStep = (round: TimeInfoRound | undefined): number =>
  Number(round?.stepInfo?.at(-1)?.step) || 0

/** What the footer counts up to; -1 for a round without an end. */
export function displayTotal({ infinity, total }: TimeInfoRound): number {
  return infinity ? -1 : Number(total) || 1
}

/** Where the current round stands; a finished one stands at its total. */
export const savedStep = (round: TimeInfoRound): number =>
  isValidTime(round.etime) ? displayTotal(round) : lastStep(round)

export type CellState = 'watched' | 'skip' | 'pending'

/** The state of every unit of a round, and the last one that counts as watched. */
export function getCellStates(round: TimeInfoRound): { states: CellState[]; watchedEnd: number } {
  const steps = Array.isArray(round.stepInfo) ? round.stepInfo : []
  const last = lastStep(round)
  const count = round.infinity ? last : Math.max(Number(round.total) || 0, last)
  const watchedEnd = isValidTime(round.etime) ? count : last
  const skipped = new Set(steps.flatMap(({ stepSkip = [] }) => stepSkip.map(Number)))
  const states = Array.from({ length: count }, (_, i): CellState => {
    if (skipped.has(i + 1)) return 'skip'
    return i < watchedEnd ? 'watched' : 'pending'
  })
  return { states, watchedEnd }
}

/** A round as the user sets it in the progress dialog. */
interface RoundCount {
  total: number
  unit?: string
  infinity?: boolean
}

/** The current round at a new step, and with a new total when there is one. */
export function getNewTmByStep(rounds: Rounds, step: number, count?: RoundCount): TimeInfoRound[] {
  const [current = {}, ...earlier] = rounds
  const saved = savedStep(current)
  const total = count?.infinity ? -1 : (count?.total ?? displayTotal(current))
  const next: TimeInfoRound = { ...current, ...count, stepTitle: '' }
  if (step !== saved || total !== displayTotal(current)) {
    const time = now()
    if (saved === 0 && !isValidTime(next.stime)) next.stime = time
    if (step === total && !next.infinity) next.etime = time
    if (step !== saved) next.stepInfo = [...(next.stepInfo ?? []), { step, time }]
  }
  return [next, ...earlier]
}

/** The current round one step further, with a title for the step; its dates stay as they are. */
export function addTitledStep(rounds: Rounds, stepTitle: string): TimeInfoRound[] {
  const [current = {}, ...earlier] = rounds
  const entry = { step: lastStep(current) + 1, time: now(), stepTitle }
  return [{ ...current, stepInfo: [...(current.stepInfo ?? []), entry] }, ...earlier]
}

/**
 * The current round after the overview: up to which unit it was watched, and whose "skipped" was
 * turned over. Skips stay with the step that covers them.
 */
export function placeSkips(
  rounds: Rounds,
  step: number,
  toggled: readonly number[],
  itemStart?: string | null,
): TimeInfoRound[] {
  const [current = {}, ...earlier] = rounds
  const last = lastStep(current)
  const stepInfo = (current.stepInfo ?? []).map((entry) => ({ ...entry }))
  const ahead: number[] = []
  for (const unit of [...toggled].sort((a, b) => a - b)) {
    if (unit > last) {
      ahead.push(unit)
      continue
    }
    const covering = stepInfo.find(
      (entry, i) => (stepInfo[i - 1]?.step ?? 0) < unit && unit <= entry.step,
    )
    if (!covering) continue
    const { stepSkip = [] } = covering
    covering.stepSkip = stepSkip.includes(unit)
      ? stepSkip.filter((other) => other !== unit)
      : [...stepSkip, unit].sort((a, b) => a - b)
  }
  const next: TimeInfoRound = { ...current, stepInfo }
  if (step > last) {
    const time = now()
    stepInfo.push({ step, time, ...(ahead.length > 0 && { stepSkip: ahead }) })
    if (last === 0) next.stime = isValidTime(itemStart) ? itemStart : time
    if (!next.infinity && step === Number(next.total)) next.etime = time
  }
  return [next, ...earlier]
}

/** Begins the work anew, with the count of the round before. */
export function addRound(rounds: Rounds): TimeInfoRound[] {
  const [{ total, unit, infinity } = {} as TimeInfoRound] = rounds
  const next: TimeInfoRound = { stime: now(), etime: null }
  return [total ? { ...next, total, unit, infinity, stepInfo: [] } : next, ...rounds]
}

export function startRound([current, ...earlier]: Rounds): TimeInfoRound[] {
  return [{ etime: '', ...current, stime: now() }, ...earlier]
}

export function finishRound([current, ...earlier]: Rounds): TimeInfoRound[] {
  const time = now()
  const stime = isValidTime(current?.stime) ? current?.stime : time
  return [{ ...current, stime, etime: time }, ...earlier]
}

/** One point of a round: its start, its finish or one of its steps. */
export interface RoundPoint {
  type: 'stime' | 'etime' | 'step'
  /** The round's place in the list. */
  index: number
  /** The step's place in the round. */
  stepIndex?: number
}

const timeAt = (rounds: Rounds, { type, index, stepIndex = 0 }: RoundPoint) =>
  type === 'step' ? rounds[index]?.stepInfo?.[stepIndex]?.time : rounds[index]?.[type]

/** Where a point lies after rounds or steps have come or gone; undefined once it is gone itself. */
export function findPoint(
  rounds: Rounds,
  point: RoundPoint & { time: string },
): RoundPoint | undefined {
  const { type, time } = point
  if ((timeAt(rounds, point) ?? '') === time) return point
  const places = rounds.flatMap((round, index): RoundPoint[] =>
    type === 'step'
      ? (round.stepInfo ?? []).map((_, stepIndex) => ({ type, index, stepIndex }))
      : [{ type, index }],
  )
  return time === '' ? undefined : places.find((place) => timeAt(rounds, place) === time)
}

interface PointChange extends Required<StepNote> {
  time: string
  stepSkip?: number[]
  /** Nothing above 0 takes the rating away. */
  stepThumb?: number
}

const replaceRound = (rounds: Rounds, index: number, round: TimeInfoRound): TimeInfoRound[] =>
  rounds.map((other, i) => (i === index ? round : other))

function editStep(entry: StepInfoEntry, change: PointChange): StepInfoEntry {
  const { stepThumb: _before, ...rest } = entry
  const { stepThumb = 0, stepSkip, ...values } = change
  return {
    ...rest,
    ...values,
    stepSkip: stepSkip ?? entry.stepSkip ?? [],
    ...(stepThumb > 0 && { stepThumb }),
  }
}

export function editPoint(
  rounds: Rounds,
  { type, index, stepIndex }: RoundPoint,
  change: PointChange,
): TimeInfoRound[] {
  const round = rounds[index]
  if (!round) return [...rounds]
  const { time, stepTitle, stepImages } = change
  if (type === 'step') {
    const stepInfo = round.stepInfo?.map((entry, i) =>
      i === stepIndex ? editStep(entry, change) : entry,
    )
    return replaceRound(rounds, index, { ...round, stepInfo })
  }
  const note = { stepTitle, stepImages }
  const edited =
    type === 'stime' ? { stime: time, stime_step: note } : { etime: time, etime_step: note }
  return replaceRound(rounds, index, { ...round, ...edited })
}

/** Without its start a round is gone; without its finish it is where it was before. */
export function deletePoint(
  rounds: Rounds,
  { type, index, stepIndex }: RoundPoint,
  itemType: ItemType,
): TimeInfoRound[] {
  const round = rounds[index]
  const others = rounds.filter((_, i) => i !== index)
  if (!round || type === 'stime') return others
  if (type === 'step') {
    const stepInfo = round.stepInfo?.filter((_, i) => i !== stepIndex)
    return replaceRound(rounds, index, { ...round, stepInfo })
  }
  if (itemType === COMMON.MOVIE && !round.total) return others
  const open: TimeInfoRound = { ...round, etime: null }
  if (round.stepInfo) open.stepInfo = round.stepInfo.slice(0, -1)
  return replaceRound(rounds, index, open)
}

/** The stepper's next place; an endless round may also be corrected downwards. */
export function moveStep(round: TimeInfoRound, step: number, by: 1 | -1): number {
  if (round.infinity) return Math.max(0, step + by)
  return by > 0 ? Math.min(step + by, displayTotal(round)) : Math.max(step + by, lastStep(round))
}
