/*
 * Puts a record filter into words, one chip for each field that is active. Each field is paired
 * with its text, or with false when it does not filter, and the false ones are dropped at the end.
 * Names of channels, labels and groups are looked up by id in the catalogue.
 */
import { builtKey, type Translate } from '@/i18n/i18n'
import { getKeyByMode } from '@/utils/item-types'
import { passText } from '@/utils/rounds'
import type { LabelCatalogue, Named } from '@/views/records/label-catalogue'
import { FILTER_UNSET, isActive, type RecordFilter } from '@/views/records/record-filter'

interface FilterChip {
  /**
   * Tells which part of the filter a tap takes back. No two chips share a field, so it also serves
   * as the key in the list.
   */
  field: keyof RecordFilter
  text: string
}

/** One that was deleted since shows its id. */
const nameOf = (list: readonly Named[], id: string): string =>
  list.find((entry) => entry.id === id)?.content ?? id

/** What the list is filtered by, in words. */
export function filterChips(
  filter: RecordFilter,
  { channels, labels, groups }: LabelCatalogue,
  t: Translate,
): FilterChip[] {
  const { selectYear, type, mode, thumb, itemChannel, itemShia, itemLabel, itemGroup } = filter
  // The order here is the order on screen. A type may be a key or a number, and a number is turned
  // into its key first: 2 ends up as the text of the film tab.
  const chips: [keyof RecordFilter, string | false][] = [
    ['selectYear', isActive(selectYear) && String(selectYear)],
    [
      'type',
      isActive(type) && t(builtKey(`tab_${typeof type === 'string' ? type : getKeyByMode(type)}`)),
    ],
    ['mode', isActive(mode) && t(mode)],
    [
      'thumb',
      isActive(thumb) && (thumb === FILTER_UNSET ? t('record_filter_unrated') : `★${thumb}`),
    ],
    [
      'itemChannel',
      isActive(itemChannel) &&
        (itemChannel === FILTER_UNSET
          ? t('record_filter_no_channel')
          : nameOf(channels, itemChannel)),
    ],
    ['itemShia', isActive(itemShia) && passText(itemShia)],
    [
      'itemLabel',
      isActive(itemLabel) &&
        (itemLabel === FILTER_UNSET ? t('record_filter_no_label') : nameOf(labels, itemLabel)),
    ],
    ['itemGroup', isActive(itemGroup) && nameOf(groups, itemGroup)],
  ]
  return chips.flatMap(([field, text]) => (text ? [{ field, text }] : []))
}
