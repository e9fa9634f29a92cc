import { COMMON } from '@/constants/common'
import type { TableQuery } from '@/db/sql-builder'
import type { ItemType, Stage, TypeKey } from '@/types/item'
import { STAGES } from '@/utils/rounds'
import { OLD_THUMBS } from '@/utils/thumb'

/** Any value: the field does not restrict. */
export const FILTER_ALL = -1
/** Records that have no rating, no label or no channel. */
export const FILTER_UNSET = 'unset'
/** Any status; -1 is itself a status. */
export const FILTER_STATUS_ALL = -2

export const RECORD_TYPES = COMMON.TABS

type All = typeof FILTER_ALL
type Unset = typeof FILTER_UNSET

/** The filter that a user sets on a list of records. */
export interface RecordFilter {
  selectYear: All | number
  type: All | TypeKey | ItemType
  mode: All | Stage
  /** A number of stars. */
  thumb: All | Unset | number
  /** How many times a work was read. */
  itemShia: All | number
  itemLabel: All | Unset | string
  itemChannel: All | Unset | string
  itemGroup: All | string
}

const EMPTY: RecordFilter = {
  selectYear: FILTER_ALL,
  type: FILTER_ALL,
  mode: FILTER_ALL,
  thumb: FILTER_ALL,
  itemShia: FILTER_ALL,
  itemLabel: FILTER_ALL,
  itemChannel: FILTER_ALL,
  itemGroup: FILTER_ALL,
}

export const createEmptyRecordFilter = (): RecordFilter => ({ ...EMPTY })

/** A field without a value, or with that of "any", imposes nothing. */
export const isActive = <T>(value: T): value is Exclude<T, All | null | undefined | ''> =>
  value != null && value !== '' && value !== FILTER_ALL

export const countActiveRecordFilters = (filter: Partial<RecordFilter> | null | undefined) =>
  (Object.keys(EMPTY) as (keyof RecordFilter)[]).filter((field) => isActive(filter?.[field])).length

/** What a screen that shows a filtered list may be opened with. */
export interface RecordFilterParams {
  type?: string
  mode?: string
  year?: number | string
  thumb?: Unset | number | string
  shia?: number | string
  label?: string
  channel?: string
  group?: string
}

const positive = (value: number | string | undefined): number => {
  const number = isActive(value) ? Number(value) : FILTER_ALL
  return Number.isFinite(number) && number > 0 ? number : FILTER_ALL
}

/** Callers name the type under "mode" and the mode under "type", or the other way round. */
export function resolveInitialRecordFilter(
  params: RecordFilterParams | null | undefined,
): RecordFilter {
  const { type, mode, year, thumb, shia, label, channel, group } = params ?? {}
  const firstOf = <T extends string>(keys: readonly T[], ...names: (string | undefined)[]) =>
    names.map((name) => keys.find((key) => key === name)).find(Boolean) ?? FILTER_ALL
  return {
    selectYear: positive(year),
    type: firstOf(RECORD_TYPES, mode, type),
    mode: firstOf(STAGES, type, mode),
    thumb: thumb === FILTER_UNSET ? FILTER_UNSET : positive(thumb),
    itemShia: positive(shia),
    itemLabel: label || FILTER_ALL,
    itemChannel: channel || FILTER_ALL,
    itemGroup: group || FILTER_ALL,
  }
}

/** The ratings that are stored for a choice of stars; null when it imposes nothing. */
function storedThumbs(thumb: Unset | number): number[] | null {
  if (thumb === FILTER_UNSET) return [-1]
  if (!(thumb > 0)) return null
  // Half a star of the old kind is found by no choice.
  const old = [...OLD_THUMBS].filter(([, stars]) => stars === thumb && stars >= 1)
  return [thumb * 10, ...old.map(([code]) => code)]
}

/** Lets the database leave out what has another rating. */
export function buildThumbQueryCondition(
  query: TableQuery<'user_items'>,
  thumb: Unset | number,
): TableQuery<'user_items'> {
  const codes = storedThumbs(thumb)
  return codes ? query.where('thumb', 'in', codes) : query
}
