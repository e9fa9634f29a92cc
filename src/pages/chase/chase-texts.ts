/*
 * Turns tracking data into what the chase screen says. headlineText and dayText translate and
 * return finished strings, while sourceNotes and weekdayKey return keys that the caller still has
 * to translate. Nothing here keeps state.
 */
import type { TextKey, Translate } from '@/i18n/i18n'
import type { ChaseCacheEntry, ChaseCalendarDay, ChaseResult, DateKey } from '@/types/chase'
import { chaseHeadline, isPreviewEnded } from '@/utils/chase/compute'
import { type ChaseItem, getChase, getItemTotal, hasAutoSource } from '@/utils/chase/tracking'
import { weekdayOf } from '@/utils/days'

/** How far the series is out, and of how many episodes when that is known. */
export function headlineText(
  item: ChaseItem,
  entry: ChaseCacheEntry | undefined,
  result: ChaseResult,
  t: Translate,
): string {
  const { key, count } = chaseHeadline(result)
  const total = getItemTotal(item)
  const known = total ?? result.updatedTo
  // An untracked series that has ended shows its total alone. Without a total the count of
  // released episodes takes its place, and a count of 0 falls through to the normal headline.
  if (!getChase(item) && isPreviewEnded(entry) && known > 0) {
    return t('chase_ended_total', { count: known })
  }
  const text = t(key, { count })
  // The total goes only before the "updated to" text: a total of 24 with 10 released gives both
  // parts, joined by a dot.
  if (key !== 'chase_updated_to' || total === null) return text
  return `${t('chase_ended_total', { count: total })} · ${text}`
}

interface SourceNote {
  key: TextKey
  values?: Record<string, string | number>
}

/** Where the air dates come from, or why there are none. */
export function sourceNotes(
  item: ChaseItem,
  entry: ChaseCacheEntry | undefined,
  starting: boolean,
): SourceNote[] {
  if (!hasAutoSource(item)) return [{ key: 'chase_source_no_date' }]
  // Without an entry nobody has been asked yet, which is neither a success nor a failure, so
  // nothing is said.
  if (!entry) return []
  const { isTv, tmdb, matched, douban, fetchedAt } = entry
  if (isTv === false) return [{ key: 'chase_not_tv' }]
  const notes: SourceNote[] = []
  // An undefined tmdb adds no note; null means that it was asked and knows no such series. If
  // matched is null too, the note says that no source knows it.
  if (tmdb?.name) {
    notes.push({ key: 'chase_source_tmdb', values: { name: tmdb.name, season: tmdb.season } })
  } else if (tmdb === null) {
    notes.push({
      key: matched === null ? 'chase_source_unmatched_all' : 'chase_source_unmatched',
    })
  }
  if (douban?.complete) notes.push({ key: 'chase_source_douban_complete' })
  else if (douban) {
    notes.push({ key: 'chase_source_douban_updating', values: { count: douban.count } })
  }
  // While tracking is still starting, a missing fetchedAt only means that the answer is pending.
  if (!starting && !fetchedAt) notes.push({ key: 'chase_fetch_failed' })
  return notes
}

/** Which episodes come out on a day; empty for a day without any. */
export function dayText(day: ChaseCalendarDay | undefined, t: Translate): string {
  if (!day) return ''
  if (day.removed) return t('chase_day_removed')
  return t(day.from === day.to ? 'chase_episode_single' : 'chase_episode_range', { ...day })
}

export const weekdayKey = (date: DateKey) => `chase_weekday_${weekdayOf(date)}` as TextKey
