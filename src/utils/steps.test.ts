/*
 * Checks step labels against the entry before; after an entry without a number, step 3 reads as
 * 1~3.
 */
import { expect, it } from 'vitest'
import { getStepInfo } from './steps'

it('names single steps by their number and jumps by their range', () => {
  const steps = [{ step: 1 }, { step: 2 }, { step: 7 }, {}, { step: 3 }]
  expect(steps.map((_step, i) => getStepInfo(steps, i))).toEqual(['1', '2', '3~7', '0', '1~3'])
  expect(getStepInfo([{ step: 4 }], 0)).toBe('1~4')
})
