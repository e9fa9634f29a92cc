/*
 * Puts the measurements of the bench into one ordered list, which the page runs from top to bottom
 * against one database. The ones defined here cover the core of the record: inserting it, live
 * queries, statistics, grouping and search; the others are spread in from their own modules. The
 * order is part of the contract, since the measurements share the record and some of them rewrite
 * it.
 */
import { COMMON } from '@/constants/common'
import type { Database } from '@/db/database'
import type { UserItems } from '@/db/models/user-items'
import { groupBySection } from '@/db/sections'
import { computeStatistics } from '@/db/statistics'
import { searchAllUserItems } from '@/db/user-item-queries'
import { searchLocalItem } from '@/search/search-items'
import { findOwnRecord } from '@/views/notes/own-record'
import { BACKUP_MEASUREMENTS } from './backup'
import { bareInsert, bareRead, emptyRecord } from './bare'
import { CALENDAR_MEASUREMENTS } from './calendar'
import { CALENDAR_POSTER_MEASUREMENTS } from './calendar-posters'
import { CHARTS_MEASUREMENTS } from './charts'
import { COMMUNITY_MEASUREMENTS } from './community'
import { EXPORT_MEASUREMENTS } from './exports'
import { newRecord, OWNER, WORKS, workId } from './fixture'
import { HOME_MEASUREMENTS } from './home'
import { IMPORT_MEASUREMENTS } from './imports'
import { duration, longestTask, type Measurement } from './measure'
import { NOTE_MEASUREMENTS } from './note'
import { PLAYER_MEASUREMENTS } from './player'
import { POSTER_MEASUREMENTS } from './posters'
import { SEASON_MEASUREMENTS } from './seasons'
import { SHARED_LIST_MEASUREMENTS } from './shared-lists'
import { SHELF_MEASUREMENTS } from './shelves'
import { SYNC_MEASUREMENTS } from './sync'
import { TICKET_MEASUREMENTS } from './tickets'
import { TIMELINE_MEASUREMENTS } from './timeline'
import { WEREAD_MEASUREMENTS } from './weread'
import { WHOLE_LIST_MEASUREMENTS } from './whole-list'
import { WIDGET_MEASUREMENTS } from './widgets'

/**
 * The shared query behind the live reads and the grouping; the caller decides whether to fetch it
 * once or to observe it.
 */
const ownItems = (database: Database) =>
  database.get('user_items').query((query) => query.where('owner', '=', OWNER))

/**
 * Emptying comes before the clock starts, so each run inserts into an empty record, and leaves a
 * full one for the measurements after it.
 */
const insertAgain = async (database: Database): Promise<number> => {
  await emptyRecord(database)
  // Called ahead of `duration`, so that whatever it prepares is not counted as writing.
  const write = newRecord()
  return duration(() => write(database))
}

/**
 * Resolves with the first report and drops the subscription at once, so that no observer is left
 * to slow the runs that follow.
 */
const firstRead = (database: Database): Promise<void> =>
  new Promise((resolve) => {
    // The callback uses `stop`, so the first report has to come after `observe` has returned;
    // during the call the constant would not be set yet.
    const stop = ownItems(database).observe(() => {
      stop()
      resolve()
    })
  })

/** From the write of one title until a live query over all works has reported it. */
async function writeToReport(database: Database): Promise<number> {
  // A slot for whichever promise is being waited for. The one subscription serves both the first
  // report and the one after the write.
  let report: (models: UserItems[]) => void = () => {}
  const first = new Promise<UserItems[]>((resolve) => {
    report = resolve
  })
  // The arrow looks up `report` at each call. Passing `report` itself would tie the subscription
  // to the first promise, and the second would never resolve. The column named is the one that the
  // write changes.
  const stop = ownItems(database).observeWithColumns(['title'], (models) => report(models))
  // The first read is waited for here, outside the time.
  await first
  const time = await duration(async () => {
    // The slot is refilled before the write starts, so a report that comes while the write is
    // still being awaited is not lost.
    const next = new Promise<UserItems[]>((resolve) => {
      report = resolve
    })
    // The clock reading makes the title a new one in each run, so that there is a change to
    // report.
    await database.write((writer) =>
      writer.update('user_items', workId(WORKS / 2), { title: `At ${performance.now()}` }),
    )
    await next
  })
  stop()
  return time
}

