/*
 * Checks order, wording and keys of the timelines from `buildItemTimeline`, using the app's own
 * translations. The language is shared between the tests, so it is set back after each one.
 */
import { afterEach, expect, test } from 'vitest'
import { COMMON } from '@/constants/common'
import { i18n, t } from '@/i18n/i18n'
import type { TimeInfoRound } from '@/types/record'
import {
  buildItemTimeline,
  getTimelineEntryKey,
  type TimelineNote,
  type TimelineWork,
} from './entries'

/**
 * Takes a single digit only, as the zero before it is fixed.
 */
const day = (n: number) => `2026-05-0${n}T04:00:00.000Z`
const work = (timeInfo: TimeInfoRound[]): TimelineWork => ({
  id: 'w',
  type: COMMON.BOOK,
  stime: '',
  etime: '',
  timeInfo,
})

const texts = (item: TimelineWork, notes: TimelineNote[] = []) =>
  buildItemTimeline(item, notes, t).map(({ content }) => content)

afterEach(() => i18n.changeLanguage('zh_cn'))

test('one moment shows the note, the completion, the steps and the start', async () => {
  await i18n.changeLanguage('zh_cn')
  const stepInfo = [
    { step: 1, time: day(3) },
    { step: 2, time: '' },
    { step: 5, time: day(3) },
  ]
  // All dates are equal, so only the priorities and the step check can give the order below.
  const round = { stime: day(3), etime: day(3), stepInfo }
  expect(texts(work([round]), [{ id: 'n', content: 'n', feedTime: 0, time: day(3) }])).toEqual([
    'n',
    '完成阅读',
    '读完第1部分',
    '读完第3~5部分',
    '开始阅读',
  ])
})

test('days and rounds are told in the words of the language', async () => {
  // The later round is first in the list, and its start carries the tag of the second round.
  const rounds = [{ stime: day(5) }, { stime: day(1), etime: day(3) }]
  await i18n.changeLanguage('zh_cn')
  expect(texts(work(rounds))).toEqual(['开始阅读', '完成阅读（用时3天）', '开始阅读'])
  expect(buildItemTimeline(work(rounds), [], t)[0]).toMatchObject({ tag: '二刷' })
  await i18n.changeLanguage('en')
  expect(texts(work(rounds))[1]).toBe('Complete Read（3 days）')
})

test('a finished round without a start begins at its end', () => {
  // Both entries share the date of the end, so priority puts the completion first.
  const entries = buildItemTimeline(work([{ etime: day(2) }]), [], t)
  expect(entries.map(getTimelineEntryKey)).toEqual(['progress:0:etime:', 'progress:0:stime:'])
})
