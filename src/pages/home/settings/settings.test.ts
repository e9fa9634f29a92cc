/*
 * Checks the rules behind the settings of Home without drawing any screen: how filters read as
 * text, how stored settings become a draft, and how tabs are hidden, deleted, replaced and named.
 * The helpers are called directly with small literals, and what one returns is often fed to the
 * next, as the screens do.
 */
import { expect, test } from 'vitest'
import { t } from '@/i18n/i18n'
import type { HeadTab, HeadTabFilter } from '@/types/head-tab'
import { ownViewOf, setOwnView } from '@/views/records/own-views'
import { FILTER_ALL } from '@/views/records/record-filter'
import { describeFilter, OPEN_FILTER } from './filter-text'
import { draftOf, putTab, removeTab, statusName, toggleEntry } from './view-draft'

/**
 * The ids 'deleted' in the table below are missing here on purpose of the last case.
 */
const NAMES = {
  labels: [{ id: 'l1', content: '科幻' }],
  channels: [{ id: 'c1', content: '影院' }],
}

// Each case names only the fields that differ from the open filter. The fourth gives the label
// before the channel but expects the channel first: the order is that of describeFilter, not of
// the object.
test.each<[Partial<HeadTabFilter>, string]>([
  [{}, '全部'],
  [{ type: 'book', thumb: 4, shia: 2 }, '图书、🌟4、二刷'],
  [{ status: -1, mode: 'done', year: 2011 }, '放弃、已完成、2011'],
  [{ status: 0, label: 'l1', channel: 'c1' }, '正常、影院、科幻'],
  [{ thumb: 'unset', label: 'unset', channel: 'unset' }, '未评分、无渠道、无标签'],
  [{ label: 'deleted', channel: 'deleted' }, '全部'],
])('a filter of %o reads %s', (choice, text) => {
  expect(describeFilter({ ...OPEN_FILTER, ...choice }, NAMES, t)).toBe(text)
})

const label = { id: 'l1', label: '', content: '科幻' }
/**
 * Required makes content and filter certain to the compiler, so the tests can spread and read this
 * tab without checks.
 */
const mine: Required<HeadTab> = { key: 'f00d', content: '五星', hidden: false, filter: OPEN_FILTER }

test('older and empty settings open with everything there is', () => {
  // A labelMode that is a number and not a map must be read as no labels at all.
  const draft = draftOf({ headTabs: [], typeMode: [], labelMode: 1 })
  expect(draft.headTabs.map(({ key }) => key)).toEqual([
    'book',
    'movie',
    'sound',
    'show',
    'entertainment',
  ])
  expect(draft.typeMode.map(({ key }) => key)).toEqual([
    'todo',
    'doing',
    'done',
    'giveup',
    'archive',
  ])
  // Only the fields named here are compared; others may be in the draft.
  expect(draft).toMatchObject({ viewMode: 1, isTypeMode: false, isLabelMode: false, labelMode: {} })
})

test('books may have a view of their own, also in the words of older versions', () => {
  // The stored word 'horizontal' must come out as 'shelves', while viewMode stays as a choice of
  // its own beside it.
  const draft = draftOf({ viewMode: 2, bookViewMode: 'horizontal' })
  expect(draft).toMatchObject({ bookViewMode: 'shelves', movieViewMode: 'default' })
  expect(ownViewOf('book', draft)).toBe('shelves')
  expect(ownViewOf('sound', draft)).toBeNull()
  expect(ownViewOf('book', { ...draft, ...setOwnView('book', false) })).toBeNull()
  // A list of all types has no view of its own, so switching it on must change nothing.
  expect(setOwnView(FILTER_ALL, true)).toEqual({})
})

test('one tab stays in sight, whether the others are hidden or deleted', () => {
  const tabs: HeadTab[] = [{ key: 'book' }, mine]
  // The fallback only satisfies the type: if null came back here, the next line would fail on the
  // empty list.
  const alone = toggleEntry(tabs, 'book') ?? []
  expect(alone).toEqual([{ key: 'book', hidden: true }, mine])
  // With the book tab hidden, mine is the last in sight, so hiding it is refused, while the hidden
  // one can still be brought back.
  expect(toggleEntry(alone, mine.key)).toBeNull()
  expect(toggleEntry(alone, 'book')).toEqual([{ key: 'book', hidden: false }, mine])

  const draft = draftOf({ headTabs: tabs, labelMode: { book: [label], [mine.key]: [label] } })
  // Two tabs exist, yet deleting is refused, because the one that would remain is hidden.
  expect(removeTab({ ...draft, headTabs: alone }, mine.key)).toBeNull()
  // The labels filed under the deleted key go too, and those of the book tab stay.
  expect(removeTab(draft, mine.key)).toEqual({
    headTabs: [{ key: 'book' }],
    labelMode: { book: [label] },
  })
})

test('an edited tab keeps its place', () => {
  const tabs = [{ ...mine, hidden: true }, { key: 'book' }]
  // The tab is found by its key and stays first. The edited one replaces it whole, so its hidden
  // flag turns from true to false as well.
  expect(putTab(tabs, { ...mine, content: '重读' })).toEqual([
    { ...mine, content: '重读' },
    { key: 'book' },
  ])
  // A key not yet in the list is added at the end.
  expect(putTab(tabs, { ...mine, key: 'beef' }).at(-1)?.key).toBe('beef')
})

test('statuses are called as the works of the tab ask for', () => {
  // A tab made by the user takes its wording from the type in its filter, not from its key.
  const movies = { ...mine, title: '', filter: { ...OPEN_FILTER, type: 'movie' as const } }
  expect(statusName('done', { key: 'book', title: '' }, t)).toBe('已读')
  expect(statusName('done', movies, t)).toBe('已看')
  // With a filter open to all types there is no fitting verb, so the neutral word is expected.
  expect(statusName('done', { ...mine, title: '' }, t)).toBe('已完成')
  expect(statusName('giveup', movies, t)).toBe('放弃')
})
