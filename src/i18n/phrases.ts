import { exNumToChineseSimple } from '@/utils/text'
import { i18n, type Translate, t } from './i18n'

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
