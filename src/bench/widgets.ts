/*
 * Measures what the heatmap and the calendar widget have to compute from a record of ten years.
 * The record is filled once, on first use, and each measurement, the bare read included, waits for
 * it before its own clock starts.
 */
import type { Database } from '@/db/database'
import { readCalendarWidgetDays } from '@/widgets/calendar-feed'
import { buildMonthlyHeatmapPayload } from '@/widgets/heatmap-feed'
import { bareRead, emptyRecord } from './bare'
import { decade, OWNER, WORKS } from './fixture'
import { duration, longestTask, type Measurement } from './measure'

let ready: Promise<void> | undefined

async function fill(database: Database): Promise<void> {
  await emptyRecord(database)
  await database.write((writer) => writer.insert('user_items', decade(WORKS)))
}

/** What both feeds do after every change, up to what the home screen gets. */
async function feed(database: Database): Promise<void> {
  const request = { database, uid: OWNER, userSetting: {}, widgetConfig: {} }
  // Both are started together, so the time runs until the slower one is done, and an error in
  // either fails the run.
  await Promise.all([buildMonthlyHeatmapPayload(request), readCalendarWidgetDays(request)])
}

async function atRecord(database: Database, measured: () => Promise<number>): Promise<number> {
  // Later runs get the same promise and do not fill the record again.
  ready ??= fill(database)
  await ready
  return measured()
}

export const WIDGET_MEASUREMENTS: Measurement[] = [
  {
    name: 'Widgets: both feeds',
    run: (database) => atRecord(database, () => duration(() => feed(database))),
    bare: (database) => atRecord(database, () => bareRead(database)),
    most: 0.5,
  },
  {
    name: 'Widgets: longest task of them',
    run: (database) => atRecord(database, () => longestTask(() => feed(database))),
    most: 50,
  },
]
