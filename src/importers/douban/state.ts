/*
 * Holds the shared engine that Douban runs go through, idle at first, and the shape of the
 * progress it reports.
 */
import type { DoubanCategory } from '@/search/sites/douban-mobile'
import { IDLE, type ImportCounters, ImportEngine, type ImportState } from '../engine'

export interface DoubanSyncState
  extends ImportState<'checking' | 'fetching' | 'saving' | 'complete', ImportCounters> {
  /** Which one is being fetched or saved. */
  category?: DoubanCategory
}

export const douban = new ImportEngine<DoubanSyncState>(IDLE)
