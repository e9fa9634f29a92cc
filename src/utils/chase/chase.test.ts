/*
 * Tests how a series is followed through its episodes: days with episode counts become numbered
 * ranges, and these with a moment in time tell what is out, what is pending and whether the series
 * has ended. Further tests cover the rules that fill future days, and the records whose current
 * round stores the tracking. Moments are passed in as arguments, mostly NOON, so the expected
 * values hold on whatever day the tests run.
 */
import { describe, expect, test } from 'vitest'
import type { ChaseCacheEntry } from '@/types/chase'
import type { ChaseRecord, TimeInfoRound } from '@/types/record'
import { buildCalendar, chaseHeadline, chaseMonths, computeChase, isPreviewEnded } from './compute'
import { crossedChaseBoundary, releaseMinute, restoreChaseDay, setChaseDay } from './days'
import { applyRule, inferRhythm, initChase, ruleDefaults, ruleEndDate } from './rules'
import {
  applyChaseToTimeInfo,
  buildChaseEvents,
  type ChaseItem,
  canChase,
  chaseEntryState,
  getChaseSummary,
  openChaseTimeInfo,
} from './tracking'

const active = (total: number | null) => ({ active: true as const, total, unreleased: false })
/** A Friday. */
const NOON = new Date(2026, 4, 15, 12)

const ranges = (chase: ChaseRecord, total: number | null) =>
  buildCalendar(chase, active(total)).days.map(({ from, to }) => `${from}-${to}`)

// Four days of 4 episodes with a total of 10 give 1-4, 5-8 and 9-10; the fourth day has nothing
// left and drops out. The key that is no date is ignored.
test('episodes are numbered through the days, up to the last one', () => {
  const rules = { '2026-05-01': 4, '2026-05-02': 4, '2026-05-03': 4, '2026-05-04': 4, nonsense: 1 }
  expect(ranges({ rules }, 10)).toEqual(['1-4', '5-8', '9-10'])
  // A day set to 0 stays in the calendar as 0-0 and the later days move up: May 3 now takes 5-8
  // and May 4 takes 9-10.
  const removed = setChaseDay({ rules }, '2026-05-02', 0)
  expect(ranges(removed, 10)).toEqual(['1-4', '0-0', '5-8', '9-10'])
  // Without a total nothing is cut off, so all four days are back.
  expect(ranges(restoreChaseDay(removed, '2026-05-02'), null)).toHaveLength(4)
})

describe('what is out', () => {
  test.each([
    [undefined, '2026-05-15T23:59', 2],
    [undefined, '2026-05-16T00:00', 4],
    ['18:00', '2026-05-15T17:59', 2],
    ['18:00', '2026-05-15T18:00', 4],
  ])('with the release time %s at %s', (time, now, updatedTo) => {
    // Two episodes each on the 14th, 15th and 20th. Without a release time those of the 15th count
    // only from midnight after it; with 18:00 they count from that very minute. The 20th keeps the
    // series pending in every case.
    const chase = { rules: { '2026-05-14': 2, '2026-05-15': 2, '2026-05-20': 2 }, time }
    const result = computeChase(chase, active(null), new Date(now))
    expect(result).toMatchObject({ updatedTo, ended: false, pending: true })
  })

  // Dates go before Douban's count when both are there: Douban says 9, but only the 6 of May 1 are
  // out by May 15, so the answer is 6.
  test.each<[string, ChaseCacheEntry, object]>([
    ['Douban alone', { douban: { count: 12, complete: false } }, { updatedTo: 12, pending: true }],
    [
      'Douban ahead of the dates',
      { douban: { count: 9, complete: false }, tmdbDays: { '2026-05-01': 6, '2026-05-20': 6 } },
      { updatedTo: 6 },
    ],
    ['a finished one', { douban: { count: 40, complete: true } }, { updatedTo: 40, ended: true }],
    ['an unreleased one', { unreleased: true }, { updatedTo: 0, upcoming: true }],
  ])('before it is tracked: %s', (_, entry, expected) => {
    expect(computeChase({}, entry, NOON)).toMatchObject(expected)
  })

  test('the end of a tracked series without a known total is its last day', () => {
    const chase = { rules: { '2026-05-01': 3 } }
    // The only day has passed and no total says otherwise, so it has ended; with a total of 6,
    // three episodes are still to come.
    expect(computeChase(chase, active(null), NOON)).toMatchObject({ updatedTo: 3, ended: true })
    expect(computeChase(chase, active(6), NOON)).toMatchObject({ ended: false, pending: true })
  })

  // The entry is judged by the moment it was fetched. The last episode is of May 13: fetched on
  // the 14th it is not over yet, on the 15th it is.
  test('a season counts as over two days after its last episode', () => {
    const entry = { tmdb: null, tmdbTotal: 2, tmdbDays: { '2026-05-13': 2 } }
    expect(isPreviewEnded({ ...entry, fetchedAt: '2026-05-14T04:00:00Z' })).toBe(false)
    expect(isPreviewEnded({ ...entry, fetchedAt: '2026-05-15T04:00:00Z' })).toBe(true)
  })
})

