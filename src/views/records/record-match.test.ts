/*
 * Runs the matching of records against filters, years and dates as tables of cases, then the
 * splitting of a record into one entry for each round. The records are bare objects with just the
 * fields that a case needs, so the rows also show what a missing field leads to.
 */
import { expect, test } from 'vitest'
import type { TimeInfoRound } from '@/types/record'
import {
  expandMultiShuaItems,
  matchRecordFilter,
  matchRecordYear,
  type RecordMatchOptions,
} from './record-match'
import { isChannelUnset, parseRecordTimestamp, type RecordValues } from './record-values'

/**
 * All n places hold the same empty object, which suffices because matching counts rounds and does
 * not write to them.
 */
const rounds = (n: number): TimeInfoRound[] => Array(n).fill({})
const labels = (...ids: string[]) => ids.map((id) => ({ id }))

// The rows on ratings mix two kinds of stored code: 45 means 4.5 stars, while 0 and 1 are old
// codes for one and three stars, so a stored 5 is not five stars. In the rows on passes, three
// rounds make the entry without shua the third pass, and shua 1 makes it the second.
test.each<[RecordMatchOptions, RecordValues, boolean]>([
  [{}, {}, true],
  [{ searchKey: ' 马尔 ' }, { title: '百年孤独', author: ['加西亚·马尔克斯'] }, true],
  [{ searchKey: 'b c' }, { title: 'x', author: ['A B', 'C D'] }, true],
  [{ searchKey: '三体' }, { title: '百年孤独', author: '马尔克斯' }, false],
  [{ knownTypesOnly: true }, { type: 0 }, false],
  [{ type: 'movie' }, { type: 2 }, true],
  [{ type: 2 }, { type: 'movie' }, false],
  [{ type: 'book' }, { type: 2 }, false],
  [{ mode: 'todo' }, { stime: 0, etime: '0' }, true],
  [{ mode: 'todo' }, { stime: new Date(0), etime: '' }, true],
  [{ mode: 'doing' }, { stime: '2024-05-01T00:00:00.000Z' }, true],
  [{ mode: 'doing' }, { stime: 5, etime: 6 }, false],
  [{ mode: 'done' }, { etime: 6 }, true],
  [{ thumb: 4 }, { thumb: 45 }, false],
  [{ thumb: 4.5 }, { thumb: '45' }, true],
  [{ thumb: 1 }, { thumb: 0 }, true],
  [{ thumb: 3 }, { thumb: 1 }, true],
  [{ thumb: 5 }, { thumb: 5 }, false],
  [{ thumb: 'unset' }, { thumb: -1 }, true],
  [{ thumb: 'unset' }, { thumb: '' }, true],
  [{ thumb: 'unset' }, { thumb: 0 }, false],
  [{ itemShia: 3 }, { timeInfo: rounds(3) }, true],
  [{ itemShia: 2 }, { timeInfo: rounds(3) }, false],
  [{ itemShia: 2 }, { timeInfo: rounds(3), shua: 1 }, true],
  [{ itemShia: 2, shiaMatchMode: 'atLeast' }, { timeInfo: rounds(3) }, true],
  [{ itemShia: 1 }, {}, false],
  [{ itemLabel: 'a' }, { labelInfo: labels('b', 'a') }, true],
  [{ itemLabel: 'a' }, { labelInfo: labels('b') }, false],
  [{ itemLabel: 'unset' }, { labelInfo: [] }, true],
  [{ itemLabel: 'unset' }, { labelInfo: labels('b') }, false],
  [{ itemChannel: 'qq' }, { channel: 'cinema, qq' }, true],
  [{ itemChannel: 'q' }, { channel: 'qq' }, false],
  [{ itemChannel: 'unset' }, { channel: ' ,none,' }, true],
  [{ itemChannel: 'unset' }, { channel: 'none,qq' }, false],
  [
    { itemGroup: 'g', groupLabelMap: new Map([['g', new Set(['a'])]]) },
    { labelInfo: labels('a') },
    true,
  ],
  [{ itemGroup: 'g' }, { labelInfo: labels('a') }, false],
  [{ itemGroup: 'g', itemGroupLabels: new Set(['a']) }, { labelInfo: labels('a') }, true],
])('the filter %o on %o gives %s', (options, record, matches) => {
  expect(matchRecordFilter(record, options)).toBe(matches)
})

test.each<[RecordMatchOptions['yearMode'], number[]]>([
  ['todo', [2021]],
  ['doing', [2022]],
  ['done', [2024]],
  ['recommend', [2022, 2024]],
  [-1, [2024]],
  ['', [2024]],
])('with the year mode %j a record counts for the years %o', (yearMode, years) => {
  // Each date lies in another year, so the year that matches tells which date was used. The end is
  // 18:00 UTC on the last day of 2023, which is 2024 only where the local clock is six hours or
  // more ahead; the tests need such a time zone.
  const record = {
    createdAt: '2021-06-01T00:00:00.000Z',
    stime: '2022-06-01T00:00:00.000Z',
    // New Year has begun in Shanghai.
    etime: '2023-12-31T18:00:00.000Z',
  }
  const matching = [2021, 2022, 2023, 2024].filter((year) =>
    matchRecordYear(record, year, yearMode),
  )
  expect(matching).toEqual(years)
})

test('the mode names the date for the year, unless a year mode is given', () => {
  // Built from local parts in the middle of a year (month 5 is June), so these two dates keep
  // their years in every time zone.
  const record = { createdAt: new Date(2021, 5), stime: new Date(2022, 5) }
  const match = (options: RecordMatchOptions) =>
    matchRecordFilter(record, { mode: 'doing', ...options })
  expect(match({ selectYear: 2022 })).toBe(true)
  expect(match({ selectYear: 2021, yearMode: 'todo' })).toBe(true)
  // An empty year mode is still a given one: it does not fall back to the mode "doing" but lets
  // the latest stage decide, which is the start in 2022.
  expect(match({ selectYear: 2021, yearMode: '' })).toBe(false)
})

test.each([
  ['0', null],
  [' 12 ', 12],
  ['-5', -5],
  ['soon', null],
  [new Date(0), null],
  [new Date(7), 7],
  ['1970-01-01T00:00:00.009Z', 9],
])('the date %j reads as %j', (value, time) => {
  // Texts of digits count as milliseconds, also below zero; the instant 0 is no date in whichever
  // form it comes.
  expect(parseRecordTimestamp(value)).toBe(time)
})

test('a channel text without any channel counts as none', () => {
  expect([undefined, '', 'none', ' , none '].every(isChannelUnset)).toBe(true)
  expect(isChannelUnset({ channel: 'qq' })).toBe(false)
})

test('each earlier round becomes an entry with its own dates', () => {
  const item = {
    id: 'a',
    stime: '3',
    etime: '',
    timeInfo: [{}, { stime: '2' }, { stime: '1', etime: '1e' }],
  }
  // The current entry keeps the record's own dates, "3" and "", since its round is empty. The
  // second round has a start but no end, and its entry ends at that start, "2".
  const entries = expandMultiShuaItems([item])
  expect(entries.map(({ id, shua, stime, etime }) => [id, shua, stime, etime])).toEqual([
    ['a', 0, '3', ''],
    ['a', 1, '2', '2'],
    ['a', 2, '1', '1e'],
  ])
  // Without rounds a record still gives one entry, and no dates are added to it.
  expect(expandMultiShuaItems([{ id: 'b' }])).toEqual([{ id: 'b', shua: 0 }])
})
