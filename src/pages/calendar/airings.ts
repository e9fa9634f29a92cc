/*
 * Sorts airings into years, months and days for the grids, and picks out those of one period. Both
 * work on date keys of the form YYYY-MM-DD and keep the order of the list they are given.
 */
import { formatDateKey } from '@/utils/days'
import type { Marking, YearMarks } from '@/views/calendar/calendar-types'
import type { Airing, Period } from '@/views/calendar/period'
import type { MarkedEvent } from '@/views/calendar/year-data'

/** What the grids show of them, by year. */
export function markAirings(
  airings: readonly Airing[],
  color: string,
): ReadonlyMap<number, YearMarks<MarkedEvent>> {
  const years = new Map<number, Record<number, Record<string, Marking<MarkedEvent>>>>()
  for (const airing of airings) {
    const [year = 0, month = 0] = airing.dateKey.split('-').map(Number)
    const months = years.get(year) ?? {}
    years.set(year, months)
    months[month] ??= {}
    const marked = { ...airing, color }
    const day = months[month][airing.dateKey]
    if (day) {
      day.items.push(marked)
      day.itemCount += 1
    } else {
      // The first airing of a day also becomes its item; later ones only join items and raise the
      // count.
      months[month][airing.dateKey] = { items: [marked], item: marked, itemCount: 1 }
    }
  }
  return years
}

/** Those of a day or a week, the last one first. */
export function airingsOf(airings: readonly Airing[], { start, end }: Period): Airing[] {
  // Zero-padded keys compare as text just as their dates do. Both ends are included, so a day,
  // with start equal to end, matches a single key.
  const [first, last] = [formatDateKey(start), formatDateKey(end)]
  return airings.filter(({ dateKey }) => dateKey >= first && dateKey <= last)
}
