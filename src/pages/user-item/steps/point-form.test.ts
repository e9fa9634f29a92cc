import { expect, test } from 'vitest'
import type { TimeInfoRound } from '@/types/record'
import type { RoundPoint } from '@/utils/rounds'
import { pointDateError } from './point-dates'
import { detailsOf, savePoint } from './point-form'

const [EARLY, DAY, LATE] = [4, 5, 6].map((day) => `2026-01-0${day}T04:00:00.000Z`)

test.each<[RoundPoint['type'], string, string, string]>([
  ['etime', EARLY, EARLY, EARLY],
  ['etime', LATE, LATE, LATE],
  ['stime', LATE, LATE, LATE],
  ['stime', EARLY, EARLY, DAY],
])('of one date the %s moves to %s', (type, time, stime, etime) => {
  const round = { stime: DAY, etime: DAY }
  const point = { type, index: 0, time: DAY }
  const opened = detailsOf(round, point)
  expect(pointDateError(round, point, time)).toBeNull()
  expect(savePoint([round], point, opened, { ...opened, time })).toMatchObject([{ stime, etime }])
})

test('a finish of its own is never before the start', () => {
  const round = { stime: DAY, etime: LATE }
  expect(pointDateError(round, { type: 'etime' }, EARLY)).not.toBeNull()
  expect(pointDateError(round, { type: 'stime' }, EARLY)).toBeNull()
})

test('a point keeps what it has got since it was opened', () => {
  const point = { type: 'step', index: 0, stepIndex: 0, time: DAY } as const
  const step = { step: 5, time: DAY, stepImages: ['a'] }
  const rounds = (change: object): TimeInfoRound[] => [
    { stime: EARLY, stepInfo: [{ ...step, ...change }] },
  ]
  const opened = detailsOf(rounds({})[0], point)
  const elsewhere = { stepThumb: 40, stepSkip: [2], stepImages: ['a', 'b'] }
  const chosen = { ...opened, time: LATE, stepTitle: '好', stepImages: ['a', 'c'] }
  const [saved] = savePoint(rounds(elsewhere), point, opened, chosen)
  const [entry] = saved?.stepInfo ?? []
  expect(entry).toMatchObject({ time: LATE, stepTitle: '好', stepThumb: 40, stepSkip: [2] })
  expect([...(entry?.stepImages ?? [])].sort()).toEqual(['a', 'b', 'c'])
})
