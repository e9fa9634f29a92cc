/*
 * Pins down the rounding and the end of the progress, and how typed texts are trimmed, cut and
 * replaced by a known style.
 */
import { expect, test } from 'vitest'
import { getShareAiProgress, getShareAiStylePrompt, normalizeShareAiPrompt } from './styles'

test('the shown progress climbs for two minutes and waits below its end', () => {
  const seconds = [0, 1, 2, 60, 118, 119, 120, 600]
  expect(seconds.map(getShareAiProgress)).toEqual([0, 0, 1, 50, 98, 99, 99, 99])
})

test('a typed text is trimmed and cut between two characters', () => {
  expect(normalizeShareAiPrompt(`  ${'a'.repeat(600)}`)).toBe('a'.repeat(500))
  // The emoji takes two 16-bit units, the 500th and 501st, so a plain cut at 500 would keep half
  // of it.
  expect(normalizeShareAiPrompt(`${'a'.repeat(499)}🎬`)).toBe('a'.repeat(499))
  expect(getShareAiStylePrompt('custom', ' soft light ')).toBe('soft light')
  expect(getShareAiStylePrompt('gone', 'soft light')).toBe(getShareAiStylePrompt('editorial'))
})
