import { expect, it } from 'vitest'
import type { Fields } from '@/utils/json'
import { normalizeWereadPublishTime } from './client'
import { buildPreparedFeeds, findWholeBookRating } from './notes'
import { mergeProgressTimeInfo } from './progress'

const build = (reviews: Fields[], highlights: Fields[], skipHighlights = false) =>
  buildPreparedFeeds(
    { bookId: '1', reviews, highlights, chapters: [{ chapterUid: 3, title: ' Three ' }] },
    { skipHighlights },
  )

const mark = (bookmarkId: string, more: Fields = {}): Fields => ({
  ...{ bookmarkId, range: '1-2', chapterUid: 3, markText: ' a < "b" ', createTime: 1_600_000_000 },
  ...more,
})

it('puts the passage and the chapter under a thought', () => {
  const thought = { content: 'x\n\n y & z', range: '1-2', chapterUid: 3, createTime: 1.6e12 }
  const [note, other, ...rest] = build([thought], [mark('a'), mark('b')])
  expect(note).toMatchObject({
    content: 'x\n\n y & z\na < "b"\n章节：Three',
    contentJSON:
      '<p>x</p><p>y &amp; z</p><blockquote>a &lt; &quot;b&quot;</blockquote><p>章节：Three</p>',
    feedTime: 1.6e12,
  })
  // The second highlight of the passage is a note of its own.
  expect([other?.content, other?.feedTime, rest]).toEqual(['a < "b"\n章节：Three', 1.6e12, []])
})

it.each([
  ['a highlight in another chapter', [{ content: 'x', range: '1-2', chapterUid: 4 }], false, 2],
  ['a thought without a place', [{ content: 'x' }], false, 2],
  ['skipped highlights', [{ content: 'x', range: '1-2' }, { abstract: 'q' }], true, 1],
  ['a passage without a thought', [{ abstract: 'q' }, { content: ' ' }], false, 2],
])('%s', (_, reviews, skip, count) => {
  expect(build(reviews, [mark('a'), mark('b', { markText: ' ' })], skip)).toHaveLength(count)
})

it('knows a thought without an id again when there are newer ones', () => {
  const old = { content: 'old', createTime: 5, range: '1' }
  const [before] = build([old], [])
  const notes = build([{ content: 'new', createTime: 9 }, old], [])
  expect(notes[1]?.id).toBe(before?.id)
  expect(notes[0]?.id).not.toBe(before?.id)
})

it.each([
  [4, 40],
  [80, 40],
  [101, undefined],
  [-1, undefined],
])('%s stars give the rating %s', (star, rating) => {
  expect(findWholeBookRating([{ star: 2, chapterName: 'One' }, { star }])).toBe(rating)
})

it.each([
  ['2020-01-02 03:04:05', '2020-01-02'],
  ['2020-01-02T03:04:05.678+0800', '2020-01-02'],
  [' 2020 ', '2020'],
  [undefined, ''],
])('the day of publication in %s', (text, day) => {
  expect(normalizeWereadPublishTime(text)).toBe(day)
})

const step = (percent: number, updateTime = 1_700_000_000) => ({ progress: percent, updateTime })
const OPEN = { stime: '2024-01-01T00:00:00.000Z', unit: '%', total: 100, stepInfo: [] }
const AT_50 = { ...OPEN, stepInfo: [{ step: 50, time: '' }] }

it.each([
  ['nothing read', [], step(0), 0],
  ['a step back', [AT_50], step(40), 0],
  ['what the last run has seen', [], step(40), 1_700_000_000],
  ['a round that is over', [{ ...OPEN, etime: '2024-02-01T00:00:00.000Z' }], step(40), 0],
  ['no time', [], step(40, 0), 0],
  ['an end before the round was begun', [AT_50], step(100), 0],
  ['a new round begun after it', [OPEN, { etime: '2023-01-01T00:00:00.000Z' }], step(60), 0],
  ['a count without a total', [{ ...AT_50, unit: '章', total: 0 }], step(60), 0],
])('progress changes nothing with %s', (_, rounds, progress, seen) => {
  expect(mergeProgressTimeInfo(rounds, progress, seen)).toEqual(rounds)
})
