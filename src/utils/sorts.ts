import type { ActionSheetOption } from './overlays'

/** What a list can be sorted by; the first one is the usual. */
type Fields<F> = readonly [F, ...F[]]

export interface Sort<F> {
  field: F
  order: 'desc' | 'asc'
}

/** Reads what was stored or handed over; an unknown field gives the usual sort. */
export function readSort<F extends string>(fields: Fields<F>, sort: unknown): Sort<F> {
  const { field, order } = (sort ?? {}) as Partial<Record<keyof Sort<F>, unknown>>
  const known = fields.find((name) => name === field)
  return { field: known ?? fields[0], order: known && order === 'asc' ? 'asc' : 'desc' }
}

export function isUsualSort<F extends string>(fields: Fields<F>, sort: unknown): boolean {
  const { field, order } = readSort(fields, sort)
  return field === fields[0] && order === 'desc'
}

/** The sort after a field was chosen: the present one turns round, another one starts with its largest. */
export function chooseSortField<F extends string>(
  fields: Fields<F>,
  sort: unknown,
  chosen: unknown,
): Sort<F> {
  const now = readSort(fields, sort)
  const field = fields.find((name) => name === chosen)
  if (!field) return now
  return { field, order: field === now.field && now.order === 'desc' ? 'asc' : 'desc' }
}

export const sortIcon = ({ order }: Sort<string>) =>
  order === 'asc' ? 'sort-ascending' : 'sort-descending'

/** What the action sheet shows; the field at the chosen position goes to `chooseSortField`. */
export function sortSheet<F extends string>(
  fields: Fields<F>,
  sort: unknown,
  optionOf: (field: F) => ActionSheetOption,
): { selectedIndex: number; options: ActionSheetOption[] } {
  const now = readSort(fields, sort)
  return {
    selectedIndex: fields.indexOf(now.field),
    options: fields.map((field) => ({
      ...optionOf(field),
      ...(field === now.field && { rightIcon: sortIcon(now) }),
    })),
  }
}

/** Where an entry belongs, by its value under the field and then by its age. */
interface Place {
  value: number | null
  added: number | null
}

/** A missing value comes last in both orders. */
function compareValues(a: number | null, b: number | null, order: Sort<string>['order']): number {
  if (a === null || b === null) return Number(a === null) - Number(b === null)
  return order === 'asc' ? a - b : b - a
}

/** A sorted copy; of what is alike the newest comes first, then what `compareRest` says. */
export function sortByPlace<T>(
  entries: readonly T[],
  { order }: Sort<string>,
  placeOf: (entry: T) => Place,
  compareRest: (a: T, b: T) => number = () => 0,
): T[] {
  return (
    entries
      // Read once for each entry and not at each comparison.
      .map((entry) => ({ entry, place: placeOf(entry) }))
      .sort(
        (a, b) =>
          compareValues(a.place.value, b.place.value, order) ||
          compareValues(a.place.added, b.place.added, 'desc') ||
          compareRest(a.entry, b.entry),
      )
      .map(({ entry }) => entry)
  )
}
