/*
 * Checks the hourly limit on automatic runs against a fixed clock, and which services come out as
 * due.
 */
import { expect, it } from 'vitest'
import { dueServices, shouldAutoSync } from './due'

const NOW = Date.parse('2026-05-01T12:00:00Z')
const ago = (minutes: number): string => new Date(NOW - minutes * 60_000).toISOString()

// Exactly 60 minutes is enough. A negative `ago` lies in the future and is ignored, so the attempt
// 61 minutes ago decides.
it.each([
  ['never before', {}, true],
  ['switched off', { enabled: false }, false],
  ['an account of blanks', { account: '  ' }, false],
  ['a run 59 minutes ago', { lastSyncAt: ago(59) }, false],
  ['a run an hour ago', { lastSyncAt: ago(60), lastAttemptAt: 'nonsense' }, true],
  ['an attempt since', { lastSyncAt: ago(120), lastAttemptAt: ago(10) }, false],
  ['a run of a wrong clock', { lastSyncAt: ago(-1e6), lastAttemptAt: ago(61) }, true],
])('an automatic run after %s: %o %s', (_, plan, due) => {
  expect(shouldAutoSync({ enabled: true, account: 'lin', now: NOW, ...plan })).toBe(due)
})

it('names the services that are due in their order', () => {
  // Douban is switched on but has no account, so it is left out.
  const setting = { letterboxdAutoSync: true, letterboxdUsername: 'lin', doubanAutoSync: true }
  expect(dueServices({ ...setting, wereadAutoSync: true, wereadApiKey: 'key' }, NOW)).toEqual([
    'weread',
    'letterboxd',
  ])
})
