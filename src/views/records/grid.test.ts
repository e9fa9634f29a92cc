/*
 * Checks that shareCover keeps badges, step name and labels apart on the covers that gridOf yields
 * for a window 390 points wide.
 */
import { expect, test } from 'vitest'
import { gridOf, shareCover } from './grid'

test.each([
  // columns, bar, step, labels
  [4, false, 0, 0],
  [4, true, 17, 18],
  [4, false, 17, 18],
  [4, true, 0, 18],
  [3, true, 17, 18],
  [3, false, 17, 0],
])(
  '%i columns, bar %s, step %i, labels %i: each has its own room',
  (columns, hasBar, step, label) => {
    // gridOf takes a view mode, which is one less than its columns.
    const { height } = gridOf(columns - 1, 390)
    const room = shareCover({ height, hasBar, stepHeight: step, labelHeight: label })
    const labelsTop = height - room.labelsBottom - room.labelsHeight
    // Room for three badges of 16 points above each other.
    expect(room.badgesHeight).toBeGreaterThanOrEqual(step > 0 ? 52 : 36)
    // The step's lower edge may touch the labels but not pass them.
    if (step > 0) expect(room.stepTop + step).toBeLessThanOrEqual(labelsTop)
    if (label > 0) expect(room.labelsHeight).toBeGreaterThanOrEqual(label)
    expect(room.labelsBottom).toBe(hasBar ? 11 : 0)
  },
)
