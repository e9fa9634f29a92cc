/*
 * Applies the shared sort helpers to records: it names the fields that can be sorted by, gives
 * them their looks and reads their values. Sorts and fields come in as unknown and are checked
 * against the list of fields, so a stored or missing sort ends up as a usable one.
 */
import type { TextKey, Translate } from '@/i18n/i18n'
import type { IconName } from '@/kit/icons/Icon'
import { compare } from '@/utils/lists'
import {
  chooseSortField,
  isUsualSort,
  readSort,
  type Sort,
  sortByPlace,
  sortIcon,
  sortSheet,
} from '@/utils/sorts'
import {
  parseRecordTimestamp,
  type RecordValues,
  resolveThumb,
} from '@/views/records/record-values'

/**
 * The order of the rows in the sort sheet, where a tap is told by its index. The field type is
 * derived from it.
 */
export const RECORD_SORT_FIELDS = ['createdAt', 'stime', 'etime', 'thumb'] as const

type RecordSortField = (typeof RECORD_SORT_FIELDS)[number]
export type RecordSort = Sort<RecordSortField>

/**
 * Typed by field, so a field added above does not compile until it has a label and an icon here.
 */
const LOOKS: Record<RecordSortField, { label: TextKey; icon: IconName }> = {
  createdAt: { label: 'record_sort_created_at', icon: 'clock-outline' },
  stime: { label: 'record_sort_stime', icon: 'calendar-start' },
  etime: { label: 'record_sort_etime', icon: 'calendar-check-outline' },
  thumb: { label: 'record_sort_thumb', icon: 'star-outline' },
}

export const normalizeRecordSort = (sort: unknown): RecordSort => readSort(RECORD_SORT_FIELDS, sort)

/**
 * Normalizing nothing gives the usual sort, createdAt descending.
 */
export const DEFAULT_RECORD_SORT = normalizeRecordSort(undefined)

export const isDefaultRecordSort = (sort: unknown) => isUsualSort(RECORD_SORT_FIELDS, sort)

/**
 * The present field turns round, another one starts descending: thumb after createdAt ascending
 * gives thumb descending.
 */
export const selectRecordSortField = (sort: unknown, field: unknown): RecordSort =>
  chooseSortField(RECORD_SORT_FIELDS, sort, field)

export const getRecordSortIconName = (sort: unknown) => sortIcon(normalizeRecordSort(sort))

export const buildRecordSortSheetConfig = (sort: unknown, t: Translate) =>
  sortSheet(RECORD_SORT_FIELDS, sort, (field) => ({
    label: t(LOOKS[field].label),
    icon: LOOKS[field].icon,
  }))

/**
 * Thumbs are brought to one scale before they are compared; the other fields are times and are
 * parsed.
 */
const sortValue = (record: RecordValues, field: RecordSortField) =>
  field === 'thumb' ? resolveThumb(record.thumb) : parseRecordTimestamp(record[field])

/**
 * Returns a new array. The time of adding is passed along to settle equal places, then id and shua
 * do, with a missing id read as '' and a missing shua as 0.
 */
export function sortRecords<T extends RecordValues>(records: readonly T[], sort: unknown): T[] {
  const used = normalizeRecordSort(sort)
  return sortByPlace(
    records,
    used,
    (record) => ({
      value: sortValue(record, used.field),
      added: parseRecordTimestamp(record.createdAt),
    }),
    (a, b) => compare(a.id ?? '', b.id ?? '') || (a.shua ?? 0) - (b.shua ?? 0),
  )
}
