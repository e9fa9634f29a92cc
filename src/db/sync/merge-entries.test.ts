import { expect, test } from 'vitest'
import { mergeEntries } from './merge-entries'

test.each([
  ['one added on each side', 'ab', 'abx', 'aby', 'abxy'],
  ['the same one added', 'a', 'ax', 'axy', 'axy'],
  ['taken out on either side', 'abcd', 'acd', 'abd', 'ad'],
  ['taken out here, added behind it there', 'abc', 'ac', 'abxc', 'axc'],
  ['put in order here, added there', 'abc', 'cba', 'abcx', 'cxba'],
  ['put in order there, added here', 'abc', 'abxc', 'cab', 'cabx'],
  ['two new lists', '', 'ab', 'bc', 'abc'],
])('%s', (_, base, mine, theirs, merged) => {
  expect(mergeEntries(String, [...base], [...mine], [...theirs]).join('')).toBe(merged)
})

test('an entry that changed on one side is the changed one', () => {
  const entry = (id: string, rank: number) => ({ id, rank })
  const merged = mergeEntries(
    ({ id }) => id,
    [entry('a', 1), entry('b', 1)],
    [entry('a', 2), entry('b', 1)],
    [entry('a', 1), entry('b', 3)],
  )
  expect(merged).toEqual([entry('a', 2), entry('b', 3)])
})
