import { builtKey, type Translate } from '@/i18n/i18n'
import { type RgbArray, rgbToHex } from '@/utils/colors'
import { getKeyByMode } from '@/utils/item-types'
import { stageOf } from '@/utils/rounds'
import type { RecordItem } from './record-item'

export interface RowProgress {
  /** The last step that the current round has reached. */
  step: number
  total: number
  unit?: string
  /** The work goes on without an end. */
  infinity: boolean
}

/** Only a round that is under way and has a total shows progress. */
export function resolveProgress(item: RecordItem, progressBarMode: number = 1): RowProgress | null {
  const round = item.timeInfo[0]
  if (!round?.total || item.shua || progressBarMode === 0) return null
  if (stageOf(round) !== 'doing') return null
  return {
    step: round.stepInfo?.at(-1)?.step ?? 0,
    total: round.total,
    unit: round.unit,
    infinity: round.infinity === true,
  }
}

/** The colours of a whole bar and their places. */
const STOPS: readonly [place: number, color: RgbArray][] = [
  [0, [120, 144, 212]],
  [0.5, [71, 113, 201]],
  [1, [90, 80, 178]],
]

const between = (from: RgbArray, to: RgbArray, share: number): RgbArray => {
  const at = (channel: 0 | 1 | 2) => from[channel] + (to[channel] - from[channel]) * share
  return [at(0), at(1), at(2)]
}

const hex = ([r, g, b]: RgbArray): string => rgbToHex(r, g, b).toLowerCase()

/** The filled part of a bar, which shows only its stretch of the whole bar's colours. */
export function progressGradient(step: number, total: number) {
  const percent = Math.min(100, Math.ceil((step * 100) / (total || 1)))
  const end = percent / 100
  const colors: string[] = []
  const locations: number[] = []
  for (const [i, [place, color]] of STOPS.entries()) {
    if (place < end) {
      colors.push(hex(color))
      locations.push(place / end)
      continue
    }
    const [before, earlier] = STOPS[Math.max(0, i - 1)] ?? [place, color]
    const share = place === before ? 0 : (end - before) / (place - before)
    colors.push(hex(between(earlier, color, share)))
    locations.push(1)
    break
  }
  if (colors.length < 2) {
    colors.unshift(hex(STOPS[0][1]))
    locations.unshift(0)
  }
  return { width: `${percent}%` as const, colors, locations }
}

/** Up to where an endless work was read, such as "读完第 12 部分". */
export function infinityProgressText(
  { type }: Pick<RecordItem, 'type'>,
  { step, unit }: Pick<RowProgress, 'step' | 'unit'>,
  t: Translate,
): string {
  const key = getKeyByMode(type)
  const action = t([builtKey(`record_${key}_action`), 'record_book_action']).trim()
  return t('record_progress_infinity_done', {
    action,
    count: step,
    unit: unit || t([builtKey(`record_unit_default_${key}`), 'record_unit_default']),
  }).trim()
}
