import { type ImportCounters, ImportEngine, type ImportState } from '../engine'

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

export const letterboxd = new ImportEngine<LetterboxdSyncState>({
  running: false,
  stage: 'idle',
  current: 0,
  total: 0,
})
export const getLetterboxdSyncState = letterboxd.get
export const subscribeLetterboxdSync = letterboxd.subscribe
