import type { Words } from '@/i18n/own-words'
import type { TimeInfoRound } from '@/types/record'
import { toMillis } from '@/utils/days'
import type { RoundPoint } from '@/utils/rounds'

const AFTER_END: Words = {
  en: 'The start cannot be later than the finish',
  zh_cn: '开始时间不能晚于结束时间',
  zh_tw: '開始時間不能晚於結束時間',
}
const BEFORE_START: Words = {
  en: 'This cannot be earlier than the start',
  zh_cn: '不能早于开始时间',
  zh_tw: '不能早於開始時間',
}
const STEP_AFTER_END: Words = {
  en: 'A step cannot be later than the finish',
  zh_cn: '进度时间不能晚于结束时间',
  zh_tw: '進度時間不能晚於結束時間',
}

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
export function pointDateError(round: TimeInfoRound, point: Point, time: string): Words | null {
  if (movesBothDates(round, point, time)) return null
  const { type } = point
  const at = toMillis(time)
  const start = toMillis(round.stime)
  const end = toMillis(round.etime) || Number.POSITIVE_INFINITY
  if (type === 'stime') return at > end ? AFTER_END : null
  if (at < start) return BEFORE_START
  return type === 'step' && at > end ? STEP_AFTER_END : null
}
