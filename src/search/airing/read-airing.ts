/*
 * Turns what Douban and TMDB answer into counts, days, seasons and matches, without asking a site
 * or keeping state. What can't be read becomes `null` or `undefined` instead of an error. The
 * matchers compare whole titles and give `null` as soon as a second hit fits, so no choice is made
 * between equals.
 */
import type { ChaseCacheEntry, DateKey, EpisodeDays } from '@/types/chase'
import { isDateKey } from '@/utils/days'
import type { DoubanSuggestion } from '../sites/douban-mobile'
import type { TmdbHit, TmdbSeason, TmdbShow } from './tmdb-shows'

const MOST_EPISODES = 2000

/** Reads "更新至第12集", "24集全" and "全24集". */
export function parseDoubanEpisodesInfo(
  text: string,
): NonNullable<ChaseCacheEntry['douban']> | null {
  // One group is for a running series, the other two for the two ways of writing a complete one.
  // Without a match `count` becomes NaN, which fails the comparisons below and so gives null.
  const [, updating, ...complete] =
    /^(?:更新至第?(\d+)集|(\d+)集全|全(\d+)集)$/.exec(text.replace(/\s/g, '')) ?? []
  const count = Number(updating ?? complete.find(Boolean))
  return count >= 1 && count <= MOST_EPISODES ? { count, complete: !updating } : null
}

/** The first day among texts such as "2026-05-01(中国大陆)". */
export function parseDoubanPremiere(pubdate: unknown): DateKey | undefined {
  const texts: unknown[] = Array.isArray(pubdate) ? pubdate : [pubdate]
  // A day fills the first ten signs, so what follows it is cut off before the check.
  return texts.map((text) => String(text).slice(0, 10)).find(isDateKey)
}

const DIGITS: Record<string, number> = {
  零: 0,
  〇: 0,
  一: 1,
  二: 2,
  两: 2,
  三: 3,
  四: 4,
  五: 5,
  六: 6,
  七: 7,
  八: 8,
  九: 9,
}
const UNITS: Record<string, number> = { 十: 10, 百: 100 }

/**
 * A digit waits until a unit multiplies it or the text ends: 二十 is 2 × 10, and 一百零五 is 100 + 5. A
 * unit without a digit counts once, so 十二 is 10 + 2. Empty text gives 0, which `splitSeasonTitle`
 * takes for no season.
 */
export function parseChineseNumber(text: string): number | null {
  if (/^\d+$/.test(text)) return Number(text)
  let total = 0
  let digit = 0
  for (const sign of text) {
    const unit = UNITS[sign]
    const next = DIGITS[sign]
    if (unit !== undefined) {
      total += (digit || 1) * unit
      digit = 0
    } else if (next !== undefined) {
      digit = next
    } else {
      return null
    }
  }
  return total + digit
}

/** Parts "庆余年 第二季" into the series and its season; null for a title that names none. */
export function splitSeasonTitle(title: string): { base: string; season: number | null } {
  const whole = title.trim()
  const [, base = '', number = ''] =
    /^(.+?)\s*第\s*([\d零〇一二两三四五六七八九十百]+)\s*季$/.exec(whole) ?? []
  const season = parseChineseNumber(number)
  return season && base.trim() ? { base: base.trim(), season } : { base: whole, season: null }
}

/** The id of the only one that meets the condition: a series is taken for another by nobody. */
const onlyId = <T extends { id: string | number }>(
  hits: readonly T[],
  fits: (hit: T) => boolean,
): T['id'] | null => {
  const [hit, ...others] = hits.filter(fits)
  return hit?.id && others.length === 0 ? hit.id : null
}

export function pickStrictDoubanMatch(
  hits: readonly DoubanSuggestion[],
  title: string,
  year: string,
): string | null {
  const wanted = title.trim()
  // Without a year there is no match at all, as a title alone may belong to several works.
  if (!wanted || !year) return null
  const match = onlyId(
    hits,
    (hit) =>
      hit.id !== '' &&
      hit.year === year &&
      [hit.title, hit.sub_title].some((name) => name.trim() === wanted),
  )
  return match === null ? null : String(match)
}

export function pickStrictTmdbMatch(
  hits: readonly TmdbHit[],
  title: string,
  year: string,
): number | null {
  const wanted = title.trim()
  if (!wanted) return null
  // An empty year fits every show, since any text starts with an empty one. The search for a title
  // that names a season relies on this.
  const match = onlyId(
    hits,
    (hit) =>
      hit.first_air_date.startsWith(year) &&
      [hit.name, hit.original_name].some((name) => name.trim() === wanted),
  )
  return match === null ? null : Number(match)
}

/** Season 0 holds the specials; one without episodes is only announced. */
const usable = ({ season_number, episode_count }: TmdbSeason): boolean =>
  season_number > 0 && episode_count > 0

/**
 * The 0 stands for an empty list, where `Math.max` would give -Infinity, and then becomes null. Of
 * seasons 0, 2 and a 3 without episodes the latest is 2.
 */
export const pickLatestSeason = (seasons: readonly TmdbSeason[]): number | null =>
  Math.max(0, ...seasons.filter(usable).map(({ season_number }) => season_number)) || null

export const hasSeason = (seasons: readonly TmdbSeason[], number: number): boolean =>
  seasons.some((season) => usable(season) && season.season_number === number)

/** The episodes of each day, and how many there are with or without one. */
export function groupTmdbEpisodes(airDates: readonly string[]) {
  const days: EpisodeDays = {}
  for (const date of airDates.filter(isDateKey)) days[date] = (days[date] ?? 0) + 1
  return { days, total: airDates.length }
}

/**
 * A show marked as ended or canceled still counts as running while `hasNext` is set.
 */
export const isTmdbEnded = ({ status, hasNext }: TmdbShow): boolean =>
  (status === 'Ended' || status === 'Canceled') && !hasNext