test('months reach to the present one while the series goes on', () => {
  const months = (dates: string[], ended = false) =>
    chaseMonths(
      buildCalendar({ rules: Object.fromEntries(dates.map((date) => [date, 1])) }).days,
      '2026-05-15',
      { ended },
    )
  expect(months([])).toEqual(['2026-05'])
  expect(months(['2026-04-20'])).toEqual(['2026-04', '2026-05'])
  // A month without episodes between two others is kept, here January. The list closes with
  // February and is not carried on to May, although ended is false.
  expect(months(['2025-12-31', '2026-02-01'])).toEqual(['2025-12', '2026-01', '2026-02'])
  expect(months(['2026-04-20'], true)).toEqual(['2026-04'])
})

// A count of 0 changes the wording: an ended series then gets the headline without a total, and a
// running one counts as not aired.
test.each([
  [{ updatedTo: 8, ended: true, upcoming: false }, 'chase_ended_total'],
  [{ updatedTo: 0, ended: true, upcoming: false }, 'chase_ended'],
  [{ updatedTo: 0, ended: false, upcoming: true }, 'chase_upcoming'],
  [{ updatedTo: 8, ended: false, upcoming: false }, 'chase_updated_to'],
  [{ updatedTo: 0, ended: false, upcoming: false }, 'chase_not_aired'],
])('headline of %o', (summary, key) => {
  expect(chaseHeadline(summary).key).toBe(key)
})

test('release times and the moments at which something comes out', () => {
  // The result is minutes after midnight, 7 * 60 + 5 = 425. The hour may have one digit, the
  // minutes need two, and 24:00 is refused.
  expect(['24:00', '7:60', '7:5', '7:05'].map(releaseMinute)).toEqual([null, null, null, 425])
  const at = (hour: number, day = 15) => new Date(2026, 4, day, hour)
  // The end of the span counts and its start does not, so consecutive checks report 18:00 once.
  // Midnight is a boundary even without any release time.
  expect(crossedChaseBoundary(at(17), at(18), ['18:00'])).toBe(true)
  expect(crossedChaseBoundary(at(18), at(19), ['18:00', undefined])).toBe(false)
  expect(crossedChaseBoundary(at(23), at(0, 16), [])).toBe(true)
})

describe('rules', () => {
  // Weekday 6 is Saturday, which within this span means May 2 and May 9.
  const rule = { from: '2026-05-01', to: '2026-05-10', weekdays: [6], perDay: 3 }

  test('fill their days but never those of the user', () => {
    const chase = {
      days: { '2026-05-02': 0 },
      rules: { '2026-05-05': 1, '2026-06-01': 1 },
    }
    // May 2 belongs to the user and stays as it is, so only May 9 gets 3. The old rule day May 5
    // lies within the span and is replaced; June 1 lies outside and is kept.
    expect(applyRule(chase, rule)?.rules).toEqual({ '2026-05-09': 3, '2026-06-01': 1 })
    // Null means that the rule has no day to fill: up to May 8 the only Saturday is the user's,
    // and a span that ends before it begins has none.
    expect(applyRule(chase, { ...rule, to: '2026-05-08' })).toBeNull()
    expect(applyRule({}, { ...rule, to: '2026-04-01' })).toBeNull()
  })

  test('the rhythm is that of the last two weeks', () => {
    const all = [0, 1, 2, 3, 4, 5, 6]
    expect(inferRhythm({})).toBeNull()
    // A single day shows no weekday pattern, so every weekday is assumed, with that day's count.
    expect(inferRhythm({ '2026-05-06': 2 })).toEqual({ weekdays: all, perDay: 2 })
    const days = {
      '2026-04-01': 9,
      '2026-05-06': 1,
      '2026-05-07': 2,
      '2026-05-13': 1,
      '2026-05-14': 2,
    }
    // The 9 of April 1 is too old to matter. What remains are Wednesdays and Thursdays with 1, 2,
    // 1 and 2 episodes, which settle at 2 a day.
    expect(inferRhythm(days)).toEqual({ weekdays: [3, 4], perDay: 2 })
  })

  test('tracking begins with the air dates and goes on in their rhythm', () => {
    const tmdb = { id: 1, season: 1, name: '', year: '' }
    const tmdbDays = { '2026-05-06': 2, '2026-05-13': 2, '2026-04-29': 2, '2026-04-22': 2 }
    const { rules, rule: found } = initChase({ tmdb, tmdbDays }, 12, '2026-05-15')
    // The air dates hold 8 of 12 episodes; the missing 4 go to the next two Wednesdays. The rule
    // starts at the earliest date, though the keys are not in order.
    expect(rules).toEqual({ ...tmdbDays, '2026-05-20': 2, '2026-05-27': 2 })
    expect(found).toEqual({ weekdays: [3], perDay: 2, from: '2026-04-22' })
  })

  // With today as May 15, 30 episodes in about ten days since the premiere make 3 a day. A
  // premiere still ahead gives 10, and no count at all gives 2.
  test.each([
    [
      { premiere: '2026-05-05', douban: { count: 30, complete: false } },
      { from: '2026-05-05', perDay: 3 },
    ],
    [
      { premiere: '2026-06-05', douban: { count: 30, complete: false } },
      { from: '2026-06-05', perDay: 10 },
    ],
    [{ premiere: '2026-05-05' }, { from: '2026-05-05', perDay: 2 }],
  ])('without air dates it begins with a guess (%#)', (entry, expected) => {
    expect(initChase(entry, null, '2026-05-15').rule).toMatchObject(expected)
  })

  test('the editor offers what is still missing', () => {
    const chase = {
      rules: { '2026-05-14': 2, '2026-05-20': 2 },
      rule: { from: '', weekdays: [3], perDay: 2 },
    }
    const defaults = ruleDefaults(chase, active(8), NOON)
    // Two of 8 episodes are out by noon on May 15. The other 6, at 2 each Wednesday, take May 20,
    // May 27 and June 3.
    expect(defaults).toEqual({ from: '2026-05-20', to: '2026-06-03', weekdays: [3], perDay: 2 })
    // The span is capped: 9999 Mondays would take over 190 years, so it stops 729 days after the
    // start, on a day that is not even a Monday.
    expect(ruleEndDate('2026-05-01', [1], 1, 9999)).toBe('2028-04-29')
  })
})

