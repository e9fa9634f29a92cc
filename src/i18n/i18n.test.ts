/*
 * Checks the shared i18n instance and t() against real tables: loading on demand, the order in
 * which keys and fallback texts are tried, plurals, and values put in raw. The tests share one
 * instance, so loaded tables and added texts stay from one test to the next, while the language is
 * set back after each. The first test therefore has to run before any other has chosen English.
 * The last one compares the two Chinese JSON tables directly.
 */
import { afterEach, expect, it } from 'vitest'
import type { Language } from '@/types/language'
import { builtKey, i18n, type TextKey, type TextValues, t } from './i18n'
import zhCn from './zh_cn.json'
import zhTw from './zh_tw.json'

// The promise is returned, so that vitest waits for the change before the next test starts.
afterEach(() => i18n.changeLanguage('zh_cn'))

it('reads a table once its language is chosen', async () => {
  expect(i18n.hasResourceBundle('en', 'translation')).toBe(false)
  await i18n.changeLanguage('en')
  expect(t('tab_book')).toBe('BOOK')
})

const missing = builtKey('no_such_text')
/**
 * Holds a colon and dots, by default i18next's separators for namespaces and nested keys, and must
 * still come back whole.
 */
const sentence = builtKey('已保存: 共 3 项...请稍候。')

const cases: [Language, TextKey | TextKey[], TextValues | undefined, string][] = [
  ['en', 'tab_book', undefined, 'BOOK'],
  ['zh_cn', 'tab_book', undefined, '图书'],
  ['en', 'qrlogin.scan.retry', undefined, 'Please retry'],

  // The first key with a text counts.
  ['en', ['section_todo', 'book_todo'], undefined, 'TODO'],
  ['zh_cn', ['section_todo', 'book_todo'], undefined, '想读'],
  ['zh_tw', ['section_todo', 'book_todo'], undefined, '想讀'],
  // An empty text is one, too.
  ['en', ['record_action_suffix', 'record_book'], undefined, ''],
  ['zh_cn', ['record_action_suffix', 'record_book'], undefined, '阅读'],

  ['en', 'detail_auto_fill_success', { count: 1 }, 'Filled 1 field'],
  ['en', 'detail_auto_fill_success', { count: 2 }, 'Filled 2 fields'],
  ['zh_cn', 'detail_auto_fill_success', { count: 1 }, '已补全 1 项信息'],

  // Without any text the last key is shown, so sentences show as they stand in the code.
  ['en', [missing, sentence], undefined, sentence],
  ['en', missing, { defaultValue: 'Fallback' }, 'Fallback'],

  // Values are shown as they are: neither escaped nor read as texts with places of their own.
  ['en', 'record_step_skipped', { list: `"a" & <b>/'c'` }, ` (skipped "a" & <b>/'c')`],
  ['en', 'record_step_skipped', { list: '{{x}} $t(cancel)', x: 1 }, ' (skipped {{x}} $t(cancel))'],
]

it.each(cases)('in %s, %j with %j reads "%s"', async (language, key, values, text) => {
  await i18n.changeLanguage(language)
  expect(t(key, values)).toBe(text)
})

it('falls back to simplified Chinese before it tries the next key', async () => {
  i18n.addResource('zh_cn', 'translation', 'only_here', '只有中文')
  await i18n.changeLanguage('en')
  // English has a text for tab_book, but i18next tries every language for one key before it turns
  // to the next key.
  expect(t([builtKey('only_here'), 'tab_book'])).toBe('只有中文')
})

it('gives every text of one Chinese table in the other, with the same places for values', () => {
  const textsOf = (table: object, path = ''): [string, string][] =>
    Object.entries(table).flatMap(([key, value]) =>
      typeof value === 'string' ? [[path + key, value]] : textsOf(value, `${path}${key}.`),
    )
  // Sorted, since a translation may name its values in another order. A text without places gives
  // [], because toEqual would take undefined for a missing key.
  const placesOf = (table: object) =>
    Object.fromEntries(
      textsOf(table)
        .filter(([key]) => key !== 'only_here')
        .map(([key, text]) => [key, (text.match(/{{\w+}}/g) ?? []).sort()]),
    )
  expect(placesOf(zhTw)).toEqual(placesOf(zhCn))
})
