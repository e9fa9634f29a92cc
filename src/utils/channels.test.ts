/*
 * Checks the lookup of built-in channels by code and type, and that channel text loses blanks and
 * "none" both when read and when stored.
 */
import { expect, it } from 'vitest'
import { AllChannelInfo, getChannelInfo, parseChannels, serializeChannels } from './channels'

it('has a sign of its own for every channel but "none"', () => {
  const channels = [...AllChannelInfo(), ...AllChannelInfo(1)].filter(
    ({ value }) => value !== 'none',
  )
  const signs = channels.map(({ img, icon }) => img ?? icon)
  // A Set drops duplicates, so two channels with the same sign would lower the count. A new
  // channel changes the number.
  expect(new Set(signs).size).toBe(19)
  // A single missing sign would still count as one member of the Set.
  expect(signs).not.toContain(undefined)
  expect(AllChannelInfo(3)).toEqual([])
})

it.each([
  ['qq', undefined, '腾讯视频'],
  ['kindle', undefined, 'Kindle'],
  ['kindle', 1, 'Kindle'],
  ['qq', 1, undefined],
  ['qq', 4, undefined],
  ['5f3a', undefined, undefined],
])('finds %s of type %s as %s', (value, type, label) => {
  expect(getChannelInfo(value, type)?.label).toBe(label)
})

it.each([
  ['', []],
  ['none', []],
  ['qq,,5f3a,', ['qq', '5f3a']],
])('reads the channels %j', (text, values) => {
  expect(parseChannels(text)).toEqual(values)
})

it.each([
  [['none', 'qq', '', '5f3a'], 'qq,5f3a'],
  [['none'], ''],
  [undefined, ''],
])('stores the channels %j as "%s"', (values, text) => {
  expect(serializeChannels(values)).toBe(text)
})
