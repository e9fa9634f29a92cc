import { expect, test } from 'vitest'
import { databaseWith, ME } from '@/db/test-database'
import type { SharedListProgress } from '@/types/shared-list'
import { getProgressState, getProgressStep } from './progress'
import { readProgress } from './read-progress'

test('the own states are those of this device, the others those of the server', async () => {
  const start = Date.parse('2026-05-01')
  const timeInfo = [{ total: 9, stepInfo: [{ step: 4, time: '' }] }]
  const database = await databaseWith([
    { id: 'done', stime: start, etime: start },
    { id: 'doing', stime: start, time_info: timeInfo },
    { id: 'foreign', owner: 'other', etime: start },
  ])
  const row = (listItemId: string, userItemId: string, userId = ME): SharedListProgress => ({
    listItemId,
    userId,
    userItemId,
    status: 0,
    stime: '2026-05-01T00:00:00.000Z',
    etime: '',
    timeInfo: [],
  })
  const others = row('a', 'done', 'other')
  const rows = [row('a', 'done'), others, row('b', 'doing'), row('c', 'gone'), row('d', 'foreign')]
  const progress = await readProgress(database, ME, rows)
  expect(Object.keys(progress)).toEqual(['a', 'b'])
  expect(getProgressState(progress.a?.[ME])).toBe('done')
  expect(progress.a?.other).toEqual(others)
  expect(getProgressStep(progress.b?.[ME])).toBe('4/9')
})
