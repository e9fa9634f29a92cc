/*
 * Measures how long it takes to back up a record to an archive and to restore it, and the longest
 * task that each causes. Backups write a new archive every time and remove it again, while all
 * restores read one archive that the first of them makes.
 */
import { restoreRecord, unzipBackupFile, zipBackupFile } from '@/db/archive'
import type { Database } from '@/db/database'
import { files } from '@/platform/files'
import { bareInsert, bareRead } from './bare'
import { OWNER } from './fixture'
import { duration, longestTask, type Measurement } from './measure'

/**
 * The removal is part of what is timed.
 */
async function backUp(database: Database): Promise<void> {
  await files.remove(await zipBackupFile(database, OWNER))
}

/**
 * Holds the promise rather than the path, so a second caller waits for the same archive instead of
 * making another.
 */
let archive: Promise<string> | undefined

/** Over a record of the same size. */
async function restore(
  database: Database,
  measured: (work: () => Promise<void>) => Promise<number>,
): Promise<number> {
  // Made before `measured` begins, so only unzipping and restoring count.
  archive ??= zipBackupFile(database, OWNER)
  const path = await archive
  return measured(async () => restoreRecord(database, await unzipBackupFile(path, OWNER)))
}

export const BACKUP_MEASUREMENTS: Measurement[] = [
  {
    name: 'Backup up to the archive',
    run: (database) => duration(() => backUp(database)),
    bare: bareRead,
    most: 5,
  },
  {
    name: 'Backup: longest task',
    run: (database) => longestTask(() => backUp(database)),
    most: 100,
    runs: 5,
  },
  {
    name: 'Backup: restore',
    run: (database) => restore(database, duration),
    // A restore both writes and reads, so it is set against the sum of the two.
    bare: async (database) => (await bareInsert(database)) + (await bareRead(database)),
    most: 2,
    runs: 5,
  },
  {
    name: 'Backup: longest task of a restore',
    run: (database) => restore(database, longestTask),
    most: 100,
    runs: 5,
  },
]
