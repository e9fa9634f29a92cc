import type { Database } from './database'

interface CheckpointRow {
  busy: number
  log: number
  checkpointed: number
}

/** Brings everything written into the database's main file, so that a copy of it is whole. */
export async function checkpoint(database: Database): Promise<void> {
  const [row] = await database.raw<CheckpointRow>('PRAGMA wal_checkpoint(TRUNCATE)')
  if (!row) throw new Error('checkpoint failed: empty result')
  const { busy, log, checkpointed } = row
  if (busy !== 0 || log !== checkpointed) {
    throw new Error(`checkpoint failed: busy=${busy}, log=${log}, checkpointed=${checkpointed}`)
  }
}
