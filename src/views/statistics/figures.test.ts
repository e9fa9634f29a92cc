/*
 * Seeds an in-test database with a small record and checks the statistics figures worked out from
 * it. readRecord writes works and notes, then returns three things for the tests: the counted
 * works, a function for the figures of one month, and the totals that computeStatistics keeps by
 * year. Tests that depend on the zone set process.env.TZ before they call it. The expected values
 * hang together across tests, so a change to one work or note shifts lists, heat map days,
 * differences and yearly totals at once. The later tests feed small literal inputs to the grid and
 * year functions.
 */
import { afterEach, expect, test } from 'vitest'
import { getFeedEntriesInRange } from '@/db/notes'
import { computeStatistics } from '@/db/statistics'
import { databaseWith, ME } from '@/db/test-database'
import { t } from '@/i18n/i18n'
import type { WidgetData } from '@/state/statistics'
import type { TimeInfoRound } from '@/types/record'
import { loadMonthlyHeatmapData } from './activity'
import { COUNTED_COLUMNS, countedWork } from './counted-work'
import { buildMonthlyHeatmapGrid } from './heatmap'
import { buildMonthlyStats, getMonthlyList, type MonthlyKind } from './month-figures'
import {
  getCardOrderedWeekdays,
  getMonthDays,
  getMonthRange,
  getWidgetOrderedWeekdays,
} from './months'
import {
  getFootprintStats,
  getMonthDoneByType,
  getMonthlyTrendSummary,
  getYearlyCategoryStats,
  getYearlyDelta,
  getYearlyMonthlyRecords,
  normalizeYearlyFeeds,
} from './year-figures'

const zone = process.env.TZ
afterEach(() => {
  process.env.TZ = zone
})

/** In Shanghai, whatever the device's zone is. */
const at = (time: string) => Date.parse(`${time}+08:00`)
/**
 * Rounds hold their times as UTC text, so '2024-01-01T00:00' becomes '2023-12-31T16:00:00.000Z'.
 * The moment stays fixed while the zone under test decides its day and month.
 */
const iso = (time: string) => new Date(at(time)).toISOString()

/**
 * An empty time stays empty instead of being parsed, which is how a round says that its start or
 * end is unknown. Steps are numbered from 1 in the order given.
 */
const pass = (stime: string, etime = '', steps: string[] = []): TimeInfoRound => ({
  stime: stime && iso(stime),
  etime: etime && iso(etime),
  stepInfo: steps.map((time, i) => ({ step: i + 1, time: iso(time) })),
})

/** A work whose own dates are those of its first round. */
const work = (id: string, type: 1 | 2 | 4, created: string, ...rounds: TimeInfoRound[]) => ({
  id,
  type,
  created_at: at(created),
  stime: Date.parse(rounds[0]?.stime ?? '') || 0,
  etime: Date.parse(rounds[0]?.etime ?? '') || 0,
  time_info: rounds,
})

/**
 * The zone has to be set before the call, because widgetData is totalled here, while statsOf works
 * out its month only when it is called.
 */
