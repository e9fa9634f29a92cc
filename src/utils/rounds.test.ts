/*
 * Checks the rules by which a work's rounds change: each case hands a small list of rounds,
 * current one first, to a function from ./rounds and compares the list it answers. The clock
 * stands still at NOW while given data mostly carries BEFORE, so an expected NOW usually shows
 * what the call itself has stamped. Several cases also pass an earlier round along, which has to
 * come back as it was.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { COMMON } from '@/constants/common'
import type { TimeInfoRound } from '@/types/record'
import {
  addRound,
  addTitledStep,
  deletePoint,
  editPoint,
  findPoint,
  finishRound,
  getCellStates,
  getNewTmByStep,
  getRecordTimeInfo,
  moveStep,
  placeSkips,
  stageOf,
  startRound,
} from './rounds'

const NOW = '2026-03-05T04:00:00.000Z'
const BEFORE = '2026-01-05T04:00:00.000Z'

// The functions under test read the clock themselves, so exact times can be expected only while it
// is frozen. Vitest runs the returned function after each test, which gives the real timers back.
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(NOW) })
  return () => {
    vi.useRealTimers()
  }
})

/**
 * A step entry from before the call; the key stepSkip is there only when skips are given.
 */
const at = (step: number, stepSkip?: number[]) => ({
  step,
  time: BEFORE,
  ...(stepSkip && { stepSkip }),
})

test('a record without rounds has one from its own dates', () => {
  const dates = { stime: BEFORE, etime: '' }
  expect(getRecordTimeInfo({ ...dates, timeInfo: [] })).toEqual([dates])
  // One real round is enough for the list to be used as it is. The null becomes an empty round
  // instead of being dropped, so places in the list don't shift.
  expect(getRecordTimeInfo({ ...dates, timeInfo: [null, dates] })).toEqual([{}, dates])
})

test.each<[string, TimeInfoRound, string, number]>([
  ['under way', { total: 5, stepInfo: [at(3, [2])] }, 'wswpp', 3],
  ['finished', { total: 4, etime: NOW, stepInfo: [at(2, [1])] }, 'swww', 4],
  ['without an end', { total: 9, infinity: true, stepInfo: [at(2)] }, 'ww', 2],
  ['past its total', { total: 2, stepInfo: [at(3)] }, 'www', 3],
  ['without a count', {}, '', 0],
])('cells of a round %s', (_, round, letters, watchedEnd) => {
  // Each state is cut to its first letter: w for watched, s for skip, p for pending. Under way at
  // step 3 of 5 with 2 skipped therefore reads "wswpp".
  const cells = getCellStates(round)
  expect(cells.states.map((state) => state[0]).join('')).toBe(letters)
  expect(cells.watchedEnd).toBe(watchedEnd)
})

describe('a step', () => {
  test.each<[string, TimeInfoRound, number, Partial<TimeInfoRound>]>([
    [
      'starts a round that stood at 0',
      { total: 9 },
      2,
      { stime: NOW, stepInfo: [{ step: 2, time: NOW }] },
    ],
    ['keeps the start', { total: 9, stime: BEFORE }, 1, { stime: BEFORE }],
    ['at the total finishes', { total: 3, stime: BEFORE, stepInfo: [at(2)] }, 3, { etime: NOW }],
    [
      'never finishes a round without an end',
      { total: 3, infinity: true },
      3,
      { etime: undefined },
    ],
    [
      'where it stands changes nothing',
      { total: 3, stepInfo: [at(2)] },
      2,
      { stepInfo: [at(2)], stime: undefined },
    ],
  ])('%s', (_, round, step, expected) => {
    // The earlier round has both dates, so a step that touched the wrong round would show up in
    // the last check.
    const earlier = { stime: BEFORE, etime: BEFORE }
    const [{ stime, etime, stepInfo } = {}, ...others] = getNewTmByStep([round, earlier], step)
    expect({ stime, etime, stepInfo }).toMatchObject(expected)
    expect(others).toEqual([earlier])
  })

  test('a smaller total that is reached finishes the round', () => {
    const round = { stime: BEFORE, total: 9, stepInfo: [at(4)] }
    // The step stays at 4, so no entry is added; the total going from 9 to 4 is what lets the
    // finish be stamped.
    const [next] = getNewTmByStep([round], 4, { total: 4, unit: '集', infinity: false })
    expect(next).toMatchObject({ total: 4, unit: '集', etime: NOW, stepInfo: [at(4)] })
  })

  test('moves within what the round allows', () => {
    const round = { total: 3, stepInfo: [at(2)] }
    // With a count, the way down ends at the last saved step, 2, and the way up at the total, 3.
    expect([moveStep(round, 2, -1), moveStep(round, 3, 1)]).toEqual([2, 3])
    const endless = { ...round, infinity: true }
    // Without an end only 0 bounds the step, so it may go below the saved 2.
    expect([moveStep(endless, 0, -1), moveStep(endless, 2, -1), moveStep(endless, 3, 1)]).toEqual([
      0, 1, 4,
    ])
  })
})

