/*
 * Runs the timeline against a database holding three works, from the reading of the record to the
 * rows with their period headers. `follow` opens a follower whose reports pile up in an array, and
 * the tests look at that array after a sleep, because reading goes on in the background. Nothing
 * is reported before `setInSight(true)`, so each test has to call it first.
 */
import { expect, test } from 'vitest'
import { COMMON } from '@/constants/common'
import { databaseWith, ME } from '@/db/test-database'
import { t } from '@/i18n/i18n'
import type { SimpleFeed } from '@/types/record'
import { sleep } from '@/utils/timing'
import { createPersonalTimelineBuilder } from './personal-timeline'
import { followRecord, type TimelineItem, type TimelineRecord } from './timeline-record'
import { createDateTexts, type Periods, withPeriods } from './timeline-rows'

/**
 * Without a zone the text is read as local time, and midday keeps the local day the same as the
 * one written.
 */
const noon = (day: string) => new Date(`${day}T12:00:00`).getTime()
const started = (id: string, ...days: string[]) => ({
  id,
  type: COMMON.BOOK,
  time_info: days.map((day) => ({ stime: new Date(noon(day)).toISOString() })),
})

/**
 * 9 March 2025 is a Sunday and the 10th a Monday, so the first day of the week decides whether the
 * entries of `a` share a week.
 */
const WORKS = [
  started('a', '2025-03-12', '2025-03-09'),
  started('b', '2025-03-10'),
  started('c', '2024-03-31'),
]

/** Opens the timeline of the works; `next` waits for the next report. */
async function follow(works: Parameters<typeof databaseWith>[0]) {
  const database = await databaseWith(works)
  const reports: TimelineRecord[] = []
  const follower = followRecord(database, ME, (record) => reports.push(record))
  return { database, reports, follower }
}

// Texts are matched as parts, so 'W13' stands for a header with its dates too. A '!' marks the
// last event before another period; `c` has none, as nothing follows it.
test.each<[Periods, string[]]>([
  [
    { mode: 'week', firstDay: 1 },
    ['W10 2025.03.10-2025.03.16', 'a', 'b!', 'W9 2025.03.03-2025.03.09', 'a!', 'W13', 'c'],
  ],
  [{ mode: 'week', firstDay: 0 }, ['W10 2025.03.09-2025.03.15', 'a', 'b', 'a!', 'W13', 'c']],
  [{ mode: 'month', firstDay: 0 }, ['March 2025', 'a', 'b', 'a!', 'March 2024', 'c']],
])('periods stand over their days: %o', async (periods, expected) => {
  const { reports, follower } = await follow(WORKS)
  follower.setInSight(true)
  await sleep(100)
  const [{ works, notes }] = reports
  const build = createPersonalTimelineBuilder<TimelineItem, SimpleFeed>()
  const rows = [...withPeriods(build(works, notes, ME, t), periods, createDateTexts('en'))]
  // Day rows are left out here; the first of them is checked on its own below.
  const shown = rows.flatMap((row) => {
    if (row.kind === 'day') return []
    if (row.kind === 'event') return [row.item.id + (row.isPeriodEnd ? '!' : '')]
    return [`${row.periodPrimary} ${row.periodSecondary}`]
  })
  expect(shown).toEqual(expected.map((text) => expect.stringContaining(text)))
  expect(rows.find(({ kind }) => kind === 'day')).toMatchObject({ dayLabelText: 'March 12 Wed' })
})

test('a burst of changes is read once, and out of sight only on the return', async () => {
  const { database, reports, follower } = await follow(WORKS)
  const rename = (title: string) =>
    database.write((writer) => writer.update('user_items', 'a', { title }))
  const titles = () => reports.map(({ works }) => works.find(({ id }) => id === 'a')?.title)
  await sleep(100)
  expect(reports).toEqual([])
  follower.setInSight(true)
  await sleep(100)
  // Three writes within a short time lead to one report, which holds the last title.
  for (const title of ['1', '2', '3']) await rename(title)
  await sleep(150)
  expect(titles()).toEqual(['Work 0', '3'])
  // This compares identity: a work that was not renamed must stay the same object from one report
  // to the next.
  expect(reports[1].works[1]).toBe(reports[0].works[1])

  follower.setInSight(false)
  await rename('4')
  await sleep(150)
  expect(reports).toHaveLength(2)
  follower.setInSight(true)
  await sleep(100)
  // Coming into sight again with nothing changed must not add a report.
  follower.setInSight(true)
  await sleep(100)
  expect(titles()).toEqual(['Work 0', '3', '4'])
})

test('after a failure everything is read again', async () => {
  const { database, reports, follower } = await follow(WORKS)
  // Kept so that the working method can be put back after the failure.
  const { read } = database
  database.read = () => Promise.reject(new Error('disk'))
  follower.setInSight(true)
  await sleep(50)
  database.read = read
  expect(reports).toEqual([])
  // No `setInSight(false)` comes between: the repeated call alone must start the reading again.
  follower.setInSight(true)
  await sleep(100)
  expect(reports[0].works).toHaveLength(3)
})
