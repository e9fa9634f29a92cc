import type { DateKey } from '@/types/chase'
import { shiftDateKey, weekdayOf } from '@/utils/days'

/** The rows of a month; null stands for the days of its neighbours. */
export function weeksOfMonth(month: string, firstDay: 0 | 1): (DateKey | null)[][] {
  const first = `${month}-01`
  const cells: (DateKey | null)[] = Array((weekdayOf(first) - firstDay + 7) % 7).fill(null)
  for (let day = first; day.startsWith(month); day = shiftDateKey(day, 1)) cells.push(day)
  const weeks = Array.from({ length: Math.ceil(cells.length / 7) }, (_, row) =>
    cells.slice(row * 7, row * 7 + 7),
  )
  return weeks.map((week) => [...week, ...Array(7 - week.length).fill(null)])
}
