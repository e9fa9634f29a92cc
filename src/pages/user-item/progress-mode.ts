import { COMMON } from '@/constants/common'
import { builtKey, type Translate } from '@/i18n/i18n'
import type { UserItemAction } from '@/state/hand-over'
import type { TimeInfoRound, UserItem } from '@/types/record'
import { getKeyByMode } from '@/utils/item-types'
import { displayTotal, getRecordTimeInfo, isValidTime, savedStep } from '@/utils/rounds'

/** What the current round of a record is up to. */
export function progressMode(
  item: Pick<UserItem, 'status' | 'stime' | 'etime' | 'timeInfo'>,
): UserItemAction['mode'] {
  if (item.status !== COMMON.NORMAL) return 'archived'
  const [round = {}] = getRecordTimeInfo(item)
  if (round.total) return savedStep(round) === displayTotal(round) ? 'finished' : 'progress'
  return isValidTime(item.etime) ? 'finished' : 'normal'
}

/** "Start" or "finish", in Chinese with the word of the type. */
export function actionLabel(
  key: 'record_start' | 'record_finish',
  { type }: Pick<UserItem, 'type'>,
  t: Translate,
): string {
  const suffix = t(['record_action_suffix', builtKey(`record_${getKeyByMode(type)}`)])
  return `${t(key)}${suffix}`.trim()
}

export interface ProgressInput {
  current: string
  total: string
  unit: string
  infinity: boolean
}

/** What the progress dialog shows of a round that stands at a step. */
export const progressInput = (
  { total, unit = '', infinity = false }: TimeInfoRound,
  step: number,
): ProgressInput => ({ current: String(step), total: String(total || 1), unit, infinity })

/** What is wrong with the numbers of the progress dialog, if anything; `step` is where the round stands. */
export function progressError({ current, total, infinity }: ProgressInput, step: number) {
  const [at, end] = [Number(current), Number(total)]
  if (at < step || (!infinity && end < at)) return 'record_progress_error_1'
  if (end <= 0 || (!infinity && end < step)) return 'record_progress_error_2'
  return null
}
