import type { ItemType } from '@/types/item'
import type { TimeInfoRound } from '@/types/record'
import { getKeyByMode } from '@/utils/item-types'
import { getStepInfo } from '@/utils/steps'
import { exNumToChineseSimple } from '@/utils/text'
import { builtKey, i18n, type Translate, t } from './i18n'

interface Extent {
  episodes?: number
  duration?: number
  page?: number
}

/** How long a work is, in the unit that fits it. */
export function getDurationWithUnit({ episodes = 0, duration, page }: Extent): string {
  if (episodes > 1) return episodes + t('episode_unit')
  if (duration) return duration + t('duration_unit')
  return page ? page + t('page_unit') : ''
}

/** The step numbers that were left out, to stand behind a step's text. */
export function getStepSkipText(skipped: readonly number[] | null | undefined): string {
  if (!skipped?.length) return ''
  return t('record_step_skipped', { list: [...skipped].sort((a, b) => a - b).join('、') })
}

/** A number as the texts write it: Chinese ones in numerals. */
export const numeral = (n: number): string =>
  i18n.language === 'en' ? String(n) : exNumToChineseSimple(n)

/** Which reading or viewing of a work it is: "二刷", "View 2". */
export const roundLabel = (number: number, translate: Translate): string =>
  translate('share_user_item_round', { round: numeral(number) })

/** Who can read a note. A note's type is the index into these values. */
export const getFeedType = (translate: Translate) => ({
  FEED_PUBLIC: translate('feed_type_open'),
  FEED_SELF: translate('feed_type_own'),
})

function recordWords(type: ItemType, translate: Translate) {
  const key = getKeyByMode(type)
  const verb = key === 'all' ? '' : translate(builtKey(`record_${key}`))
  const action = translate([builtKey(`record_${key}_action`), 'record_progress_current'])
  return {
    start: (translate('record_start') + verb).trim(),
    complete: (translate('record_complete') + verb).trim(),
    step: action + translate('record_gap'),
    unit: translate([builtKey(`record_unit_default_${key}`), 'record_unit_default']),
  }
}

export type RecordWords = ReturnType<typeof recordWords>

/** The words for what happens with works of a type, each looked up once for however many works. */
export function getRecordWords(translate: Translate): (type: ItemType) => RecordWords {
  const known = new Map<ItemType, RecordWords>()
  return (type) => {
    const words = known.get(type) ?? recordWords(type, translate)
    known.set(type, words)
    return words
  }
}

/** What a step of a round covers, such as "读完第4~7集". */
export const getStepText = (
  words: RecordWords,
  { stepInfo, unit }: Pick<TimeInfoRound, 'stepInfo' | 'unit'>,
  index: number,
): string => words.step + getStepInfo(stepInfo ?? [], index) + (unit || words.unit)
