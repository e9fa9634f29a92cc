import type { TextKey, Translate } from '@/i18n/i18n'
import type { IconName } from '@/kit/icons/Icon'
import { compare } from '@/utils/lists'
import type { ActionSheetOption } from '@/utils/overlays'
import {
  parseRecordTimestamp,
  type RecordValues,
  resolveThumb,
} from '@/views/records/record-values'

export const RECORD_SORT_FIELDS = ['createdAt', 'stime', 'etime', 'thumb'] as const
export const RECORD_SORT_ORDERS = ['desc', 'asc'] as const

export type RecordSortField = (typeof RECORD_SORT_FIELDS)[number]
export type RecordSortOrder = (typeof RECORD_SORT_ORDERS)[number]

export interface RecordSort {
  field: RecordSortField
  order: RecordSortOrder
}

export const DEFAULT_RECORD_SORT: Readonly<RecordSort> = Object.freeze({
  field: 'createdAt',
  order: 'desc',
})

const LOOKS: Record<RecordSortField, { label: TextKey; icon: IconName }> = {
  createdAt: { label: 'record_sort_created_at', icon: 'clock-outline' },
  stime: { label: 'record_sort_stime', icon: 'calendar-start' },
  etime: { label: 'record_sort_etime', icon: 'calendar-check-outline' },
  thumb: { label: 'record_sort_thumb', icon: 'star-outline' },
}

const isOneOf = <T>(list: readonly T[], value: unknown): value is T => list.some((v) => v === value)

/** Reads what was stored or handed over; an unknown field gives the default. */
export function normalizeRecordSort(sort: unknown): RecordSort {
  const { field, order } = (sort ?? {}) as Partial<Record<keyof RecordSort, unknown>>
  if (!isOneOf(RECORD_SORT_FIELDS, field)) return { ...DEFAULT_RECORD_SORT }
  return { field, order: isOneOf(RECORD_SORT_ORDERS, order) ? order : 'desc' }
}

export function isDefaultRecordSort(sort: unknown): boolean {
  const { field, order } = normalizeRecordSort(sort)
  return field === DEFAULT_RECORD_SORT.field && order === DEFAULT_RECORD_SORT.order
}

/** The sort after a field was chosen: the present one turns round, another one starts with its largest. */
export function selectRecordSortField(sort: unknown, field: unknown): RecordSort {
  const current = normalizeRecordSort(sort)
  if (!isOneOf(RECORD_SORT_FIELDS, field)) return current
  return { field, order: field === current.field && current.order === 'desc' ? 'asc' : 'desc' }
}

export const getRecordSortIconName = (sort: unknown) =>
  normalizeRecordSort(sort).order === 'asc' ? 'sort-ascending' : 'sort-descending'

/** What the action sheet shows; the field at the chosen position goes to selectRecordSortField. */
export function buildRecordSortSheetConfig(
  sort: unknown,
  translate: Translate,
): { selectedIndex: number; options: ActionSheetOption[] } {
  const { field: current } = normalizeRecordSort(sort)
  return {
    selectedIndex: RECORD_SORT_FIELDS.indexOf(current),
    options: RECORD_SORT_FIELDS.map((field) => ({
      label: translate(LOOKS[field].label),
      icon: LOOKS[field].icon,
      ...(field === current && { rightIcon: getRecordSortIconName(sort) }),
    })),
  }
}

export const getRecordSortValue = (record: RecordValues, field: RecordSortField) =>
  field === 'thumb' ? resolveThumb(record.thumb) : parseRecordTimestamp(record[field])

interface SortKeys {
  value: number | null
  created: number | null
  id: string
  shua: number
}

const keysOf = (record: RecordValues, field: RecordSortField): SortKeys => ({
  value: getRecordSortValue(record, field),
  created: parseRecordTimestamp(record.createdAt),
  id: record.id ?? '',
  shua: record.shua ?? 0,
})

/** Records without a value come last in both orders. */
function compareValues(a: number | null, b: number | null, order: RecordSortOrder): number {
  if (a === null || b === null) return Number(a === null) - Number(b === null)
  return order === 'asc' ? a - b : b - a
}

const compareKeys = (a: SortKeys, b: SortKeys, order: RecordSortOrder): number =>
  compareValues(a.value, b.value, order) ||
  compareValues(a.created, b.created, 'desc') ||
  compare(a.id, b.id) ||
  a.shua - b.shua

export function compareRecords(a: RecordValues, b: RecordValues, sort: unknown): number {
  const { field, order } = normalizeRecordSort(sort)
  return compareKeys(keysOf(a, field), keysOf(b, field), order)
}

export function sortRecords<T extends RecordValues>(
  records: readonly T[] | null | undefined,
  sort: unknown,
): T[] {
  const { field, order } = normalizeRecordSort(sort)
  // Dates are read once for each record and not at each comparison.
  return (records ?? [])
    .map((record) => ({ record, keys: keysOf(record, field) }))
    .sort((a, b) => compareKeys(a.keys, b.keys, order))
    .map(({ record }) => record)
}
