/*
 * Checks how dates and play times are written. The clock is held at one moment before each test,
 * so that a missing date and times counted from now give fixed texts. The expected days and hours
 * are those of a device in Shanghai.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { CalendarFormatter, convertToTimeFormat, DateFormatter, DateTimeFormatter } from './dates'
import { dayjs } from './dayjs'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2024-05-01T18:30:00Z') })
})
afterEach(() => {
  vi.useRealTimers()
})

// Shanghai is eight hours ahead: there it is 2 May already.
describe('DateFormatter', () => {
  it.each([
    ['an ISO text', '2023-12-31T20:00:00.000Z', undefined, '2024-01-01'],
    ['milliseconds', Date.UTC(2020, 1, 29), undefined, '2020-02-29'],
    ['a day without a time', '2020-02-29', 'YYYY-MM-DD HH:mm', '2020-02-29 00:00'],
    ['a bare year', '1999', undefined, '1999'],
    ['no date', undefined, undefined, '2024-05-02'],
    ['null', null, 'HH:mm', '02:30'],
    ['a month name', '2020-02-29', 'MMM', 'Feb'],
    ['a weekday', '2020-02-29', 'dddd', '星期六'],
  ])('writes %s', (_name, date, format, text) => {
    expect(DateFormatter(date, format)).toBe(text)
  })

  it('leaves the library speaking Chinese', () => {
    // The English month comes from a copy of the date in that locale; the shared default must not
    // change with it.
    DateFormatter('2020-02-29', 'MMM')
    expect(dayjs('2020-02-29').format('MMM')).toBe('2月')
  })
})

it('writes times from now and long dates in Chinese', () => {
  expect(CalendarFormatter('2024-05-01T18:27:00Z')).toBe('3 分钟前')
  expect(CalendarFormatter(new Date('2024-04-29T18:30:00Z'))).toBe('2 天前')
  expect(DateTimeFormatter('2024-05-01T18:30:00Z')).toBe('2024年5月2日')
})

// 9e15 lies beyond the 8.64e15 milliseconds that a Date can hold, and -1e14 is some 3,170 years
// before 1970, so before the year 0.
it.each(['someday', '2024-99-99T00:00:00.000Z', 9e15, Number.NaN, new Date(Number.NaN), -1e14])(
  'has no text for %j',
  (date) => {
    const texts = [DateFormatter(date), CalendarFormatter(date), DateTimeFormatter(date)]
    expect(texts).toEqual(['', '', ''])
  },
)

// 3599.5 rounds to 3600, which brings in the hours, while 3599.4 stays below. 7325 is 2 * 3600 + 2
// * 60 + 5.
it.each([
  [0, '00:00'],
  [59.6, '01:00'],
  [3599.4, '59:59'],
  [3599.5, '01:00:00'],
  ['7325.2', '02:02:05'],
  [360000, '100:00:00'],
])('writes %s seconds as %s', (seconds, text) => {
  expect(convertToTimeFormat(seconds)).toBe(text)
})
