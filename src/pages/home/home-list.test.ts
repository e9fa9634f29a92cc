/*
 * Checks how settings become the tabs and chips of Home. The functions under test take plain
 * values, so no database or screen is needed. Expected texts are Chinese because the real t is
 * passed in.
 */
import { expect, test } from 'vitest'
import { t } from '@/i18n/i18n'
import type { HeadTabFilter } from '@/types/head-tab'
import { buildTabs, type TabEntry, typeOfTab } from './head-tabs'
import { labelChips, statusChips } from './home-list'

/**
 * Only type matters to these tests; the other members complete the filter.
 */
const FILTER: HeadTabFilter = {
  year: 2024,
  type: 'movie',
  status: -2,
  mode: -1,
  thumb: -1,
  shia: -1,
  label: -1,
  channel: -1,
  desc: '',
}
const MINE = { key: 'f00d', content: '今年看的', filter: FILTER }

test('hidden tabs are left out; without any other the types have theirs', () => {
  const titles = (tabs: TabEntry[]) => tabs.map(({ title }) => title)
  // A tab with a filter is titled by its content, one without by the translation for its key.
  expect(titles(buildTabs([{ key: 'show' }, { key: 'book', hidden: true }, MINE], t))).toEqual([
    '演出',
    '今年看的',
  ])
  const types = ['图书', '影视', '声音', '演出', '娱乐']
  expect(titles(buildTabs(undefined, t))).toEqual(types)
  expect(titles(buildTabs([{ ...MINE, hidden: true }], t))).toEqual(types)
})

test('the chips of a type count its works, those of an own tab do not', () => {
  const modes = [{ key: 'done' }, { key: 'todo', hidden: true }, { key: 'giveup' }] as const
  const texts = (tab: TabEntry) =>
    statusChips([...modes], tab, { book_done: 12, book_giveup: 0 }, t).map(({ text }) => text)
  const [book, mine] = buildTabs([{ key: 'book' }, MINE], t)
  expect(texts(book)).toEqual(['已完成 12', '放弃'])
  expect(texts(mine)).toEqual(['已完成', '放弃'])
  expect([typeOfTab(book), typeOfTab(mine)]).toEqual(['book', 'movie'])
})

test('labels to choose from are kept for each tab; older settings have none', () => {
  const label = { id: 'a', label: '', content: '科幻' }
  expect(labelChips({ book: [label] }, 'book')).toEqual([{ key: 'a', text: '科幻' }])
  expect(labelChips({ book: [label] }, 'movie')).toEqual([])
  // A number is no object, so no labels are looked up in it.
  expect(labelChips(1, 'book')).toEqual([])
})
