import { expect, test } from 'vitest'
import { SIMPLE_COLUMNS } from '@/db/models/user-items'
import { databaseWith } from '@/db/test-database'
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
