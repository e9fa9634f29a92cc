import type { TextKey } from '@/i18n/i18n'

import type { TimeInfoRound } from '@/types/record'
import { checkTime } from '@/utils/dates'
import type { RoundPoint } from '@/utils/rounds'

type Point = Pick<RoundPoint, 'type'>

/**
 * A work that was added with one date has it twice, and the two move together. Only an earlier start
 * stands for itself: so a user tells when the work was begun.
 */
export function movesBothDates(
  { stime, etime }: TimeInfoRound,
  { type }: Point,
  time: string,
): boolean {
  const date = checkTime(stime)
  if (type === 'step' || !date || date !== checkTime(etime)) return false
  return type === 'etime' || (checkTime(time) || 0) > date
}

/** Why a point of a round cannot be at that time; null when it can. */
export function pointDateError(round: TimeInfoRound, point: Point, time: string): TextKey | null {
  if (movesBothDates(round, point, time)) return null
  const { type } = point
  const at = checkTime(time) || 0
  const start = checkTime(round.stime) || 0
  const end = checkTime(round.etime) || Number.POSITIVE_INFINITY
  if (type === 'stime') return at > end ? 'work_start_after_end' : null
  if (at < start) return 'work_before_start'
  return type === 'step' && at > end ? 'work_step_after_end' : null
}
