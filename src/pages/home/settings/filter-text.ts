import { FILTER_ALL, FILTER_STATUS_ALL, FILTER_UNSET } from '@/components/record-view/record-filter'
import { builtKey, type TextKey, type Translate } from '@/i18n/i18n'
import type { HeadTabFilter } from '@/state/user-setting'
import { exNumToChineseSimple } from '@/utils/text'

/** What a new filter begins with: it lets every work through. */
export const OPEN_FILTER: HeadTabFilter = {
  year: FILTER_ALL,
  type: FILTER_ALL,
  status: FILTER_STATUS_ALL,
  mode: FILTER_ALL,
  thumb: FILTER_ALL,
  shia: FILTER_ALL,
  label: FILTER_ALL,
  channel: FILTER_ALL,
  desc: '',
}

/** A label or channel to choose. */
export interface Named {
  id: string
  content: string
}

export interface FilterNames {
  labels: readonly Named[]
  channels: readonly Named[]
}

export const STATUS_TEXTS: Record<0 | 1 | -1, TextKey> = {
  0: 'record_normal',
  1: 'record_archive',
  [-1]: 'record_giveup',
}

export const passesText = (count: number): string => `${exNumToChineseSimple(count)}刷`

const nameOf = (list: readonly Named[], id: string): string | undefined =>
  list.find((entry) => entry.id === id)?.content

/** The choice in a few words; a label or channel that is gone adds none. */
export function describeFilter(
  { status, type, mode, year, thumb, shia, channel, label }: HeadTabFilter,
  { labels, channels }: FilterNames,
  t: Translate,
): string {
  const parts = [
    status !== FILTER_STATUS_ALL && t(STATUS_TEXTS[status]),
    type !== FILTER_ALL && t(builtKey(`tab_${type}`)),
    mode !== FILTER_ALL && t(mode),
    year !== FILTER_ALL && String(year),
    thumb === FILTER_UNSET ? t('record_filter_unrated') : thumb !== FILTER_ALL && `🌟${thumb}`,
    shia !== FILTER_ALL && passesText(shia),
    channel === FILTER_UNSET
      ? t('record_filter_no_channel')
      : channel !== FILTER_ALL && nameOf(channels, channel),
    label === FILTER_UNSET
      ? t('record_filter_no_label')
      : label !== FILTER_ALL && nameOf(labels, label),
  ]
  return parts.filter(Boolean).join('、') || t('all')
}

const YEARS = 20
const NEAR_YEARS = 5

/** The years to choose from, newest first: some at hand, the others on a wheel. */
export function filterYears(current: number): { near: number[]; older: number[] } {
  const years = Array.from({ length: YEARS }, (_, ago) => current - ago)
  return { near: years.slice(0, NEAR_YEARS), older: years.slice(NEAR_YEARS) }
}
