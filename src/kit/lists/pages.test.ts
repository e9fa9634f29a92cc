/*
 * Runs `byNumber` with pages of three against a pretend server whose rows are the letters of a
 * string, and checks which pages it asks for and what it brings.
 */
import { expect, it } from 'vitest'
import { byNumber } from './pages'

const idOf = (row: string): string => row

/** Asks for what follows the shown rows on a server that now has these. */
async function follow(shown: string, there: string) {
  const asked: number[] = []
  const ask = byNumber<string>(3, idOf, async (page, size) => {
    asked.push(page)
    const list = [...there.slice((page - 1) * size, page * size)]
    return { list, hasMore: list.length === size }
  })
  const page = await ask(null, [...shown])
  const fresh = page?.list.filter((row) => !shown.includes(row)).join('')
  return { asked, fresh, hasMore: page?.next !== null }
}

// Columns: name, shown, there, pages asked, new rows, whether more follows. With "abc" shown,
// floor(3 / 3) + 1 starts at page 2; in "xyzabcde" that is "abc" again, so page 3 follows.
it.each([
  ['the first page', '', 'abcde', [1], 'abc', true],
  ['the next page', 'abc', 'abcde', [2], 'de', false],
  ['nobody is left out after one has been removed', 'bc', 'bcdef', [1], 'd', true],
  ['one after nobody is left', '', 'defg', [1], 'def', true],
  ['new rows push a whole page down', 'abc', 'xyzabcde', [2, 3], 'de', false],
  ['a last page that is full', 'abc', 'abc', [2], '', false],
])('%s', async (_name, shown, there, asked, fresh, hasMore) => {
  expect(await follow(shown, there)).toEqual({ asked, fresh, hasMore })
})
