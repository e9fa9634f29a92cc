/*
 * Pins the text helpers to exact outputs through tables of inputs, with most rows at a boundary:
 * empty parts, the last value below a limit, or one character too many.
 */
import { expect, it } from 'vitest'
import {
  exNumToChineseSimple,
  formatAuthor,
  getFileSize,
  hashText,
  isPoneAvailable,
  joinLines,
} from './text'

it.each([
  [2, '二'],
  [10, '十'],
  [12, '十二'],
  [20, '二十'],
  [101, '一百零一'],
  [110, '一百一十'],
  [1001, '一千零一'],
  [3040, '三千零四十'],
  [9999, '九千九百九十九'],
  [10000, '10000'],
  [0, ''],
  [-3, ''],
  [1.5, ''],
  [Number.NaN, ''],
])('counts %d as "%s"', (n, text) => {
  expect(exNumToChineseSimple(n)).toBe(text)
})

// The list is cut to n before empty names are dropped, so two empty names with n = 2 leave only 等.
it.each([
  [[], undefined, ''],
  [['甲', '乙'], undefined, '甲 / 乙'],
  [['甲', '', '丙'], undefined, '甲 等'],
  [['甲', '乙', '丙'], 3, '甲 / 乙 / 丙'],
  [['', '', '丙'], 2, '等'],
  ['甲, 乙', undefined, '甲, 乙'],
  [undefined, undefined, ''],
])('names the authors %j, at most %s, as "%s"', (authors, n, text) => {
  expect(formatAuthor(authors, n)).toBe(text)
})

// Limits are compared with >, so exactly 1024 ** 2 bytes still reads in KB.
it.each([
  [0, '0.00 KB'],
  [1024 ** 2, '1024.00 KB'],
  [1.5 * 1024 ** 2, '1.50 MB'],
  [1024 ** 3, '1024.00 MB'],
  [2.25 * 1024 ** 3, '2.25 GB'],
])('writes %d bytes as %s', (bytes, text) => {
  expect(getFileSize(bytes)).toBe(text)
})

it.each([
  ['13800000000', true],
  ['23800000000', false],
  ['1380000000', false],
  ['138000000000', false],
  ['13800000000\n', false],
  ['', false],
])('takes %j as a mobile number: %s', (text, valid) => {
  expect(isPoneAvailable(text)).toBe(valid)
})

it.each([
  ['笔记\n第二行\r\n\r\n完', '笔记第二行完'],
  ['\none\ntwo \nthree.\n\n', 'one two three.'],
  ['第一\none', '第一one'],
])('joins the lines of %j', (text, line) => {
  expect(joinLines(text)).toBe(line)
})

// An empty text keeps the starting value 5381, which is 45h in base 36. Changing the hash would
// orphan names already stored.
it('names texts as stored posters and reviews know them', () => {
  expect(['', 'abc'].map(hashText)).toEqual(['45h', '375fut'])
})
