import { expect, test } from 'vitest'
import { hasExpired } from './invitation'

test.each([
  ['123456', '2026-05-04T00:00:01.000Z', false],
  ['123456', '2026-05-04T00:00:00.000Z', true],
  ['123456', '', false],
  ['', '2026-05-05T00:00:00.000Z', true],
])(
  'whether nobody can join with the code "%s" until "%s": %s',
  (inviteCode, inviteExpireAt, is) => {
    expect(hasExpired({ inviteCode, inviteExpireAt }, Date.parse('2026-05-04'))).toBe(is)
  },
)
