/*
 * Measures exports of the fixture's record: the CSV by its whole duration and by its longest task,
 * the notes by their longest task alone.
 */
import type { Database } from '@/db/database'
import { exportCsv } from '@/pages/import/export/csv'
import { exportFeed } from '@/pages/import/export/notes'
import { bareRead } from './bare'
import { OWNER } from './fixture'
import { duration, longestTask, type Measurement } from './measure'

const printNotes = (database: Database) => exportFeed(database, OWNER, 12, '')

export const EXPORT_MEASUREMENTS: Measurement[] = [
  {
    name: 'Export: CSV',
    // Timed from start to end, while the next entry runs the same export for the longest single
    // block.
    run: (database) => duration(() => exportCsv(database, OWNER)),
    bare: bareRead,
    most: 4,
  },
  {
    name: 'Export: longest task of the CSV',
    run: (database) => longestTask(() => exportCsv(database, OWNER)),
    most: 100,
  },
  {
    name: 'Export: longest task of 1000 notes',
    run: (database) => longestTask(() => printNotes(database)),
    most: 100,
  },
]
