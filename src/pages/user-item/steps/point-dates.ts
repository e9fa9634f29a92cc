import type { TextKey } from '@/i18n/i18n'
import type { TimeInfoRound } from '@/types/record'
import { toMillis } from '@/utils/days'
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
  const date = toMillis(stime)
  if (type === 'step' || !date || date !== toMillis(etime)) return false
  return type === 'etime' || toMillis(time) > date
}

/** Why a point of a round cannot be at that time; null when it can. */
export function pointDateError(round: TimeInfoRound, point: Point, time: string): TextKey | null {
  if (movesBothDates(round, point, time)) return null
  const { type } = point
  const at = toMillis(time)
  const start = toMillis(round.stime)
  const end = toMillis(round.etime) || Number.POSITIVE_INFINITY
  if (type === 'stime') return at > end ? 'work_start_after_end' : null
  if (at < start) return 'work_before_start'
  return type === 'step' && at > end ? 'work_step_after_end' : null
}
