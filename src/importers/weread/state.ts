import { type ImportCounters, ImportEngine, type ImportState } from '../engine'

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

export const weread = new ImportEngine<WereadSyncState>({
  running: false,
  stage: 'idle',
  current: 0,
  total: 0,
})
export const getWereadSyncState = weread.get
export const subscribeWereadSync = weread.subscribe