describe('records', () => {
  const series: ChaseItem & { id: string } = {
    ...{ id: 'a', type: 2, status: 0, origin: 'douban', owner: 'me', did: '1', etime: '' },
    timeInfo: [],
  }
  const tracked = {
    ...series,
    timeInfo: [{ chase: { rules: { '2026-05-14': 2 }, time: '18:30' } }],
  }

  test('only a series under way can be tracked', () => {
    expect(canChase(series)).toBe(true)
    // Each change is applied alone, so each is enough by itself to rule tracking out.
    for (const change of [
      { type: 1 as const },
      { status: 1 as const },
      { origin: 'tmdb', tickets: { mediaType: 'movie' as const } },
      { timeInfo: [{ etime: '2026-01-01T00:00:00Z' }] },
    ]) {
      expect(canChase({ ...series, ...change })).toBe(false)
    }
  })

  test('the tracking lives in the current round', () => {
    const [round] = openChaseTimeInfo([], {}, null, '集') ?? []
    // An unknown total opens the new round as endless, with 1 as its total.
    expect(round).toEqual({ chase: {}, total: 1, infinity: true, unit: '集', stepInfo: [] })
    // Null says that there is nothing to open, as the round is tracked already.
    expect(openChaseTimeInfo([{ chase: {} }], {}, 9, '集')).toBeNull()
    const counted: TimeInfoRound = { total: 24, unit: '话' }
    // A round that has a total and a unit keeps them: 24 is not overwritten by the 9 passed in.
    expect(openChaseTimeInfo([counted], {}, 9, '集')).toEqual([{ ...counted, chase: {} }])
    // Returning null takes the tracking away, and a round that held nothing else goes with it.
    expect(applyChaseToTimeInfo([{ chase: {} }], () => null)).toEqual([])
  })

  test('what the page of a work offers', () => {
    const state = (item: ChaseItem, episodes = 0, entry?: ChaseCacheEntry) =>
      chaseEntryState(item, episodes, entry, false, NOON)
    expect(state(series)).toBe('hidden')
    expect(state(series, 24)).toBe('entry')
    expect(state(series, 24, { unreleased: true })).toBe('upcoming')
    expect(state(series, 24, { douban: { count: 24, complete: true } })).toBe('ended')
    // A tracked series is offered even with an episode count of 0, which hides an untracked one.
    expect(state(tracked)).toBe('entry')
    expect(getChaseSummary(tracked, undefined, NOON)?.updatedTo).toBe(2)
  })

  test('its days are events of the calendar', () => {
    // The untracked series adds no event, so the first one comes from the tracked record. Both
    // share the id "a"; the date shows which it is.
    const [event] = buildChaseEvents([series, tracked], NOON)
    expect(event).toMatchObject({ id: 'a', dateKey: '2026-05-14', chaseDay: { from: 1, to: 2 } })
    // The moment is the day in local time plus the release time, 18:30.
    expect(event?.ts).toBe(new Date(2026, 4, 14, 18, 30).getTime())
  })
})
