import { expect, test } from 'vitest'
import { cssFamily } from './css-family'

test.each([
  ['monospace', 'monospace'],
  ['Songti SC', '"Songti SC"'],
  ['宋体', '"宋体"'],
  ['inherit', '"inherit"'],
  ['a"; } * { color: red', '"a\\22 \\3b  \\7d  \\2a  \\7b  color\\3a  red"'],
  ['a\\, b\n', '"a\\5c \\2c  b\\a "'],
])('%j stays one name', (family, css) => {
  expect(cssFamily(family)).toBe(css)
})
