import { type DateInput, toMillis } from './days'

/** Fills the last row of a grid of n columns with the same empty entry. */
export function fillWrap<T>(
  list: readonly T[],
  n: number,
  filler: Partial<T> = {},
): (T | Partial<T>)[] {
  const missing = (n - (list.length % n)) % n
  return [...list, ...Array<Partial<T>>(missing).fill(filler)]
}

const member = (value: unknown, key: string): unknown =>
  typeof value === 'object' && value !== null ? (value as Record<string, unknown>)[key] : undefined

function timeOf(entry: object, key: string): number {
  const dates = [member(entry, key), member(member(entry, 'info'), key), member(entry, 'createdAt')]
  for (const date of dates) {
    const time = toMillis(date as DateInput)
    if (time) return time
  }
  // Rounds without an end are still running: nothing is newer.
  return Number.POSITIVE_INFINITY
}

/** For `sort`, smallest first: numbers, infinite ones too, and texts by their characters' codes. */
export const compare = <T extends number | string>(a: T, b: T): number =>
  a === b ? 0 : a < b ? -1 : 1

/** As many rows as the store takes well at once. */
const BATCH = 500

/** A long list in parts, in its order. */
export function* batches<T>(list: readonly T[], size = BATCH): Generator<T[]> {
  for (let start = 0; start < list.length; start += size) yield list.slice(start, start + size)
}

/** Puts the value into the key's list, which is new with the first. */
export function append<K, V>(lists: Map<K, V[]>, key: K, value: V): void {
  const list = lists.get(key)
  if (list) list.push(value)
  else lists.set(key, [value])
}

/** Sorts the list itself, newest first by the date under the key, else by its creation. */
export function sortBookListByDateTime<T extends object>(list: T[], key: string): T[] {
  const dated = list.map((entry) => ({
    entry,
    time: timeOf(entry, key),
    title: String(member(entry, 'title') ?? ''),
  }))
  dated.sort((a, b) => compare(b.time, a.time) || compare(b.title, a.title))
  dated.forEach(({ entry }, i) => {
    list[i] = entry
  })
  return list
}