async function readRecord() {
  const database = await databaseWith([
    // Read again within the month.
    work(
      'novel',
      1,
      '2023-12-30T12:00',
      pass('2024-03-10T12:00', '2024-03-20T12:00'),
      pass('2024-02-28T12:00', '2024-03-05T12:00'),
    ),
    work('leap', 2, '2024-02-29T08:00', pass('2024-02-29T20:00', '2024-02-29T23:59:59.999')),
    work('midnight', 4, '2024-01-01T00:00', pass('2023-12-31T22:00', '2024-01-01T00:00')),
    work('winter', 1, '2023-12-01T12:00', pass('2023-12-15T12:00', '2023-12-15T12:00')),
    // Of the earlier viewing only the start is known.
    work(
      'series',
      2,
      '2024-01-02T12:00',
      pass('2024-03-01T12:00', '', ['2024-03-01T20:00', '2024-03-08T20:00']),
      pass('2024-01-03T12:00', '', ['2024-01-04T12:00', '2024-03-08T20:00']),
    ),
    { ...work('given up', 2, '2024-01-05T12:00', pass('2024-03-04T12:00')), status: -1 },
    { ...work('archived', 1, '2024-03-01T12:00', pass('', '2024-03-01T12:00')), status: 1 },
  ])
  // A feed_time of 0 leaves created_at to place the note: "a" lands on 6 March. Otherwise
  // feed_time wins, so "b" belongs to 31 March though it was created in May, and "c" to May 2023.
  const note = (id: string, user_item_id: string, feed_time: number, created_at: string) => ({
    id,
    owner: ME,
    user_item_id,
    feed_time,
    created_at: at(created_at),
  })
  // Two notes are about the novel and one is about the work with status -1, which is in none of
  // the monthly lists but whose note still counts.
  await database.write((writer) =>
    writer.insert('feeds', [
      note('a', 'given up', 0, '2024-03-06T12:00'),
      note('b', 'novel', at('2024-03-31T23:00'), '2024-05-01T12:00'),
      note('c', 'novel', at('2023-05-02T12:00'), '2024-03-01T12:00'),
    ]),
  )
  const rows = await database
    .get('user_items')
    .queryColumns(COUNTED_COLUMNS, (all) => all)
    .fetch()
  const { widgetData } = await computeStatistics(database, ME)
  const items = rows.map(countedWork)
  // Notes are fetched for the same bounds that buildMonthlyStats gives to the works, so both
  // halves of the figures cover one month.
  const statsOf = async (year: number, month: number) => {
    const { start, end } = getMonthRange(year, month)
    const feedTimes = await getFeedEntriesInRange(database, start, end)
    return buildMonthlyStats({ items, feedTimes, year, month })
  }
  return { database, items, statsOf, widgetData }
}

// Each row gives zone, kind, year, month and the expected "id round", newest first. The end of
// "midnight" is the first moment of January in Shanghai but 11:00 on 31 December in New York. The
// end of "leap" is the last millisecond of February in Shanghai and already 1 March in Auckland.
// So both bounds of a month must be inclusive.
test.each<[string, MonthlyKind, number, number, string[]]>([
  ['Asia/Shanghai', 'done', 2024, 3, ['novel 0', 'novel 1']],
  ['Asia/Shanghai', 'done', 2024, 2, ['leap 0']],
  ['Asia/Shanghai', 'done', 2024, 1, ['series 1', 'midnight 0']],
  ['Asia/Shanghai', 'done', 2023, 12, ['winter 0']],
  ['America/New_York', 'done', 2024, 1, ['series 1']],
  ['America/New_York', 'done', 2023, 12, ['midnight 0', 'winter 0']],
  ['Pacific/Auckland', 'done', 2024, 3, ['novel 0', 'novel 1', 'leap 0']],
  // Of two steps at one moment the one of the newer viewing counts.
  ['Asia/Shanghai', 'progress', 2024, 3, ['series 0']],
  ['Asia/Shanghai', 'progress', 2024, 1, ['series 1']],
  ['Asia/Shanghai', 'doing', 2024, 3, ['series 0']],
  ['Asia/Shanghai', 'new', 2024, 1, ['series 0', 'midnight 0']],
])('in %s the works "%s" in %i-%i', async (TZ, kind, year, month, expected) => {
  process.env.TZ = TZ
  const { items } = await readRecord()
  const list = getMonthlyList(items, year, month, kind)
  // The comparison covers the order too: novel 0 ended on 20 March and stands before novel 1,
  // which ended on the 5th.
  expect(list.map(({ item, shua }) => `${item.id} ${shua}`)).toEqual(expected)
})

/**
 * December 2023 to April 2024, as Date carries months past 12 into the next year. The dates are
 * made before a test changes the zone; in the middle of a month, a shift of some hours can't move
 * them into another one.
 */
const MONTHS = [12, 13, 14, 15, 16].map((month) => new Date(2023, month - 1, 15))

