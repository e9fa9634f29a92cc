/*
 * Slides a window three weeks tall down the twelve months of 2028, a third of a week at a time,
 * and compares the range from weeksBetween with the weeks found by measuring each one up from the
 * foot of its row.
 */
import { expect, test } from 'vitest'
import { createFonts } from '@/theme/fonts'
import { getMonthRows, monthMargins, weeksBetween } from './month-rows'

test('a window over the year has exactly the weeks that it touches', () => {
  const fonts = createFonts({ fontScale: 1, fontFamily: '' })
  const rows = getMonthRows(2028, { firstDay: 1, titleMode: false, fonts })
  const [{ weekHeight }] = rows
  const end = rows[11].offset + rows[11].height
  for (let top = 1; top < end; top += weekHeight / 3) {
    const bottom = top + 3 * weekHeight
    for (const row of rows) {
      const [first, after] = weeksBetween(row, top - row.offset, bottom - row.offset)
      const foot = row.offset + row.height - monthMargins.last
      const drawn = Array.from({ length: row.weeksCount }, (_, week) => {
        const below = foot - (row.weeksCount - 1 - week) * weekHeight
        return below > top && below - weekHeight < bottom
      })
      // The end is excluded, so [0, 0] has to match a month with no week drawn.
      expect(drawn).toEqual(drawn.map((_, week) => week >= first && week < after))
    }
  }
})
