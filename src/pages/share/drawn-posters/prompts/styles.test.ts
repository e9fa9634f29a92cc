/*
 * Checks the percent shown during the wait and the trimming, cutting and fallback of style texts.
 */
import { expect, test } from 'vitest'
import { getDrawingProgress, getPosterStylePrompt, normalizePrompt } from './styles'

test('the shown progress climbs for two minutes and waits below its end', () => {
  // After 119 seconds 99.17 is rounded down to 99; at 120 the sum gives 100 and is held at 99.
  const seconds = [0, 1, 2, 60, 118, 119, 120, 600]
  expect(seconds.map(getDrawingProgress)).toEqual([0, 0, 1, 50, 98, 99, 99, 99])
})

test('a typed text is trimmed and cut between two characters', () => {
  expect(normalizePrompt(`  ${'a'.repeat(600)}`)).toBe('a'.repeat(500))
  // The emoji takes two units, 500 and 501, so it is dropped whole.
  expect(normalizePrompt(`${'a'.repeat(499)}🎬`)).toBe('a'.repeat(499))
  expect(getPosterStylePrompt('custom', ' soft light ')).toBe('soft light')
  expect(getPosterStylePrompt('gone', 'soft light')).toBe(getPosterStylePrompt('editorial'))
})
