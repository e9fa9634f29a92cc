/*
 * Pins how an entered Douban address shrinks to the bare id and how a key is masked: up to twelve
 * characters nothing shows, beyond that the first eight and last four.
 */
import { expect, it } from 'vitest'
import { maskWereadApiKey, normalizeDoubanUserId } from './account-texts'

it.each([
  ['https://www.douban.com/People/abc123/?_i=1', 'abc123'],
  [' abc123 ', 'abc123'],
  ['https://www.douban.com/', 'https://www.douban.com/'],
  ['', ''],
])('the Douban account of "%s"', (text, id) => {
  expect(normalizeDoubanUserId(text)).toBe(id)
})

it.each([
  [' wrk-12345678 ', '************'],
  ['wrk-1234567890abcdef', 'wrk-1234********cdef'],
  ['', ''],
])('the shown form of the key "%s"', (key, shown) => {
  expect(maskWereadApiKey(key)).toBe(shown)
})
