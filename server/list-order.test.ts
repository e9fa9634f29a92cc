import { expect, test } from 'vitest'
import { mergeOrder } from './list-order.js'

test.each([
  ['a given order', 'abc', '', 'cab', 'cab'],
  ['no order, with new works at the top', 'abc', 'no', '', 'noabc'],
  ['new works in their places', 'abc', 'no', 'nacob', 'nacob'],
  ['an unknown work at the end', 'abcx', 'n', 'ncba', 'ncbax'],
  ['an unknown work at the top', 'xabc', 'n', 'cban', 'xcban'],
  ['an unknown work in between', 'axbc', '', 'cba', 'cxba'],
  ['a work that is gone, and one named twice', 'ab', '', 'bgab', 'ba'],
])('%s', (_, present, added, given, merged) => {
  expect(mergeOrder([...present], [...added], [...given]).join('')).toBe(merged)
})
