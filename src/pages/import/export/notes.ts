/*
 * Gathers one user's notes from the last months and groups them by work for printing. `exportFeed`
 * answers null when there are none, and otherwise passes the groups to `generateExportHtml`. Notes
 * arrive newest first and keep that order within their work.
 */
import type { Database } from '@/db/database'
import type { Feeds } from '@/db/models/feeds'
import type { Feed } from '@/types/record'
import { dayjs } from '@/utils/dayjs'
import { createPauses } from '@/utils/timing'
import { generateExportHtml } from './notes-page'

/**
 * Beyond this number the oldest notes of the period fall away, because the query sorts before it
 * cuts.
 */
const MOST_NOTES = 1000

export interface ExportedWork {
  title: string
  author: string[]
  publisher: string
}

export interface NoteGroup {
  item: ExportedWork
  feeds: Feed[]
}

const MISSING: ExportedWork = { title: '未知记录', author: [], publisher: '' }

/** The notes written in the last months, the newest first. */
export async function fetchFeedsInRange(
  database: Database,
  uid: string,
  months: number,
): Promise<Feeds[]> {
  const end = Date.now()
  // The first day counts in full: one month back from 15 May, 14:00, begins on 15 April at
  // midnight.
  const start = dayjs(end).subtract(months, 'month').startOf('day').valueOf()
  return database
    .get('feeds')
    .query((query) =>
      query
        .where('owner', '=', uid)
        .where('created_at', '>=', start)
        .where('created_at', '<=', end)
        .orderBy('created_at', 'desc')
        .limit(MOST_NOTES),
    )
    .fetch()
}

/** By their works; those with the most notes first. */
async function groupFeedsByItem(database: Database, feeds: readonly Feeds[]): Promise<NoteGroup[]> {
  const ids = [...new Set(feeds.map(({ userItemId }) => userItemId))]
  const works = await database.get('user_items').findAll(ids)
  // Each id gets its group beforehand, with `MISSING` where no work is found, so notes of vanished
  // works are printed too.
  const groups = new Map<string, NoteGroup>(
    ids.map((id) => [id, { item: works.get(id)?.toPureData() ?? MISSING, feeds: [] }]),
  )
  const pause = createPauses()
  for (const feed of feeds) {
    groups.get(feed.userItemId)?.feeds.push(feed.toPureData())
    await pause()
  }
  // Sorting is stable: among works with equally many notes, the one with the newest note stays
  // ahead.
  return [...groups.values()].sort((a, b) => b.feeds.length - a.feeds.length)
}

/** The page to be printed, as HTML; null when the period holds no notes. */
export async function exportFeed(
  database: Database,
  uid: string,
  months: number,
  rangeLabel: string,
): Promise<string | null> {
  const feeds = await fetchFeedsInRange(database, uid, months)
  if (feeds.length === 0) return null
  return generateExportHtml({ groups: await groupFeedsByItem(database, feeds), rangeLabel })
}
