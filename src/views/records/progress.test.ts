/*
 * Covers the three steps from a work to its progress display: resolveProgress picks the round and
 * its step, progressGradient turns numbers into a bar, and infinityProgressText words a work
 * without an end. Cases for resolveProgress lay a few fields over ITEM and READING.
 */
import { afterEach, expect, test } from 'vitest'
import { i18n, t } from '@/i18n/i18n'
import type { TimeInfoRound } from '@/types/record'
import { infinityProgressText, progressGradient, resolveProgress } from './progress'
import type { RecordItem } from './record-item'

// The wording cases leave the shared i18n in English, while each of them expects Chinese at its
// start.
afterEach(() => i18n.changeLanguage('zh_cn'))

// Widths round up, so 1 of 3 is 34%, and stop at 100% for 12 of 10. The middle colour stays at
// half of the track: in a bar of 80% its stop is 50 / 80 = 0.625, in a full one 0.5.
test.each([
  [0, 10, '0%', ['#7890d4', '#7890d4'], [0, 1]],
  [1, 3, '34%', ['#7890d4', '#577bcd'], [0, 1]],
  [3, 10, '30%', ['#7890d4', '#5b7dcd'], [0, 1]],
  [5, 10, '50%', ['#7890d4', '#4771c9'], [0, 1]],
  [8, 10, '80%', ['#7890d4', '#4771c9', '#525dbb'], [0, 0.625, 1]],
  [12, 10, '100%', ['#7890d4', '#4771c9', '#5a50b2'], [0, 0.5, 1]],
])('the bar of %i / %i is %s of its track', (step, total, width, colors, locations) => {
  expect(progressGradient(step, total)).toEqual({ width, colors, locations })
})

const ITEM: RecordItem = {
  id: 'a',
  type: 1,
  status: 0,
  title: '三体',
  author: [],
  publisher: '',
  thumb: -1,
  image: '',
  customImage: '',
  channel: '',
  labelInfo: [],
  timeInfo: [],
  shua: 0,
  stime: '',
  etime: '',
  origin: 'douban',
  owner: '',
  did: '',
  tickets: {},
  extra: {},
}
const READING: TimeInfoRound = { stime: '2024-05-01T00:00:00Z', total: 300, unit: '页' }

// The third column is laid over ITEM; the last case uses it to set `shua` to 1.
test.each<[string, TimeInfoRound[], object]>([
  ['no round', [], {}],
  ['a finished round', [{ ...READING, etime: '2024-05-02T00:00:00Z' }], {}],
  ['a round without a total', [{ ...READING, total: 0 }], {}],
  ['a round that has not begun', [{ ...READING, stime: '' }], {}],
  ['an earlier round', [READING, READING], { shua: 1 }],
])('%s shows no progress', (_name, timeInfo, rest) => {
  expect(resolveProgress({ ...ITEM, ...rest, timeInfo })).toBeNull()
})

// Both times are blank, so they cannot decide between the steps. The expected 45 is the later
// entry, not the sum of 65.
test('progress is the last step of the current round', () => {
  const steps = [20, 45].map((step) => ({ step, time: '' }))
  const item = { ...ITEM, timeInfo: [{ ...READING, stepInfo: steps }] }
  expect(resolveProgress(item)).toEqual({ step: 45, total: 300, unit: '页', infinity: false })
  // Passing 0 differs from leaving the argument out, even though the item's own `shua` is 0.
  expect(resolveProgress(item, 0)).toBeNull()
})

// An empty unit falls back to a word that fits the type and language; a given one is kept as it
// is, even within English text.
test.each([
  [1, '', '读完第 12 部分', 'Up to part 12'],
  [2, '', '看完第 12 集', 'Up to ep 12'],
  [3, '章', '听完第 12 章', 'Up to 章 12'],
] as const)(
  'an endless work of type %i tells how far it is',
  async (type, unit, chinese, english) => {
    // This is a function so that the text is made again after the language changes.
    const text = () => infinityProgressText({ type }, { step: 12, unit }, t)
    expect(text()).toBe(chinese)
    await i18n.changeLanguage('en')
    expect(text()).toBe(english)
  },
)
