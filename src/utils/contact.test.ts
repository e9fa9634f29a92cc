/*
 * Checks that a phone number is reduced to its bare digits for signing in, while other names are
 * merely trimmed.
 */
import { expect, test } from 'vitest'
import { accountName } from './contact'

test.each([
  [' 13900000000', '13900000000'],
  ['+86 139-0000 0000', '13900000000'],
  ['139000000001', '139000000001'],
  ['reader 139 0000 0000', 'reader 139 0000 0000'],
  [' me@example.com ', 'me@example.com'],
])('who types "%s" signs in as "%s"', (typed, name) => {
  expect(accountName(typed)).toBe(name)
})
