/*
 * Checks that a turned wheel lands on a day that exists and lies in the range, with the time of
 * day unchanged. All dates are in local time.
 */
import { describe, expect, it } from 'vitest'
import { changeDate, type DateParts, dateChoices, defaultRange, withinRange } from './date-choices'

const range = { first: new Date(1900, 0, 1), last: new Date(2036, 11, 31) }

describe('date wheels', () => {
  it.each<[string, Partial<DateParts>, string]>([
    ['2024-01-31', { month: 2 }, '2024-02-29'],
    ['2024-02-29', { year: 2023 }, '2023-02-28'],
    ['2023-03-31', { month: 4 }, '2023-04-30'],
    ['2023-12-31', { year: 1900 }, '1900-12-31'],
  ])('turn %s by %j to %s at the same time of day', (date, change, expected) => {
    const changed = changeDate(new Date(`${date}T23:59:58.123`), change, range)
    expect(changed).toEqual(new Date(`${expected}T23:59:58.123`))
  })

  it('offer the days of the month and the years around now', () => {
    const { years, months, days } = dateChoices(new Date(2100, 1, 1), {
      ...range,
      last: new Date(2101, 0, 1),
    })
    // February 2100 has 28 days, since 2100 is no leap year; the later end leaves all its months
    // on offer.
    expect([years[0], years.at(-1), months.length, days.length]).toEqual([1900, 2101, 12, 28])
    expect(defaultRange(new Date(2026, 5, 1))).toEqual(range)
  })

  it('keep to a narrow range', () => {
    const narrow = { first: new Date(2024, 10, 20), last: new Date(2025, 1, 10) }
    expect(dateChoices(new Date(2024, 10, 25), narrow)).toMatchObject({
      years: [2024, 2025],
      months: [11, 12],
      days: [20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 30],
    })
    // 25 December 2025 lies past the end, so the last day is taken.
    expect(changeDate(new Date(2024, 11, 25), { year: 2025 }, narrow)).toEqual(
      new Date(2025, 1, 10),
    )
    // The end counts as a whole day: 23:59 on it stays, although `last` is its midnight.
    expect(withinRange(new Date(2025, 1, 10, 23, 59), narrow)).toEqual(
      new Date(2025, 1, 10, 23, 59),
    )
    expect(withinRange(new Date(2020, 0, 1, 8), narrow)).toEqual(new Date(2024, 10, 20, 8))
  })
})
