import { expect, test } from 'vitest'
import { mergeNote } from './merge-notes'

const note = (html: string, content = '') => ({ content, content_json: JSON.stringify(html) })

const merged = (base: string, mine: string, theirs: string): string =>
  JSON.parse(mergeNote(note(base), note(mine), note(theirs)).content_json)

/** Paragraphs of one letter, or of a letter and a sign. */
const text = (letters: string): string => letters.replace(/\w'*/g, '<p>$&</p>')

test.each([
  ['one added on each side', 'ab', 'abx', 'yab', 'yabx'],
  ['both added at the end', 'ab', 'abxz', 'aby', 'abyxz'],
  ['changed here, changed there', 'abc', "a'bc", "abc'", "a'bc'"],
  ['neighbours changed', 'abcd', "abc'd", "ab''cd", "ab''c'd"],
  ['the same one changed: both stay', 'abc', "ab'c", "ab''c", "ab''b'c"],
  ['two changed on both sides', 'abcd', "ab'c'd", "ab''c''d", "ab''b'c''c'd"],
  ['the same change', 'abc', "ab'c", "ab'cx", "ab'cx"],
  ['taken out here, another one there', 'abcd', 'acd', 'abc', 'ac'],
  ['taken out here, changed there', 'abc', 'ac', "ab'c", "ab'c"],
  ['moved here, changed elsewhere there', 'abc', 'cab', "ab'c", "cab'"],
  ['moved on both sides', 'abcd', 'bcad', 'bcda', 'bcda'],
  ['moved here, taken out there', 'abc', 'cab', 'ab', 'ab'],
  ['moved here, changed there', 'abc', 'cab', "abc'", "abc'"],
  ['all written anew there', 'ab', 'abx', 'yz', 'yzx'],
  ['emptied there, added here', 'ab', 'abx', '', 'x'],
])('%s', (_, base, mine, theirs, both) => {
  expect(merged(text(base), text(mine), text(theirs))).toBe(text(both))
})

test.each([
  [
    'entries of a list',
    '<ul><li>a</li><li>b</li></ul>',
    '<ul><li>a</li><li>b</li><li>c</li></ul>',
    "<ul><li>a'</li><li>b</li><li>d</li></ul><p>e</p>",
    "<ul><li>a'</li><li>b</li><li>d</li><li>c</li></ul><p>e</p>",
  ],
  [
    'a list within a list',
    '<ol><li><p>a</p></li></ol>',
    '<ol><li><p>a</p><ul><li>b</li></ul></li></ol>',
    '<ol><li><p>a</p><ul><li>c</li></ul></li><li>d</li></ol>',
    '<ol><li><p>a</p><ul><li>c</li></ul><ul><li>b</li></ul></li><li>d</li></ol>',
  ],
  [
    'quotes, pictures and pages',
    '<blockquote><p>a</p></blockquote><img src="1.jpg">',
    '<blockquote><p>a</p><p>b</p></blockquote><img src="1.jpg"><img src="2.jpg">',
    '<iframe srcdoc="<p>c</p>"></iframe><blockquote><p>a</p></blockquote><img src="1.jpg"><p>d</p>',
    '<iframe srcdoc="<p>c</p>"></iframe><blockquote><p>a</p><p>b</p></blockquote><img src="1.jpg"><p>d</p><img src="2.jpg">',
  ],
  [
    'the look of one that only one side has changed',
    '<p>a</p><p>b</p><p>c</p>',
    '<h1>a</h1><p>b</p><p>c</p>',
    '<p>a</p><p><strong>b</strong></p><p>d</p>',
    '<h1>a</h1><p><strong>b</strong></p><p>d</p>',
  ],
  [
    'lines of one paragraph',
    '<p>a<br>b</p>',
    '<p>a<br>b<br>c</p>',
    '<p>d<br>a<br>b</p>',
    '<p>d<br>a<br>b<br>c</p>',
  ],
  [
    'what the editor has given another form',
    '<blockquote>a</blockquote><div>b</div><div>c</div>',
    "<blockquote><p>a</p></blockquote><p>b'</p><p>c</p>",
    '<blockquote><p>a</p></blockquote><p>b</p>',
    "<blockquote><p>a</p></blockquote><p>b'</p>",
  ],
  [
    'free lines',
    '<p>a</p><p></p>',
    '<p>a</p><p></p><p>b</p>',
    "<p>a'</p><p></p>",
    "<p>a'</p><p></p><p>b</p>",
  ],
])('%s', (_, base, mine, theirs, both) => {
  expect(merged(base, mine, theirs)).toBe(both)
})

test('the plain text says what the other form says', () => {
  const base = note('<p>a</p>', 'a')
  const mine = note('<p>a</p><p>1 &lt; 2 &amp; <em>b</em></p>', 'a\n1 < 2 & b')
  const theirs = note('<p>a</p><p>c</p><img src="1.jpg">', 'a\nc')
  expect(mergeNote(base, mine, theirs)).toEqual({
    content: 'a\nc\n1 < 2 & b',
    content_json: JSON.stringify(
      '<p>a</p><p>c</p><img src="1.jpg"><p>1 &lt; 2 &amp; <em>b</em></p>',
    ),
  })
})

test('notes of older forms: a plain text, and a document of blocks', () => {
  const plain = (content: string) => ({ content, content_json: '""' })
  expect(mergeNote(plain('a\nb'), plain('a\nb\nc'), plain('d\na\nb'))).toEqual(plain('d\na\nb\nc'))
  const blocks = {
    content: 'a\nb',
    content_json: JSON.stringify({ blocks: [{ text: 'a' }, { text: 'b' }], entityMap: {} }),
  }
  const both = mergeNote(blocks, note(text('abc')), note(text('db')))
  expect(both.content_json).toBe(JSON.stringify(text('dbc')))
})

test('without a common text everything stays, once', () => {
  const both = mergeNote(undefined, note(text('abc')), note(text("ab'cd")))
  expect(JSON.parse(both.content_json)).toBe(text("ab'bcd"))
})

test('a merge that meets its own outcome adds nothing, whatever was changed', () => {
  let state = 5
  const below = (limit: number): number => {
    state = (Math.imul(state, 1103515245) + 12345) & 0x7fffffff
    return Math.floor((state / 0x7fffffff) * limit)
  }
  let fresh = 0
  const changed = (words: readonly string[]): string[] =>
    words.flatMap((word) => {
      const kind = below(8)
      if (kind === 0) return []
      if (kind > 2) return [word]
      fresh += 1
      return kind === 1 ? [`n${fresh}`] : [word, `n${fresh}`]
    })
  const html = (words: readonly string[]) => words.map((word) => `<p>${word}</p>`).join('')
  for (let run = 0; run < 500; run += 1) {
    const base = Array.from({ length: below(8) }, (_, i) => (below(5) === 0 ? '' : `b${i}`))
    const [mine, theirs] = [changed(base), changed(base)]
    const both = merged(html(base), html(mine), html(theirs))
    // Free lines may come and go.
    const wordsOf = (text: string) => text.match(/\w\d+/g) ?? []
    const stays = (word: string) =>
      word[0] === 'n' || (mine.includes(word) && theirs.includes(word))
    const expected = new Set([...mine, ...theirs].filter((word) => word && stays(word)))
    expect(wordsOf(both).sort()).toEqual([...expected].sort())
    for (const side of [mine, theirs]) {
      const repeated = merged(html(base), html(side), both)
      expect(wordsOf(repeated), `${base} | ${mine} | ${theirs}`).toEqual(wordsOf(both))
    }
  }
})
