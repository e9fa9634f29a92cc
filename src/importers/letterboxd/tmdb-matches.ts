import { kvStore } from '@/platform/kv-store'
import { logFailure } from '@/services/exchange'
import type { MediaType } from './keys'

const TMDB_CACHE_KEY = 'letterboxd_tmdb_cache'

interface TmdbCacheEntry {
  tmdbId: string
  mediaType: MediaType
  slug?: string
  fetchedAt: number
}

const PAUSE_MS = 1000

function isEntry(value: unknown): value is TmdbCacheEntry {
  const { tmdbId, mediaType } = { ...(value as Partial<TmdbCacheEntry> | null) }
  return Boolean(tmdbId) && (mediaType === 'movie' || mediaType === 'tv')
}

async function load(): Promise<[string, TmdbCacheEntry][]> {
  try {
    const value: unknown = JSON.parse((await kvStore.get(TMDB_CACHE_KEY)) ?? '{}')
    return Object.entries({ ...(value as object | null) }).filter(
      (pair): pair is [string, TmdbCacheEntry] => isEntry(pair[1]),
    )
  } catch (error) {
    logFailure('LetterboxdTmdbCache WARN', error)
    return []
  }
}

/** Which film is which at TMDB, so that the next import need not search. */
export class TmdbMatches {
  private storedAt = Date.now()
  private changed = false

  private constructor(private readonly entries: Map<string, TmdbCacheEntry>) {}

  static async load(): Promise<TmdbMatches> {
    return new TmdbMatches(new Map(await load()))
  }

  get(key: string): TmdbCacheEntry | undefined {
    return this.entries.get(key)
  }

  /** Thousands of films come one after the other, and all of them are stored as one text. */
  set(key: string, entry: TmdbCacheEntry): void {
    this.entries.set(key, entry)
    this.changed = true
    if (Date.now() - this.storedAt >= PAUSE_MS) void this.store()
  }

  async store(): Promise<void> {
    if (!this.changed) return
    this.storedAt = Date.now()
    this.changed = false
    await kvStore
      .set(TMDB_CACHE_KEY, JSON.stringify(Object.fromEntries(this.entries)))
      .catch((error: unknown) => logFailure('LetterboxdTmdbCache WARN', error))
  }
}
