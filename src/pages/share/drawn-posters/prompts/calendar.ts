/*
 * Builds the prompt and the fingerprint of a weekly or monthly calendar poster. Both serialize
 * records in the same way, but the prompt may leave out the oldest ones to stay within its limit,
 * while the fingerprint covers the full list. A changed record thus counts in the fingerprint even
 * if it did not fit into the prompt.
 */
import type { CalendarPeriodType } from '@/types/share'
import { resolveThumb } from '@/utils/thumb'
import { getCalendarWeekProgress } from '@/views/posters/calendar/progress'
import type { CalendarShareItem, CalendarShareRecord } from '@/views/posters/calendar/share-items'
import { buildPosterPrompt, fingerprintOf, type PosterOptions, type PosterPrompt } from './prompt'

/**
 * Empty labels are dropped along with undefined ones.
 */
const labelsOf = (texts: readonly (string | undefined)[]): string[] =>
  texts.filter((text): text is string => Boolean(text))

/**
 * The order is counted within the list passed in: when 7 of 10 records are kept, they are numbered
 * 1 to 7.
 */
const serializeCalendarRecords = (records: readonly CalendarShareRecord[]) =>
  records.map((record, index) => ({
    order: index + 1,
    title: record.title,
    type: record.type,
    hasCover: Boolean(record.customImage || record.image),
    rating: resolveThumb(record.thumb),
    progress: getCalendarWeekProgress(record),
    activity: {
      timestamp: record.shareTimestamp,
      roundNumber: record.shareRoundNumber,
      roundCount: record.shareRoundCount,
    },
    channels: labelsOf(record.shareChannels.map(({ label }) => label)),
    labels: labelsOf(record.labelInfo.map(({ content, label }) => content || label)),
  }))

/** In their own order. */
function newest(
  records: readonly CalendarShareRecord[],
  most: number,
): readonly CalendarShareRecord[] {
  if (records.length <= most) return records
  // Sorting works in place, hence the copy. With timestamps 20, 10, 30 and room for two, the set
  // holds 30 and 20, and the filter below returns them as 20, 30.
  const kept = new Set(
    [...records].sort((a, b) => b.shareTimestamp - a.shareTimestamp).slice(0, most),
  )
  return records.filter((record) => kept.has(record))
}

interface CalendarPoster {
  item: CalendarShareItem
  nickname: string
  periodType: CalendarPeriodType
}

export function buildCalendarPrompt(
  { item: { startDate, endDate, records }, nickname, periodType }: CalendarPoster,
  options: PosterOptions,
): PosterPrompt {
  const isMonth = periodType === 'month'
  return buildPosterPrompt(
    {
      poster: `${isMonth ? 'monthly' : 'weekly'}-memory sharing poster`,
      use: 'Use every record supplied below.',
      facts: 'titles, ratings, dates, progress, channels, or labels',
      nickname,
      marker: isMonth ? 'MONTH DATA' : 'WEEK DATA',
      // buildPosterPrompt calls this repeatedly with different amounts while it looks for what
      // fits, so it must have no side effects.
      data: (most) => ({
        startDate,
        endDate,
        records: serializeCalendarRecords(newest(records, most)),
      }),
      amount: records.length,
    },
    options,
  )
}

export const buildCalendarFingerprint = (
  { item: { startDate, endDate, records }, nickname, periodType }: CalendarPoster,
  options: PosterOptions,
): string =>
  fingerprintOf({ startDate, endDate, nickname }, options, {
    periodType,
    records: serializeCalendarRecords(records),
  })
