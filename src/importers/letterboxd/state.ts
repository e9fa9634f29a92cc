import { IDLE, type ImportCounters, ImportEngine, type ImportState } from '../engine'

export interface LetterboxdImportResult extends ImportCounters {
  /** Films that TMDB does not know. */
  unmatched: number
}

export interface LetterboxdSyncState
  extends ImportState<
    'fetching' | 'parsing' | 'matching' | 'writing' | 'done',
    LetterboxdImportResult
  > {
  /** From the feed or from an export archive. */
  mode?: 'rss' | 'import'
}

export const letterboxd = new ImportEngine<LetterboxdSyncState>(IDLE)