test('a titled step follows the last one and leaves the dates alone', () => {
  const earlier = { stime: BEFORE }
  expect(addTitledStep([{ infinity: true, stepInfo: [at(2)] }, earlier], 'Vol.3')).toEqual([
    { infinity: true, stepInfo: [at(2), { step: 3, time: NOW, stepTitle: 'Vol.3' }] },
    earlier,
  ])
})

test('skips go to the step that covers them', () => {
  const round = { stime: BEFORE, total: 8, stepInfo: [at(3, [1]), at(5)] }
  // The units are taken in ascending order. 1 was skipped and is turned back, 2 joins the step up
  // to 3, and 4 falls to the step up to 5. 7 lies past the last step, so it goes with the new step
  // 8, which also meets the total and finishes the round.
  const [next] = placeSkips([round], 8, [7, 4, 1, 2])
  expect(next?.stepInfo).toEqual([at(3, [2]), at(5, [4]), { step: 8, time: NOW, stepSkip: [7] }])
  expect(next?.etime).toBe(NOW)
  // The entries are copied before their skips change; the round passed in must still have its old
  // skip.
  expect(round.stepInfo[0]).toEqual(at(3, [1]))
})

test('start, finish and again', () => {
  expect(startRound([])).toEqual([{ stime: NOW, etime: '' }])
  expect(finishRound([{ stime: BEFORE, unit: '页' }])).toEqual([
    { stime: BEFORE, unit: '页', etime: NOW },
  ])
  const done = { stime: BEFORE, etime: BEFORE, total: 9, unit: '集', chase: {}, stepInfo: [at(9)] }
  // Total and unit carry over, while the steps start empty and other fields such as chase stay
  // behind with the finished round.
  const again = { stime: NOW, etime: null, total: 9, unit: '集', infinity: undefined, stepInfo: [] }
  expect(addRound([done])).toEqual([again, done])
})

describe('points', () => {
  // Shared by the tests below, which works because editing and deleting answer new lists and leave
  // this one alone.
  const rounds = [
    { stime: NOW, etime: NOW, total: 5, stepInfo: [{ ...at(2), stepThumb: 30 }, at(5)] },
    { stime: BEFORE, etime: BEFORE },
  ]
  test('a step loses its rating when there is none', () => {
    // A rating of -1 isn't above 0, so the old 30 goes and no stepThumb key is written in its
    // place.
    const change = { time: NOW, stepTitle: '好', stepImages: [], stepSkip: [1], stepThumb: -1 }
    const [next] = editPoint(rounds, { type: 'step', index: 0, stepIndex: 0 }, change)
    expect(next?.stepInfo?.[0]).toEqual({
      step: 2,
      time: NOW,
      stepTitle: '好',
      stepImages: [],
      stepSkip: [1],
    })
  })
  test('start and finish keep a note of their own', () => {
    const note = { stepTitle: '完', stepImages: ['a'] }
    const next = editPoint(rounds, { type: 'etime', index: 1 }, { time: NOW, ...note })
    expect(next[1]).toEqual({ stime: BEFORE, etime: NOW, etime_step: note })
  })
  test.each([
    ['a start takes its round away', 'stime', 0, COMMON.BOOK, [rounds[1]]],
    [
      'a finish takes the last step',
      'etime',
      0,
      COMMON.BOOK,
      [{ ...rounds[0], etime: null, stepInfo: rounds[0]?.stepInfo?.slice(0, 1) }, rounds[1]],
    ],
    ['the finish of a film without a count takes the round', 'etime', 1, COMMON.MOVIE, [rounds[0]]],
    [
      'the finish of a book without one does not',
      'etime',
      1,
      COMMON.BOOK,
      [rounds[0], { stime: BEFORE, etime: null }],
    ],
  ] as const)('%s', (_, type, index, itemType, expected) => {
    expect(deletePoint(rounds, { type, index }, itemType)).toEqual(expected)
  })

  test('are found again after others have come or gone', () => {
    const steps = [
      { step: 1, time: BEFORE },
      { step: 2, time: NOW },
    ]
    const point = { type: 'step', index: 0, stepIndex: 1, time: NOW } as const
    const here: TimeInfoRound[] = [{ stime: BEFORE, stepInfo: steps }]
    expect(findPoint(here, point)).toMatchObject({ index: 0, stepIndex: 1 })
    // The new round starts at NOW, the very time of the step looked for, but only points of the
    // same type are compared, so the step is still found in the second round.
    const later = [{ stime: NOW }, { stime: BEFORE, stepInfo: steps.slice(1) }]
    expect(findPoint(later, point)).toMatchObject({ index: 1, stepIndex: 0 })
    expect(findPoint([{ stime: NOW }], point)).toBeUndefined()
    expect(findPoint(later, { type: 'stime', index: 0, time: BEFORE })?.index).toBe(1)
  })
})

// What counts is whether a date can be read: 0, empty text and "soon" are none. A finish alone is
// enough for "done", even without a start.
test.each([
  [{}, 'todo'],
  [{ stime: '', etime: null }, 'todo'],
  [{ stime: 5, etime: 0 }, 'doing'],
  [{ stime: '2024-05-01', etime: 'soon' }, 'doing'],
  [{ etime: new Date(5) }, 'done'],
])('a work with the dates %o is %s', (dates, stage) => {
  expect(stageOf(dates)).toBe(stage)
})
