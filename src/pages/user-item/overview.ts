import type { TimeInfoRound, UserItem } from '@/types/record'
import { toMillis } from '@/utils/days'
import {
  type CellState,
  findPoint,
  getCellStates,
  getRecordTimeInfo,
  isValidTime,
  lastStep,
  placeSkips,
} from '@/utils/rounds'

export const CELLS_PER_SEGMENT = 100

export interface OverviewRound {
  round: TimeInfoRound
  /** Its place in the record's list. */
  rawIndex: number
}

/** The rounds as the overview lists them, the latest start first. */
export function overviewRounds(
  item: Pick<UserItem, 'stime' | 'etime' | 'timeInfo'>,
): OverviewRound[] {
  const startOf = ({ round }: OverviewRound) => toMillis(round.stime)
  return getRecordTimeInfo(item)
    .map((round, rawIndex) => ({ round, rawIndex }))
    .sort((a, b) => (startOf(a) && startOf(b) ? startOf(b) - startOf(a) : 0))
}

/** Only the current round changes here, while it is under way and has an end. */
export const isEditable = ({ round, rawIndex }: OverviewRound, position: number): boolean =>
  position === 0 && rawIndex === 0 && !isValidTime(round.etime) && !round.infinity

/** Where the overview opens: at the end, or where the last watched unit is. */
export function firstSegment(round: TimeInfoRound, descending: boolean): number {
  const { states, watchedEnd } = getCellStates(round)
  const last = Math.max(Math.ceil(states.length / CELLS_PER_SEGMENT) - 1, 0)
  return descending ? last : Math.floor(Math.max(watchedEnd - 1, 0) / CELLS_PER_SEGMENT)
}

/** What was chosen in the overview and is not saved. */
export interface OverviewChoice {
  step: number
  /** Units whose "skipped" was turned over. */
  toggled: readonly number[]
}

/** The rounds with what was chosen for one, also when another device has begun a newer one meanwhile. */
export function placeChoice(
  rounds: readonly TimeInfoRound[],
  { round, rawIndex }: OverviewRound,
  { step, toggled }: OverviewChoice,
  itemStart: string | null | undefined,
): TimeInfoRound[] {
  const opened = { type: 'stime', index: rawIndex, time: round.stime ?? '' } as const
  const index = findPoint(rounds, opened)?.index ?? 0
  return [...rounds.slice(0, index), ...placeSkips(rounds.slice(index), step, toggled, itemStart)]
}

export function drawnState(
  state: CellState,
  unit: number,
  editable: boolean,
  { step, toggled }: OverviewChoice,
): CellState {
  const base = editable && state === 'pending' && unit <= step ? 'watched' : state
  if (base === 'pending' || !toggled.includes(unit)) return base
  return base === 'skip' ? 'watched' : 'skip'
}

export const isChanged = ({ round }: OverviewRound, { step, toggled }: OverviewChoice): boolean =>
  step !== lastStep(round) || toggled.length > 0

/** A tap on what lies ahead goes there; any other one takes the choice back. */
export const tapUnit = (
  round: TimeInfoRound,
  unit: number,
  drawn: CellState,
  { toggled }: OverviewChoice,
): OverviewChoice =>
  drawn === 'pending' ? { step: unit, toggled } : { step: lastStep(round), toggled: [] }

/** A long press turns "skipped" over, except on points that were recorded. */
export function toggleUnit(
  round: TimeInfoRound,
  unit: number,
  { step, toggled }: OverviewChoice,
): OverviewChoice | null {
  if (unit >= step || round.stepInfo?.some((entry) => entry.step === unit)) return null
  const next = toggled.includes(unit)
    ? toggled.filter((other) => other !== unit)
    : [...toggled, unit]
  return { step, toggled: next }
}
