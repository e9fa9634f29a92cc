/*
 * Checks how dates of many forms become moments, and how local days are counted. Some tests set
 * the time zone through process.env.TZ, so dates that depend on it are built after that line.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  addDays,
  dayNumber,
  dayOfKey,
  daysBetween,
  formatDateKey,
  isOffCalendar,
  shiftDateKey,
  toMillis,
} from './days'

const zone = process.env.TZ
afterEach(() => {
  process.env.TZ = zone
})

const MAY_1 = Date.UTC(2024, 4, 1)

test.each([
  ['2024-05-01T00:00:00.000Z', MAY_1],
  ['2024-05-01T08:00:00+08:00', MAY_1],
  [MAY_1, MAY_1],
  [String(MAY_1), MAY_1],
  [new Date(MAY_1), MAY_1],
  ['someday', 0],
  ['2024-99-99T00:00:00.000Z', 0],
  [9e15, 0],
  [Number.NaN, 0],
  ['', 0],
  ['0', 0],
  [null, 0],
  [0, 0],
])('the time %j is %i', (date, time) => {
  expect(toMillis(date)).toBe(time)
})

test('no engine is asked about times that do not exist', () => {
  const texts = [
    '2024-99-99T00:00:00Z',
    '2024-00-01T00:00:00Z',
    '2024-01-00T00:00:00+08:00',
    '2024-02-32',
    '2024-01-01T25:00:00Z',
    '2024-01-01T10:60:00Z',
    '2024-01-01T10:00:60.000Z',
  ]
  // Phones answer all of them.
  vi.spyOn(Date, 'parse').mockReturnValue(MAY_1)
  // Date.parse would now succeed for each text, so a 0 shows that the text was turned down before
  // the engine was asked.
  expect(texts.map(toMillis)).toEqual(texts.map(() => 0))
  // A single digit must not be read as the start of two: the 2 in "2024-2-9" is a month, not 20 or
  // more.
  const real = ['2024-12-31T23:59:59Z', '2024-2-9', '2024-11-4 10:00', '2024-11', '20249999', 'x']
  expect(real.filter(isOffCalendar)).toEqual([])
})

test.each(['America/New_York', 'Asia/Shanghai'])('days are those of the device in %s', (TZ) => {
  process.env.TZ = TZ
  const newYear = new Date(2024, 0, 1).getTime()
  // Four or eight bare digits are a year or a day, not milliseconds.
  const texts = ['2024-01-01', '2024-1-1', '20240101', '2024', '2024-01-01 00:00']
  expect(texts.map(toMillis)).toEqual(texts.map(() => newYear))
  expect(formatDateKey(newYear)).toBe('2024-01-01')
  expect(formatDateKey(newYear - 1)).toBe('2023-12-31')
  expect(dayOfKey('2024-01-01').getTime()).toBe(newYear)
})

test('a change of the clocks neither adds nor takes a day', () => {
  process.env.TZ = 'America/New_York'
  // Clocks change in New York on 10 March and 3 November 2024. Adding 48 hours to midnight would
  // give 01:00 on 11 March, but 23:00 on 3 November, a day short.
  expect(['2024-03-09', '2024-11-02'].map((key) => shiftDateKey(key, 2))).toEqual([
    '2024-03-11',
    '2024-11-04',
  ])
  expect(addDays(new Date(2024, 2, 10, 23), 1)).toEqual(new Date(2024, 2, 11))
  expect(daysBetween('2024-03-09', '2024-11-04')).toBe(240)
  expect(dayNumber(new Date(2024, 2, 11)) - dayNumber(new Date(2024, 2, 10, 23))).toBe(1)
})
