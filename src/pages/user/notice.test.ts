/*
 * Pins that a notice is split at its first sign, later signs stay in the link, and other schemes
 * are dropped.
 */
import { expect, it } from 'vitest'
import { readNotice } from './notice'

it.each([
  ['只有文字', { text: '只有文字' }],
  ['新版本&&#https://a.example/?b=1&&#c', { text: '新版本', link: 'https://a.example/?b=1&&#c' }],
  ['没有链接&&#javascript:alert(1)', { text: '没有链接' }],
  ['', { text: '' }],
])('reads the system notice "%s"', (content, notice) => {
  expect(readNotice(content)).toEqual(notice)
})
