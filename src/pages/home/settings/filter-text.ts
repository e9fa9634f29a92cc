/*
 * Turns a filter into a short text and defines the filter that holds nothing back. Fields left at
 * their open value add no words, so the text names only what narrows the list.
 */
import { builtKey, type TextKey, type Translate } from '@/i18n/i18n'
import type { HeadTabFilter } from '@/types/head-tab'
import { passText } from '@/utils/rounds'
import type { Named } from '@/views/records/label-catalogue'
import { FILTER_ALL, FILTER_STATUS_ALL, FILTER_UNSET } from '@/views/records/record-filter'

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

interface FilterNames {
  labels: readonly Named[]
  channels: readonly Named[]
}

/**
 * Typed over all three statuses, so a new one without a text does not compile.
 */
export const STATUS_TEXTS: Record<0 | 1 | -1, TextKey> = {
  0: 'record_normal',
  1: 'record_archive',
  [-1]: 'record_giveup',
}

const nameOf = (list: readonly Named[], id: string): string | undefined =>
  list.find((entry) => entry.id === id)?.content

/** The choice in a few words; a label or channel that is gone adds none. */
export function describeFilter(
  { status, type, mode, year, thumb, shia, channel, label }: HeadTabFilter,
  { labels, channels }: FilterNames,
  t: Translate,
): string {
  // The order here is the order of the words, with the channel ahead of the label. Status is
  // compared with its own open value and not tested for truth, since 0 is a real status.
  const parts = [
    status !== FILTER_STATUS_ALL && t(STATUS_TEXTS[status]),
    type !== FILTER_ALL && t(builtKey(`tab_${type}`)),
    mode !== FILTER_ALL && t(mode),
    year !== FILTER_ALL && String(year),
    thumb === FILTER_UNSET ? t('record_filter_unrated') : thumb !== FILTER_ALL && `🌟${thumb}`,
    shia !== FILTER_ALL && passText(shia),
    channel === FILTER_UNSET
      ? t('record_filter_no_channel')
      : channel !== FILTER_ALL && nameOf(channels, channel),
    label === FILTER_UNSET
      ? t('record_filter_no_label')
      : label !== FILTER_ALL && nameOf(labels, label),
  ]
  // Drops the false of open fields and the undefined of names not found. If nothing is left, the
  // text for all stands in, even when a deleted label was chosen.
  return parts.filter(Boolean).join('、') || t('all')
}
