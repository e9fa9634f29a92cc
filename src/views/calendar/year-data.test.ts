import { expect, test } from 'vitest'
import type { Database } from '@/db/database'
import { SIMPLE_COLUMNS } from '@/db/models/user-items'
import { databaseWith } from '@/db/test-database'
import { passOf } from './period'
import { buildYearData, happensIn } from './year-data'

// Shanghai is eight hours ahead of the stored times.
test.each([
  [2025, ['2025-01-01', '2025-12-31']],
  [2026, ['2026-01-01']],
])('the days of %i are those of the local year', async (year, days) => {
  const times = ['2024-12-31T17:00:00.000Z', '2025-12-31T15:00:00.000Z', '2025-12-31T17:00:00.000Z']
  const database = await databaseWith(
    times.map((time) => ({ time_info: [{ stepInfo: [{ step: 1, time }] }] })),
  )
  const works = database.get('user_items').queryColumns(SIMPLE_COLUMNS, happensIn(year))
  const { byDate } = buildYearData(await works.fetch(), year, String, () => '')
  expect([...byDate.keys()].sort()).toEqual(days)
})

const daysOf = async (database: Database) => {
  const works = database.get('user_items').queryColumns(SIMPLE_COLUMNS, happensIn(2025))
  return buildYearData(await works.fetch(), 2025, String, () => '').marks[3]
}

test('everything that happened tells which viewing it belongs to', async () => {
  const at = (month: number, day: number) => new Date(2025, month - 1, day).toISOString()
  const rounds = [
    { stime: at(5, 2), etime: at(5, 9), stepInfo: [{ step: 1, time: at(5, 3) }] },
    { stime: at(3, 1), etime: null, stepInfo: [{ step: 1, time: at(3, 2) }] },
    { stime: at(1, 3), etime: at(1, 8), stepInfo: [{ step: 1, time: at(1, 4) }] },
  ]
  const [stime, etime] = [at(5, 2), at(5, 9)].map((time) => Date.parse(time))
  const database = await databaseWith([{ stime, etime, time_info: rounds }])
  const works = database.get('user_items').queryColumns(SIMPLE_COLUMNS, happensIn(2025))
  const { byDate } = buildYearData(await works.fetch(), 2025, String, () => '')
  expect([...byDate].map(([day, [event]]) => `${day.slice(5)} ${event && passOf(event)}`)).toEqual([
    '05-09 3',
    '05-03 3',
    '05-02 3',
    '03-02 2',
    '03-01 2',
    '01-08 1',
    '01-04 1',
    '01-03 1',
  ])
})

test('times written as numbers are found, too', async () => {
  const database = await databaseWith([{}])
  const time = Date.parse('2025-03-04T04:00:00Z')
  await database.raw('UPDATE user_items SET time_info = ?', [
    JSON.stringify([{}, { stepInfo: [{ step: 1, time }] }]),
  ])
  expect(Object.keys((await daysOf(database)) ?? {})).toEqual(['2025-03-04'])
})

test('a day shows a work once, but all works that share a number', async () => {
  const etime = new Date(2025, 2, 4).getTime()
  const database = await databaseWith([
    { did: '7', etime, origin: 'tmdb', tickets: { mediaType: 'tv' } },
    { did: '7', etime, origin: 'tmdb', tickets: { mediaType: 'movie' } },
    { did: '7', etime, origin: 'tmdb', tickets: { mediaType: 'movie' }, title: 'Renamed' },
    { did: '7', etime, origin: 'douban', type: 2 },
    { did: '7', etime, origin: 'wx-read', type: 1 },
    { did: '', etime },
    { did: '', etime },
  ])
  expect((await daysOf(database))?.['2025-03-04']?.itemCount).toBe(6)
})
