import { IDLE, type ImportCounters, ImportEngine, type ImportState } from '../engine'

export interface WereadSyncResult extends ImportCounters {
  /** Books and albums to look at. */
  total: number
  failed: number
  /** Lists that were made or changed. */
  rankingsUpdated: number
}

export type WereadSyncState = ImportState<
  | 'validating'
  | 'shelf'
  | 'notebooks'
  | 'books'
  | 'rankings'
  | 'complete'
  /** Clears the imported notes; ends as "idle". */
  | 'resetting',
  WereadSyncResult
>

export const weread = new ImportEngine<WereadSyncState>(IDLE)