/**
 * The works are fetched before the clock starts, so the time is that of the grouping alone.
 */
async function regroup(database: Database): Promise<number> {
  const itemList = await ownItems(database).fetch()
  return duration(async () => groupBySection({ itemList, itemType: 'all' }))
}

/** Add to this list whatever else must stay fast with a long record. */
export const MEASUREMENTS: Measurement[] = [
  { name: 'insert the record', run: insertAgain, bare: bareInsert, most: 1.5, runs: 5 },
  {
    name: 'first read of a live query',
    // `firstRead` subscribes anew in each run, so this is a first answer every time and not a
    // later update.
    run: (database) => duration(() => firstRead(database)),
    bare: bareRead,
    most: 1.5,
  },
  {
    name: 'longest task during it',
    // Without a `bare` the limit is in milliseconds: the same read may hold the thread for 50 at a
    // stretch, however long it takes in all.
    run: (database) => longestTask(() => firstRead(database)),
    most: 50,
  },
  { name: 'one write until the live query reports', run: writeToReport, most: 30 },
  {
    name: 'statistics of all works',
    run: (database) => duration(() => computeStatistics(database, OWNER)),
    bare: bareRead,
    most: 2,
  },
  { name: 'sections of all works', run: regroup, bare: bareRead, most: 1 },
  {
    name: 'search in all works',
    run: (database) => duration(() => searchAllUserItems(database, '第 77')),
    bare: bareRead,
    most: 1,
  },
  {
    // The words are in every work, so all of the type are found.
    name: 'own works in the search',
    run: (database) => duration(() => searchLocalItem(database, '季节', COMMON.MOVIE)),
    bare: bareRead,
    most: 0.4,
  },
  {
    // The same for a few of all types, as they are offered to be linked to a shared list.
    name: 'own works to link',
    run: (database) => duration(() => searchAllUserItems(database, '季节', 5)),
    bare: bareRead,
    most: 0.4,
  },
  {
    // As in a note or a profile of somebody else's: only its catalogue's number is known.
    name: 'own record behind a tapped work',
    // Looks for a work from the middle of the numbers. At a limit of 0.05, a search that cost as
    // much as the bare read would be twenty times over.
    run: (database) =>
      duration(() => findOwnRecord(database, { did: String(1_000_000 + WORKS / 2) }, 'note')),
    bare: bareRead,
    most: 0.05,
  },
  ...HOME_MEASUREMENTS,
  ...SHELF_MEASUREMENTS,
  ...WHOLE_LIST_MEASUREMENTS,
  ...COMMUNITY_MEASUREMENTS,
  ...NOTE_MEASUREMENTS,
  ...SEASON_MEASUREMENTS,
  ...PLAYER_MEASUREMENTS,
  ...TICKET_MEASUREMENTS,
  ...IMPORT_MEASUREMENTS,
  ...WEREAD_MEASUREMENTS,
  ...EXPORT_MEASUREMENTS,
  ...BACKUP_MEASUREMENTS,
  ...POSTER_MEASUREMENTS,
  // Last, since they replace the record.
  ...CALENDAR_MEASUREMENTS,
  ...WIDGET_MEASUREMENTS,
  ...TIMELINE_MEASUREMENTS,
  ...CHARTS_MEASUREMENTS,
  ...CALENDAR_POSTER_MEASUREMENTS,
  ...SYNC_MEASUREMENTS,
  ...SHARED_LIST_MEASUREMENTS,
]
