/*
 * Checks for each type that the default choices are among those offered, and those offered among
 * the labels in SOURCES.
 */
import { expect, test } from 'vitest'
import { COMMON } from '@/constants/common'
import { SOURCES } from './catalogues'
import { SEARCH_ORIGIN, SEARCH_ORIGIN_DEFAULT } from './offered-sources'

test.each([1, 2, 3, 4, 5] as const)('whatever users choose for type %i is asked', (type) => {
  const asked = SOURCES[type].map(({ label }) => label)
  // Types count from 1 and tabs from 0, so type 1 reads TABS[0].
  const key = COMMON.TABS[type - 1]
  expect(asked).toEqual(expect.arrayContaining(SEARCH_ORIGIN[key]))
  expect(SEARCH_ORIGIN[key]).toEqual(expect.arrayContaining(SEARCH_ORIGIN_DEFAULT[key]))
})
