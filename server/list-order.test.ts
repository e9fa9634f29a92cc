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

test.each([
  ['one work to the top', 'abcx', '', 'xabc', 'x', 'xabc'],
  ['another to the top, where an older list is known', 'xabc', '', 'cabx', 'c', 'cxab'],
  ['one behind another that has moved', 'bxa', '', 'abcx', 'x', 'bxa'],
  ['works that have gone, and one behind such', 'ac', '', 'bcxa', 'xc', 'ca'],
  ['several together, and a new one between them', 'dabc', 'n', 'cnbad', 'cb', 'cnbda'],
  ['new works without a place, in a list put in order by others', 'cba', 'no', '', '', 'nocba'],
])('only the moved works move: %s', (_, present, added, given, moved, merged) => {
  const order = mergeOrder([...present], [...added], [...given], [...moved])
  expect(order.join('')).toBe(merged)
})