test.each(['Asia/Shanghai', 'America/New_York', 'Pacific/Auckland'])(
  'in %s each figure is the length of its list, and months agree with their year',
  async (TZ) => {
    process.env.TZ = TZ
    const { items, statsOf, widgetData } = await readRecord()
    for (const date of MONTHS) {
      const [year, month] = [date.getFullYear(), date.getMonth() + 1]
      const { newCount, doingCount, doneCount, progressCount, media } = await statsOf(year, month)
      const kinds = ['new', 'doing', 'done', 'progress'] as const
      expect([newCount, doingCount, doneCount, progressCount]).toEqual(
        kinds.map((kind) => getMonthlyList(items, year, month, kind).length),
      )
      // Two separate routes must agree here: the rounds that fall in the month, and the totals by
      // month inside widgetData.
      expect(media).toEqual(getMonthDoneByType(widgetData, year, month))
      for (const { key, count } of media) {
        expect(getMonthlyList(items, year, month, 'done', key)).toHaveLength(count)
      }
    }
  },
)

/** The days with something, as "day: count/mask". */
const daysOf = (counts: readonly number[], masks: readonly number[]) =>
  counts.flatMap((count, i) => (count ? [`${i + 1}: ${count}/${masks[i]}`] : []))

// Masks have bit 0 for type 1 and bit 1 for type 2, so "6: 1/2" is the note on the given-up film.
// Day 8 counts the steps of both rounds of the series, though the progress list has that work
// once. The start of the given-up work on the 4th and the archived work on the 1st add nothing.
test('a month shows what happened and the notes, those about given-up works too', async () => {
  const { database, statsOf } = await readRecord()
  const march = await statsOf(2024, 3)
  const days = ['1: 2/2', '5: 1/1', '6: 1/2', '8: 2/2', '10: 1/1', '20: 1/1', '31: 1/1']
  expect(daysOf(march.heatmapCounts, march.heatmapTypeMasks)).toEqual(days)
  expect(march).toMatchObject({ recordDays: days.length, newFeeds: 2 })
  // March has two finished rounds against one in February. January has two against the one of
  // December 2023, which checks the step back over the turn of the year.
  const oneMore = { visible: true, direction: 'up', absDelta: 1 }
  expect(march.delta).toEqual(oneMore)
  expect((await statsOf(2024, 1)).delta).toEqual(oneMore)

  const load = async (month: number, uid = ME) => {
    const { counts, typeMasks } = await loadMonthlyHeatmapData(database, uid, 2023, month)
    return daysOf(counts, typeMasks)
  }
  // Loading from the database must give the same days as building from works already in memory.
  expect(await loadMonthlyHeatmapData(database, ME, 2024, 3)).toEqual({
    counts: march.heatmapCounts,
    typeMasks: march.heatmapTypeMasks,
  })
  // Nothing but a note, about a work of another year.
  expect(await load(5)).toEqual(['2: 1/1'])
  // Without a user there are no days, even in a month that has a note.
  expect(await load(5, '')).toEqual([])
})

// The columns are year, month, first weekday, empty cells before the 1st, and rows. March 2024
// begins on a Friday: from Sunday that is 5 + 31 = 36 cells, so 6 weeks; from Monday 4 + 31 = 35,
// so 5. February 2015 fills exactly four weeks.
test.each([
  [2024, 3, 0, 5, 6],
  [2024, 3, 1, 4, 5],
  [2024, 9, 1, 6, 6],
  [2015, 2, 0, 0, 4],
] as const)(
  '%i-%i from weekday %i: %i empty cells, %i weeks',
  (year, month, first, empty, rows) => {
    const { weeks } = buildMonthlyHeatmapGrid({ year, month, weekStartDay: first })
    const cells = weeks.flat()
    expect(weeks).toHaveLength(rows)
    // The index of the first cell that isn't null equals the number of empty cells before the 1st.
    expect(cells.findIndex(Boolean)).toBe(empty)
    expect(cells.filter(Boolean)).toHaveLength(getMonthDays(year)[month - 1] ?? 0)
  },
)

test('the headings stand in the order of the columns', () => {
  expect(getCardOrderedWeekdays(1, t, true).join('')).toBe('一二三四五六日')
  expect(getWidgetOrderedWeekdays(0, t).join('')).toBe('日一二三四五六')
})

