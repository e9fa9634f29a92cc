/*
 * Finds out when a series airs by asking two catalogues in turn. Douban gives the state of the
 * series and a title that may name a season; with that title the show is looked for at TMDB, whose
 * season gives the days. In `matched` and `tmdb`, `undefined` means not known yet, to be asked
 * again, while `null` is an answer: nothing that can be used. `fetchedAt` moves only when nothing
 * has failed on the way.
 */
import { logFailure } from '@/services/exchange'
import type { ChaseCacheEntry } from '@/types/chase'
import { positive } from '@/utils/chase/days'
import type { ChaseItem } from '@/utils/chase/tracking'
import type { Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { getDoubanSubjectDetail, searchDoubanSuggest } from '../sites/douban-mobile'
import {
  groupTmdbEpisodes,
  hasSeason,
  isTmdbEnded,
  parseDoubanEpisodesInfo,
  parseDoubanPremiere,
  pickLatestSeason,
  pickStrictDoubanMatch,
  pickStrictTmdbMatch,
  splitSeasonTitle,
} from './read-airing'
import { fetchTmdbSeason, fetchTmdbTv, searchTmdbTv } from './tmdb-shows'

/** A record whose episodes the catalogues may know. */
export type AiringItem = ChaseItem & { title: string }

/**
 * Records from these two carry the catalogue's own id in `did`; others have to be found by their
 * title.
 */
const needsMatch = ({ origin }: AiringItem): boolean => origin !== 'douban' && origin !== 'tmdb'

const matchYear = ({ pubdate = '' }: AiringItem): string => /^\d{4}/.exec(pubdate)?.[0] ?? ''

/** Null without a single match, undefined when the search failed. */
async function matchTmdb(title: string, year: string): Promise<ChaseCacheEntry['tmdb']> {
  // For "山海 第二季" of 2026 this searches "山海" without a year and keeps season 2. A title that names
  // no season is searched with its year and counts as season 1.
  const { base, season } = splitSeasonTitle(title)
  // The year is that of the season, and TMDB's that of the first one.
  const firstYear = season === null ? year : ''
  const hits = await searchTmdbTv(base, firstYear)
  if (!hits) return undefined
  const id = pickStrictTmdbMatch(hits, base, firstYear)
  return id === null ? null : { id, season: season ?? 1 }
}

async function tryDouban<T>(ask: () => Promise<T>): Promise<T | undefined> {
  try {
    return await ask()
  } catch (error) {
    logFailure('Douban airing', error)
    return undefined
  }
}

/** What Douban tells of a series. */
function readDouban(detail: Fields): Partial<ChaseCacheEntry> {
  // Only a plain `false` counts here: a missing `is_tv` is taken for a series, and a missing
  // `is_released` for one that is out.
  return {
    isTv: detail.is_tv !== false,
    douban: parseDoubanEpisodesInfo(textOf(detail.episodes_info)),
    unreleased: detail.is_released === false,
    premiere: parseDoubanPremiere(detail.pubdate),
    doubanTotal: positive(detail.episodes_count) || undefined,
  }
}

/**
 * Asks Douban and TMDB when the episodes of a series come out. What one of them does not answer stays
 * as it was, and `fetchedAt` too.
 */
export async function fetchChaseCache(
  item: AiringItem,
  previous: ChaseCacheEntry = {},
): Promise<ChaseCacheEntry> {
  const attemptAt = new Date().toISOString()
  const entry: ChaseCacheEntry = { ...previous, attemptAt }
  const complete = (): ChaseCacheEntry => ({ ...entry, fetchedAt: attemptAt })

  // A `null` from an earlier call isn't searched again. A failed search returns with `matched`
  // still unset, so the next call tries once more.
  if (needsMatch(item) && entry.matched === undefined) {
    const hits = await tryDouban(() => searchDoubanSuggest(item.title))
    if (!hits) return entry
    const id = pickStrictDoubanMatch(hits, item.title, matchYear(item))
    entry.matched = id === null ? null : { id }
  }

  let failed = false
  const match = async (title: string, year: string) => {
    entry.tmdb = await matchTmdb(title, year)
    failed ||= entry.tmdb === undefined
  }
  const doubanId = item.origin === 'douban' ? item.did : entry.matched?.id
  if (doubanId) {
    const detail = await tryDouban(() => getDoubanSubjectDetail(doubanId))
    if (detail) {
      Object.assign(entry, readDouban(detail))
      if (entry.isTv && entry.tmdb === undefined) {
        // Takes Douban's title and year rather than those of the record, as its title may name the
        // season.
        await match(textOf(detail.title), textOf(detail.year))
      }
    }
    failed ||= !detail
    // A film has no days, so TMDB isn't asked.
    if (entry.isTv === false) return failed ? entry : complete()
  } else if (entry.matched === null && entry.tmdb === undefined) {
    await match(item.title, matchYear(item))
  }

  // Runs even after a failure at Douban, since a match from before is enough for new days.
  // Assigning `undefined` changes nothing, so the old days outlast a silent TMDB.
  const known = await fetchSeason(item, entry)
  Object.assign(entry, known)
  return failed || !known ? entry : complete()
}

/** The days of the season that counts; undefined when TMDB did not answer. */
async function fetchSeason(
  { origin, did }: AiringItem,
  { tmdb }: ChaseCacheEntry,
): Promise<Partial<ChaseCacheEntry> | undefined> {
  const id = origin === 'tmdb' ? did : tmdb?.id
  // Having nothing to ask is no failure: the empty object still lets `fetchedAt` move.
  if (!id) return {}
  const show = await fetchTmdbTv(id)
  if (!show) return undefined
  const season = origin === 'tmdb' ? pickLatestSeason(show.seasons) : tmdb?.season
  if (!season || !hasSeason(show.seasons, season)) {
    // The keys have to be named: with `undefined` in them `Object.assign` wipes the days of an
    // earlier answer, which it would keep if they were missing.
    return { tmdb: null, tmdbDays: undefined, tmdbTotal: undefined, tmdbEnded: undefined }
  }
  const airDates = await fetchTmdbSeason(id, season)
  if (!airDates) return undefined
  const { days, total } = groupTmdbEpisodes(airDates)
  const { name, first_air_date } = show
  return {
    tmdb: { id: Number(id), season, name, year: first_air_date.slice(0, 4) },
    tmdbDays: days,
    tmdbTotal: total,
    tmdbEnded: isTmdbEnded(show),
  }
}
