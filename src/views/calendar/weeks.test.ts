import { afterEach, expect, test } from 'vitest'
import { formatDateKey } from '@/utils/days'
import { resolveCalendarViewModeSelection } from './view-modes'
import { getCalendarWeek, getWeeksForYear } from './weeks'

const zone = process.env.TZ
afterEach(() => {
  process.env.TZ = zone
})

// Clocks change at midnight in São Paulo's old summers, and by half an hour on Lord Howe.
test.each(['Asia/Shanghai', 'America/New_York', 'America/Sao_Paulo', 'Australia/Lord_Howe'])(
  'the weeks of ten years follow one another without a gap in %s',
  (TZ) => {
    process.env.TZ = TZ
    for (const firstDay of [0, 1] as const) {
      const weeks = Array.from({ length: 10 }, (_, i) => getWeeksForYear(2015 + i, firstDay)).flat()
      const days = weeks.flat().map(formatDateKey)
      expect(new Set(days).size).toBe(days.length)
      expect(weeks.every(([first]) => first.getDay() === firstDay)).toBe(true)
      expect(days.length).toBe(
        Math.round((weeks[weeks.length - 1][6].getTime() - weeks[0][0].getTime()) / 86_400_000) + 1,
      )
      for (const [index, week] of getWeeksForYear(2018, firstDay).entries()) {
        expect(week.map((day) => getCalendarWeek(day, firstDay).week)).toEqual(
          Array(7).fill(index + 1),
        )
      }
    }
  },
)

test.each([
  ['2024-01-03', 0, 2023, 53, '2023-12-31', '2024-01-06'],
  ['2024-01-03', 1, 2024, 1, '2024-01-01', '2024-01-07'],
  ['2025-01-01', 1, 2024, 53, '2024-12-30', '2025-01-05'],
] as const)('%s with weeks from %i lies in %i, week %i', (day, firstDay, year, week, from, to) => {
  const found = getCalendarWeek(new Date(`${day}T23:30:00`), firstDay)
  expect({ ...found, start: formatDateKey(found.start), end: formatDateKey(found.end) }).toEqual({
    year,
    week,
    start: from,
    end: to,
  })
})

test('a year has 52 weeks or 53', () => {
  expect([getWeeksForYear(2023, 0).length, getWeeksForYear(2023, 1).length]).toEqual([53, 52])
})

test('a view is chosen by its key or its setting', () => {
  expect(
    [true, 'week', 'month', false].map((c) => resolveCalendarViewModeSelection(c).mode),
  ).toEqual(['week', 'week', 'month', 'month'])
})
