/*
 * Checks the pure helpers behind the chase screen with fixed dates: source notes, headline, rule
 * fields and month grid. The headline and the preview run through the real computeChase and
 * buildCalendar, so a change in how those count episodes shows up here too.
 */
import { expect, test } from 'vitest'
import { COMMON } from '@/constants/common'
import { t } from '@/i18n/i18n'
import type { ChaseCacheEntry } from '@/types/chase'
import { computeChase } from '@/utils/chase/compute'
import type { ChaseItem } from '@/utils/chase/tracking'
import { headlineText, sourceNotes } from './chase-texts'
import { weeksOfMonth } from './month-grid'
import { previewRule, type RuleFields, withStart } from './rule-fields'

/**
 * It has no pubdate, yet as a douban item it still counts as having a source for its days; the
 * first row below has to switch the origin to bangumi to lose it.
 */
const ITEM: ChaseItem = {
  origin: 'douban',
  owner: 'me',
  did: '1',
  type: COMMON.MOVIE,
  status: COMMON.NORMAL,
  timeInfo: [],
}
const FETCHED = { fetchedAt: '2026-05-15T04:00:00Z' }

test.each<[string, Partial<ChaseItem>, ChaseCacheEntry | undefined, string[]]>([
  ['a work without a year', { origin: 'bangumi' }, undefined, ['chase_source_no_date']],
  ['a work that nobody was asked about', {}, undefined, []],
  ['a film', {}, { ...FETCHED, isTv: false, tmdb: null }, ['chase_not_tv']],
  [
    'a work that both know',
    {},
    {
      ...FETCHED,
      tmdb: { id: 1, season: 2, name: '山海' },
      douban: { count: 3, complete: false },
    },
    ['chase_source_tmdb', 'chase_source_douban_updating'],
  ],
  ['one unknown to TMDB', {}, { ...FETCHED, tmdb: null }, ['chase_source_unmatched']],
  [
    'one unknown to both',
    { origin: 'bangumi', pubdate: '2026' },
    { ...FETCHED, matched: null, tmdb: null },
    ['chase_source_unmatched_all'],
  ],
  ['a failure', {}, { attemptAt: FETCHED.fetchedAt }, ['chase_fetch_failed']],
])('says of %s where its days come from', (_name, change, entry, keys) => {
  // Passing false for starting is what lets the last row report a failure: its entry has an
  // attempt but no fetchedAt.
  expect(sourceNotes({ ...ITEM, ...change }, entry, false).map(({ key }) => key)).toEqual(keys)
})

test.each([
  [
    'tracked, with a total',
    { timeInfo: [{ chase: {} }], extra: { episodes: 24 } },
    '全 24 集 · 更新至 10 集',
  ],
  ['tracked, without one', { timeInfo: [{ chase: {} }] }, '更新至 10 集'],
  ['ended before it was tracked', { extra: { episodes: 24 } }, '全 24 集'],
])('the headline of a series %s', (_name, change, text) => {
  const item = { ...ITEM, ...change }
  // Today is 15 May, as months count from 0 in Date. The 10 episodes of 1 May are out and the 2 of
  // 20 May are not, so the headline says 10.
  const chase = { rules: { '2026-05-01': 10, '2026-05-20': 2 } }
  const source = { active: true, total: null, unreleased: false } as const
  const result = computeChase(chase, source, new Date(2026, 4, 15))
  // This entry is the same for the three rows but decides only the last one, where the item has no
  // chase and the series counts as ended.
  const ended: ChaseCacheEntry = { ...FETCHED, douban: { count: 24, complete: true } }
  expect(headlineText(item, ended, result, t)).toBe(text)
})

const FIELDS: RuleFields = { from: '2026-05-01', to: '2026-05-31', weekdays: [3], perDay: 2 }

test.each([
  ['2026-05-10', '2026-05-31'],
  ['2026-06-10', '2026-06-10'],
  ['2024-03-01', '2026-02-28'],
])('a rule that starts on %s ends on %s', (from, to) => {
  // The first row keeps its end, the second has passed the old end and shrinks to one day, and the
  // third is cut to a span of 730 days, both ends included.
  expect(withStart(FIELDS, from)).toMatchObject({ from, to })
})

test('the preview of a rule counts up to the total', () => {
  const source = { active: true, total: 7, unreleased: false } as const
  // Two episodes are out before the rule, and 6 May is set to none. That leaves the Wednesdays 13,
  // 20 and 27 May with episodes 3-4, 5-6 and 7: three days, five episodes.
  const chase = { rules: { '2026-04-30': 2 }, days: { '2026-05-06': 0 } }
  expect(previewRule(chase, source, FIELDS)).toEqual({ days: 3, episodes: 5 })
  expect(previewRule(chase, source, { ...FIELDS, weekdays: [] })).toBeNull()
})

test('a month begins under its weekday', () => {
  // February 2026 starts on a Sunday and has 28 days, so it fills four rows exactly. With Monday
  // first, six blanks come before it, and 34 cells need a fifth row with one blank at its end.
  const sundays = weeksOfMonth('2026-02', 0)
  expect(sundays).toHaveLength(4)
  expect(sundays[0]?.[0]).toBe('2026-02-01')
  const mondays = weeksOfMonth('2026-02', 1)
  expect(mondays).toHaveLength(5)
  expect(mondays[0]).toEqual([null, null, null, null, null, null, '2026-02-01'])
  expect(mondays[4]?.slice(5)).toEqual(['2026-02-28', null])
})