test('a grid knows today, what is to come and how much happened', () => {
  const today = new Date(2024, 1, 28, 23, 59)
  // Index 27 is day 28. Its count of 7 is above the levels listed one by one, so it gets level 4.
  const counts = Array(29).fill(0).fill(7, 27, 28)
  const { weeks, activeDays } = buildMonthlyHeatmapGrid({ year: 2024, month: 2, counts, today })
  const last = weeks.flat().filter((cell) => cell !== null && cell.day > 26)
  expect(activeDays).toBe(1)
  expect(last.map((cell) => [cell?.dateKey, cell?.level, cell?.isToday, cell?.isFuture])).toEqual([
    ['2024-02-27', 0, false, false],
    ['2024-02-28', 4, true, false],
    ['2024-02-29', 0, false, true],
  ])
})

// The five of 2024 are the novel twice, "leap", the older round of the series and "midnight". That
// makes 2, 2 and 1 of 5, hence the ratios 0.4, 0.4 and 0.2.
test('a year counts repeated readings, its leap day and its days in a row', async () => {
  const { widgetData } = await readRecord()
  expect(getYearlyCategoryStats(widgetData, 2024)).toMatchObject({
    totalDone: 5,
    categories: [{ ratio: 0.4 }, { ratio: 0.4 }, { ratio: 0 }, { ratio: 0.2 }, { ratio: 0 }],
  })
  const { byCategory, total, totalCount } = getYearlyMonthlyRecords(widgetData, 2024)
  expect(byCategory.movie.slice(0, 3)).toEqual([1, 1, 0])
  expect([total.slice(0, 4), totalCount]).toEqual([[2, 1, 2, 0], 5])
  // One number for each day, with a decimal place for each type, so 1, 10 and 100 are all active
  // days. The zero on the fourth day ends a run of three, and the next run has two.
  const score = { 2024: [1, 10, 100, 0, 1, 1, 0] }
  expect(getFootprintStats({ score }, 2024)).toEqual({ activeDays: 5, longestStreak: 3 })
})

// A year before with nothing finished gives no comparison, and neither do equal totals.
test.each<[number, number, object]>([
  [5, 0, { visible: false, direction: 'none', absDelta: 0 }],
  [5, 5, { visible: false, direction: 'none', absDelta: 0 }],
  [5, 7, { visible: true, direction: 'down', absDelta: 2 }],
])('%i works after %i', (now, before, delta) => {
  const data: WidgetData = { book_done: { 2024: now, 2023: before } }
  expect(getYearlyDelta(data, 2024)).toEqual(delta)
})

// March and July tie at 4 and the earlier one is the peak. Months missing from the input count as
// 0, as January does once it is chosen.
test('a trend stands at its first peak until a month is chosen', () => {
  const { monthly, totalCount } = normalizeYearlyFeeds([
    { month: '03', sum: 4 },
    { month: '07', sum: 4 },
    { month: '12', sum: 1 },
  ])
  expect(totalCount).toBe(9)
  const peak = { peakMonth: 3, maxValue: 4, total: 9 }
  expect(getMonthlyTrendSummary(monthly)).toEqual({
    ...peak,
    focusedMonth: 3,
    focusedValue: 4,
    isPeakMode: true,
  })
  expect(getMonthlyTrendSummary(monthly, 1)).toEqual({
    ...peak,
    focusedMonth: 1,
    focusedValue: 0,
    isPeakMode: false,
  })
  expect(getMonthlyTrendSummary([])).toMatchObject({ peakMonth: null, focusedMonth: null })
})

// With a total of 0 the ratios must be 0, where a bare division would give NaN.
test('an empty record has zeros everywhere', () => {
  expect(getYearlyCategoryStats({}, 2024).categories.map(({ ratio }) => ratio)).toEqual([
    0, 0, 0, 0, 0,
  ])
  expect(getFootprintStats({}, 2024)).toEqual({ activeDays: 0, longestStreak: 0 })
  expect(getYearlyMonthlyRecords({}, 2024).totalCount).toBe(0)
})
