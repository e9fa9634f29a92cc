/*
 * Sends records through buildUserItemShareElements and getUserItemShareLayout and checks the
 * progress lines, history, labels and visible slots; the titles of the index card are tested
 * directly. A case names only the fields it is about, and BARE fills in the rest. The texts have
 * to be loaded before the first test, and the language is set back after each because one of them
 * switches to English.
 */
import { afterEach, beforeAll, expect, test } from 'vitest'
import { COMMON } from '@/constants/common'
import { i18n, preloadTexts, t } from '@/i18n/i18n'
import type { TimeInfoRound } from '@/types/record'
import { buildUserItemShareElements, type SharedUserItem } from './elements'
import { getUserItemShareLayout } from './layout'
import { getIndexTitlePresentation } from './title'

/**
 * At 04:00 UTC the local date is the same from UTC-4 eastwards; farther west it would be the day
 * before.
 */
const day = (n: number) => `2024-03-${String(n).padStart(2, '0')}T04:00:00.000Z`
const labels = (...names: string[]) => names.map((content) => ({ id: '', label: '', content }))

const BARE: SharedUserItem = {
  title: '山海',
  type: COMMON.BOOK,
  image: '',
  customImage: '',
  author: [],
  publisher: '',
  pubdate: '',
  thumb: -1,
  labelInfo: [],
  timeInfo: [],
  stime: '',
  etime: '',
  createdAt: '',
}

const layoutOf = (item: Partial<SharedUserItem>, template = 'index') =>
  getUserItemShareLayout(template, buildUserItemShareElements({ ...BARE, ...item }, '', t))

beforeAll(preloadTexts)
afterEach(() => i18n.changeLanguage('zh_cn'))

test('the current round is told from its start to its finish', async () => {
  const stepInfo = [
    { step: 30, time: '' },
    { step: 60, time: day(3), stepSkip: [45, 40], stepThumb: 45 },
    { step: 61, time: day(1) },
  ]
  const book = { timeInfo: [{ stime: day(1), etime: day(9), unit: '页', stepInfo }] }
  // A function, because the sentences are made in the language of the moment and have to be built
  // again after the switch.
  const told = () => layoutOf(book).progressRecords.map(({ time, text }) => `${time} ${text}`)
  // The step to 30 has no time and is left out, yet the next one still begins at 31. The start and
  // the step to 61 share a time, and the stable sort keeps the start first.
  expect(told()).toEqual([
    '2024-03-01 开始阅读',
    '2024-03-01 读完第61页',
    '2024-03-03 读完第31~60页（跳过40、45） ★4.5',
    '2024-03-09 完成阅读',
  ])
  await i18n.changeLanguage('en')
  expect(told()[2]).toBe('2024-03-03 Read No.31~60页 (skipped 40、45) ★4.5')
})

const OPEN: TimeInfoRound = { stime: day(20), etime: '' }
const SECOND: TimeInfoRound = { stime: day(10), etime: day(12) }
const FIRST: TimeInfoRound = { stime: day(1), etime: day(2) }
const UNDATED: TimeInfoRound = { etime: day(2) }

test.each([
  { rounds: [OPEN, SECOND, FIRST], history: [`1 ${day(2)}`, `2 ${day(12)}`, '3 null'] },
  { rounds: [OPEN, UNDATED], history: ['1 null'] },
  { rounds: [FIRST], history: [] },
  { rounds: [], history: [] },
])('the history of $rounds.length rounds', ({ rounds, history }) => {
  // With no rounds the record's own stime makes a single one, which is still too few for a
  // history.
  const { timeline } = layoutOf({ timeInfo: rounds, stime: day(1) })
  expect(timeline.map(({ round, etime }) => `${round} ${etime}`)).toEqual(history)
})

test('labels stand once each, and all of them only on the index card', () => {
  const labelInfo = labels(' a ', 'a', '', 'b', 'c', 'd')
  expect(layoutOf({ labelInfo }).labels).toEqual(['a', 'b', 'c', 'd'])
  expect(layoutOf({ labelInfo }, 'record-archive-2').labels).toEqual(['a', 'b', 'c'])
  // No template has the id 'ai'; it gets the short list, as an archive card does.
  expect(layoutOf({ labelInfo }, 'ai').labels).toEqual(['a', 'b', 'c'])
})

test('a card shows what the record holds and leaves out the rest', () => {
  const texts = (item: Partial<SharedUserItem>) =>
    Object.entries(layoutOf(item).slots).flatMap(([name, { visible, text }]) =>
      visible ? `${name} ${text}` : [],
    )
  expect(texts({})).toEqual(['title 山海'])
  // Without an author the publisher becomes the creator and is not repeated in meta, which keeps
  // only the trimmed year.
  expect(texts({ publisher: 'P', pubdate: ' 2012 ', thumb: 2, createdAt: day(15) })).toEqual([
    'title 山海',
    'creator P',
    'meta 2012',
    'rating 5',
    'date 2024.03.15',
  ])
  expect(texts({ author: ['A', 'B', 'C'], publisher: 'P', thumb: 45 })).toEqual([
    'title 山海',
    'creator A / B 等',
    'meta P',
    'rating 4.5',
  ])
})

// The surrogate pair in 𠮷野家 counts as one character, which makes three and so 'short'. Five
// characters break after the third, seven after the fourth; thirteen are over the limit of twelve
// and stay unbroken.
test.each([
  ['山海', '山海', 'short'],
  ['春江花月', '春江花月', 'long'],
  ['春江花月夜', '春江花\n月夜', 'medium'],
  ['春江花月夜之歌', '春江花月\n夜之歌', 'long'],
  ['𠮷野家', '𠮷野家', 'short'],
  ['A Long Winter Journey', 'A Long Winter Journey', 'extraLong'],
  ['一二三四五六七八九十一二三', '一二三四五六七八九十一二三', 'extraLong'],
])('the title %s beside a cover', (title, text, size) => {
  expect(getIndexTitlePresentation(title, true)).toEqual({ text, size })
  expect(getIndexTitlePresentation(title, false)).toEqual({ text: title, size: 'short' })
})
