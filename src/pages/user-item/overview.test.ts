/*
 * Checks the pure functions behind the overview: where it opens, which round may change, how taps
 * and long presses build up a choice, and how that choice is put into the rounds. Choices are
 * passed from call to call as plain values, so a test can follow a whole series of gestures
 * without drawing anything.
 */
import { expect, test } from 'vitest'
import type { TimeInfoRound } from '@/types/record'
import { getCellStates } from '@/utils/rounds'
import {
  drawnState,
  firstSegment,
  isEditable,
  type OverviewChoice,
  overviewRounds,
  placeChoice,
  tapUnit,
  toggleUnit,
} from './overview'

const at = (step: number) => ({ step, time: '2026-01-05T04:00:00.000Z' })
const long = (watched: number): TimeInfoRound => ({
  total: 250,
  stepInfo: watched ? [at(watched)] : [],
})

// Segments hold 100 units. Unit 100 is still in segment 0, as floor(99 / 100) is 0, and unit 150
// is in segment 1. Descending opens the last one: ceil(250 / 100) - 1 = 2.
test.each([
  [long(0), false, 0],
  [long(100), false, 0],
  [long(150), false, 1],
  [long(150), true, 2],
  [{}, true, 0],
])('opens where the user left off', (round, descending, segment) => {
  expect(firstSegment(round, descending)).toBe(segment)
})

test('only the newest round can be changed, and only while it is under way', () => {
  const [january, march] = ['2026-01-05T04:00:00.000Z', '2026-03-05T04:00:00.000Z']
  const editable = (timeInfo: TimeInfoRound[]) =>
    overviewRounds({ stime: '', etime: '', timeInfo }).map(isEditable)
  expect(editable([{ stime: march }, { stime: january }])).toEqual([true, false])
  // March is listed first but has raw index 1, and January has raw index 0 but the second
  // position, so neither meets both conditions.
  expect(editable([{ stime: january }, { stime: march }])).toEqual([false, false])
  expect(editable([{ stime: march, etime: march }])).toEqual([false])
  expect(editable([{ stime: march, infinity: true }])).toEqual([false])
})

test('a tap jumps ahead and a second one takes it back; long presses skip', () => {
  const round: TimeInfoRound = { total: 9, stepInfo: [at(1), at(3)] }
  // Each unit becomes the first letter of its drawn state: w for watched, s for skip, p for
  // pending.
  const draw = (choice: OverviewChoice) =>
    getCellStates(round)
      .states.map((state, i) => drawnState(state, i + 1, true, choice)[0])
      .join('')
  let choice = tapUnit(round, 7, 'pending', { step: 3, toggled: [] })
  expect(draw(choice)).toBe('wwwwwwwpp')
  choice = toggleUnit(round, 5, choice) ?? choice
  choice = toggleUnit(round, 2, choice) ?? choice
  expect(draw(choice)).toBe('wswwswwpp')
  // Unit 3 is a recorded step, 7 is the chosen step itself and 8 lies beyond it.
  for (const unit of [3, 7, 8]) expect(toggleUnit(round, unit, choice)).toBeNull()
  // Unit 5 is drawn as skipped, not pending, so the tap returns to step 3 and clears both toggles.
  expect(draw(tapUnit(round, 5, 'skip', choice))).toBe('wwwpppppp')
})

test('a choice counts for the round that it was made in, be there a newer one by now', () => {
  const [january, march] = ['2026-01-05T04:00:00.000Z', '2026-03-05T04:00:00.000Z']
  const opened = { stime: january, total: 9, stepInfo: [at(3)] }
  const rounds = [{ stime: march, total: 9 }, opened]
  const choice = { step: 7, toggled: [2] }
  // The raw index 0 is out of date here; the start time leads to index 1.
  const placed = placeChoice(rounds, { round: opened, rawIndex: 0 }, choice, january)
  expect(placed[0]).toEqual(rounds[0])
  expect(placed[1]?.stepInfo).toMatchObject([{ step: 3, stepSkip: [2] }, { step: 7 }])
})
