import { COMMON } from '@/constants/common'
import type { ItemType } from '@/types/item'

/** The item types that the calendar shows; never empty. */
export type CalendarTypes = readonly ItemType[]

export const ALL_CALENDAR_TYPES: CalendarTypes = [
  COMMON.BOOK,
  COMMON.MOVIE,
  COMMON.SOUND,
  COMMON.SHOW,
  COMMON.ENTERTAINMENT,
]

/** Reads a stored choice; without a valid type in it all are chosen. */
export function normalizeCalendarTypes(value: unknown): CalendarTypes {
  const chosen = Array.isArray(value)
    ? ALL_CALENDAR_TYPES.filter((type) => value.includes(type))
    : []
  return chosen.length > 0 ? chosen : ALL_CALENDAR_TYPES
}

/** The last chosen type stays. */
export function toggleCalendarType(types: CalendarTypes, type: ItemType): CalendarTypes {
  if (!types.includes(type)) return [...types, type]
  return types.length > 1 ? types.filter((other) => other !== type) : types
}

/** An event, or a note with the work that it is about. */
interface TypedEntry {
  type?: number
  itemInfo?: { type?: number }
}

const isChosen = (types: CalendarTypes, { itemInfo, type }: TypedEntry): boolean =>
  types.some((chosen) => chosen === (itemInfo ? itemInfo.type : type))

export const filterCalendarItems = <E extends TypedEntry>(
  items: readonly E[],
  types: CalendarTypes,
): E[] => items.filter((item) => isChosen(types, item))

interface Dot {
  type: number
  color: string
}

/** What a day shows: each work once, the newest first. */
export interface Marking<E> {
  items: E[]
  item: E
  itemCount: number
  /** One for each item type. */
  dots?: Dot[]
}

/** By day key. */
export type MonthMarks<E> = Readonly<Record<string, Marking<E>>>
/** By month, 1 to 12. */
export type YearMarks<E> = Readonly<Record<number, MonthMarks<E>>>

function filterMonth<E extends TypedEntry>(month: MonthMarks<E>, types: CalendarTypes) {
  const kept: Record<string, Marking<E>> = {}
  for (const [key, marking] of Object.entries(month)) {
    const items = filterCalendarItems(marking.items, types)
    if (items.length === 0) continue
    const dots = marking.dots?.filter(({ type }) => types.some((chosen) => chosen === type))
    kept[key] = { ...marking, items, item: items[0], itemCount: items.length, dots }
  }
  return kept
}

export const filterCalendarMarks = <E extends TypedEntry>(
  marks: YearMarks<E>,
  types: CalendarTypes,
): YearMarks<E> =>
  Object.fromEntries(
    Object.entries(marks).map(([month, days]) => [month, filterMonth(days, types)]),
  )
