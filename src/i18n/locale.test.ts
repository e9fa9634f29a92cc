/*
 * Checks how the device's first language tag and the user's mode lead to a language. The preferred
 * locales are shared state, so they are put back after each test.
 */
import { afterEach, expect, it } from 'vitest'
import { setPreferredLocales } from '@/platform/locale.node'
import { getSystemLocale, languageOfMode } from './locale'

afterEach(() => setPreferredLocales(['zh-CN']))

it.each([
  ['zh_tw', ['zh-Hant-TW', 'zh-HK', 'zh-Hant-MO', 'zh-TW', 'ZH-hant']],
  ['zh_cn', ['zh-Hans-CN', 'zh-CN', 'zh-SG', 'zh-MO', 'zh']],
  // Other languages read simplified Chinese, whatever their region.
  ['zh_cn', ['en-US', 'ja-JP', 'en-HK', 'en-TW', '']],
] as const)('answers %s for %j', (language, tags) => {
  for (const tag of tags) {
    // The second tag must not count, not even behind an empty first one: 'en-US' before 'zh-TW'
    // still gives zh_cn.
    setPreferredLocales([tag, 'zh-TW'])
    expect(getSystemLocale(), tag).toBe(language)
  }
})

it('reads simplified Chinese on a device without languages', () => {
  setPreferredLocales([])
  expect(getSystemLocale()).toBe('zh_cn')
})

it('asks the system only for mode 3', () => {
  setPreferredLocales(['zh-TW'])
  // With zh-TW as the system's language, a wrong question to the system would show: 0, 4 and
  // undefined must still give zh_cn.
  expect([0, 1, 2, 3, 4, undefined].map(languageOfMode)).toEqual([
    'zh_cn',
    'zh_tw',
    'en',
    'zh_tw',
    'zh_cn',
    'zh_cn',
  ])
})
