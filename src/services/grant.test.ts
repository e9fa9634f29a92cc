/*
 * Checks that a profile member reads alike as JSON text and as an object.
 */
import { expect, it } from 'vitest'
import { readMember } from './grant'

it.each([
  ['{"followee":2}', { followee: 2 }],
  [{ followee: 2 }, { followee: 2 }],
  ['followee', null],
  [null, null],
])('reads %j in a profile as %j', (member, value) => {
  expect(readMember(member)).toEqual(value)
})
