import type { DoubanCategory } from '@/search/sites/douban-mobile'
import { type ImportCounters, ImportEngine, type ImportState } from '../engine'

export interface DoubanSyncState
  extends ImportState<'checking' | 'fetching' | 'saving' | 'complete', ImportCounters> {
  /** Which one is being fetched or saved. */
  category?: DoubanCategory
}

export const douban = new ImportEngine<DoubanSyncState>({
  running: false,
  stage: 'idle',
  current: 0,
  total: 0,
})
export const getDoubanSyncState = douban.get
export const subscribeDoubanSync = douban.subscribe
