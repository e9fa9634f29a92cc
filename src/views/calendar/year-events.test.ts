import { afterEach, expect, test } from 'vitest'
import { i18n, t } from '@/i18n/i18n'
import { themeDefault } from '@/theme/type-colors'
import type { TimeInfoRound } from '@/types/record'
import {
  filterCalendarItems,
  filterCalendarMarks,
  normalizeCalendarTypes,
  toggleCalendarType,
} from './calendar-types'
import { buildYearEvents, type DatedWork, getDotColor } from './year-events'

/** Noon in the tests' zone. */
const at = (day: string, time = '12:00') => new Date(`2025-${day}T${time}:00+08:00`).toISOString()

const work = (
  type: DatedWork['type'],
  timeInfo: TimeInfoRound[],
  { stime = timeInfo[0]?.stime ?? '', etime = timeInfo[0]?.etime ?? '' } = {},
) => ({ type, stime, etime, timeInfo, shua: timeInfo.length || 1 })

const year = (...items: DatedWork[]) =>
  buildYearEvents(items, new Date(2025, 0, 1).getTime(), new Date(2026, 0, 1).getTime() - 1, t).map(
    ({ dateKey, desc, shua }) => `${dateKey.slice(5)} ${desc} ${shua}`,
  )

afterEach(() => i18n.changeLanguage('zh_cn'))

test('a work begun and finished on one day only counts as finished', async () => {
  await i18n.changeLanguage('en')
  expect(year(work(1, [{ stime: at('03-03', '08:00'), etime: at('03-03') }]))).toEqual([
    '03-03 Complete Read 1',
  ])
  expect(year(work(1, [{ stime: at('03-02'), etime: at('03-03') }]))).toEqual([
    '03-03 Complete Read 1',
    '03-02 Start Read 1',
  ])
})

test('days are those of the device, and only those of the range count', async () => {
  await i18n.changeLanguage('zh_cn')
  const lateAndEarly = work(2, [
    { stime: '2024-12-31T15:59:59.999Z', etime: '2024-12-31T16:00:00.000Z' },
  ])
  expect(year(lateAndEarly)).toEqual(['01-01 完成观看 1'])
  const nextYear = work(2, [
    { stime: '2025-12-31T15:59:59.999Z', etime: '2025-12-31T16:00:00.000Z' },
  ])
  expect(year(nextYear)).toEqual(['12-31 开始观看 1'])
})

test('earlier rounds have events of their own and the list of rounds stays as it is', async () => {
  await i18n.changeLanguage('zh_cn')
  const rounds = [
    { stime: at('05-02'), etime: null },
    { stime: at('01-03'), etime: at('01-08') },
    { stime: at('02-03', '08:00'), etime: at('02-03') },
  ]
  expect(year(work(2, rounds))).toEqual([
    '05-02 开始观看 3',
    '02-03 完成观看 2',
    '01-08 完成观看 1',
    '01-03 开始观看 1',
  ])
  expect(rounds.map(({ etime }) => etime)).toEqual([null, at('01-08'), at('02-03')])
})

test('steps say what they cover, in the unit of their round', async () => {
  await i18n.changeLanguage('en')
  const steps = [
    { step: 3, time: '' },
    { step: 5, time: at('04-01'), stepSkip: [4] },
  ]
  expect(year(work(2, [{ stepInfo: steps }]))).toEqual(['04-01 Watch No.4~5ep (skipped 4) 1'])
  await i18n.changeLanguage('zh_cn')
  const pages = [
    { step: 11, time: '' },
    { step: 12, time: at('04-01') },
  ]
  expect(year(work(1, [{ unit: '页', stepInfo: pages }]))).toEqual(['04-01 读完第12页 1'])
})

test('at one moment the works’ own events stand before those of rounds', async () => {
  await i18n.changeLanguage('zh_cn')
  const step = work(1, [{ stepInfo: [{ step: 1, time: at('06-01') }] }])
  expect(year(step, work(4, [], { etime: at('06-01') }))).toEqual([
    '06-01 完成观看 1',
    '06-01 读完第1部分 1',
  ])
})

test('item types are chosen one by one, never none', () => {
  const all = [1, 2, 3, 4, 5]
  expect([null, [], ['1'], [5, 1, 9]].map(normalizeCalendarTypes)).toEqual([all, all, all, [1, 5]])
  expect(toggleCalendarType([2], 2)).toEqual([2])
  expect(toggleCalendarType([1, 3], 2)).toEqual([1, 3, 2])
  expect(toggleCalendarType([1, 3], 1)).toEqual([3])
})

test('a note counts as its work; days without anything left are gone', () => {
  const [book, film] = [{ type: 1 }, { type: 2 }]
  const note = { type: 100, itemInfo: { type: 1 } }
  const lost = { type: 100, itemInfo: {} }
  expect(filterCalendarItems([note, film, lost], [1])).toEqual([note])
  const dots = [1, 2].map((type) => ({ type, color: `${type}` }))
  const day = (...items: { type: number }[]) => ({
    items,
    item: items[0],
    itemCount: items.length,
    dots,
  })
  const marks = { 1: { a: day(book, film), b: day(book) }, 2: { c: day(book) } }
  expect(filterCalendarMarks(marks, [2])).toEqual({
    1: { a: { items: [film], item: film, itemCount: 1, dots: [dots[1]] } },
    2: {},
  })
})

test('colours by type', () => {
  const colors = themeDefault.default.data
  expect([2, 6, 100].map((type) => getDotColor(type, colors))).toEqual([
    'rgb(237, 119, 138)',
    '',
    '#3F618F',
  ])
  expect(getDotColor(200, colors, true)).toBe('white')
  expect(getDotColor(2, themeDefault.custom.data)).toBe('')
})
