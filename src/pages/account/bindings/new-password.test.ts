/*
 * Checks the text for pairs of new passwords: spaces count when the two are compared, but spaces
 * alone count as empty.
 */
import { expect, it } from 'vitest'
import { getValidationText } from './new-password'

// The last two pairs differ as well, yet get the text for an empty password, because that check
// comes first.
it.each([
  ['new', 'new', ''],
  ['new', 'new ', '两次输入的密码不一致'],
  [' new', 'new', '两次输入的密码不一致'],
  [' ', '  ', '密码不能为空'],
  ['new', '', '密码不能为空'],
])('says of "%s" and "%s": %s', (password, repetition, text) => {
  expect(getValidationText(password, repetition)).toBe(text)
})
