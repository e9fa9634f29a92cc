/*
 * Checks that payloads of several shapes become the right button states, and that a press gives
 * the right next tokens. The second test starts each press from the same set, which works because
 * the functions return new sets and leave theirs alone.
 */
import { expect, test } from 'vitest'
import {
  deriveParagraphStyleState,
  deriveTextStyleState,
  parseEditorFormatPayload,
  setAlign,
  toggleFormat,
} from './format-state'

// Nothing at all and a plain object both count as no format.
test.each([
  ['h2|bold|alignRight', { h2Active: true, boldActive: true, entryActive: true }, 'right'],
  [['bulletList', '', null], { entryActive: false, paragraphActive: true }, 'left'],
  ['alignCenter|alignRight', { anyHeadingActive: false }, 'center'],
  [undefined, { entryActive: false }, 'left'],
  [{ h1: true }, { h1Active: false }, 'left'],
])('the page tells %j', (payload, text, align) => {
  expect(deriveTextStyleState(payload)).toMatchObject(text)
  const paragraph = deriveParagraphStyleState(payload)
  expect(paragraph).toMatchObject({ activeAlign: align, entryIcon: `format-align-${align}` })
  // The row with the array is the only one that holds a bullet list, so being an array stands for
  // it.
  expect(paragraph.bulletActive).toBe(Array.isArray(payload))
})

test('a press shows at once, and one heading, list or alignment takes the place of another', () => {
  const tokens = parseEditorFormatPayload('h1|bold|orderedList|alignCenter')
  // The new heading comes last, since the old one is removed before it is added.
  expect([...toggleFormat(tokens, 'h3')]).toEqual(['bold', 'orderedList', 'alignCenter', 'h3'])
  expect([...toggleFormat(tokens, 'h1')]).toEqual(['bold', 'orderedList', 'alignCenter'])
  expect([...toggleFormat(tokens, 'bulletList')]).toContain('bulletList')
  expect([...toggleFormat(tokens, 'bulletList')]).not.toContain('orderedList')
  expect([...setAlign(tokens, 'left')]).toEqual(['h1', 'bold', 'orderedList'])
  expect([...setAlign(tokens, 'justify')]).toContain('alignJustify')
})
