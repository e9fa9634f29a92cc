import type { Translate } from '@/i18n/i18n'
import { numeral } from '@/i18n/phrases'
import { DateFormatter } from '@/utils/dates'
import { resolveThumb } from '@/utils/thumb'
import { coverOf } from '../cover-of'
import { getCalendarWeekProgress } from './progress'
import type { CalendarShareItem, CalendarShareRecord } from './share-items'

/** Two rounds of a work are two rows. */
export const keyOf = ({ id, shareRoundNumber }: CalendarShareRecord): string =>
  `${id}/${shareRoundNumber}`

/** "2024.03.11 — 03.17" */
export const daysText = ({ startDate, endDate }: CalendarShareItem): string =>
  `${startDate} — ${endDate.slice('YYYY-'.length)}`.replaceAll('-', '.')

/** "This week · 2024.03.11 — 03.17" */
export const weekText = (item: CalendarShareItem, t: Translate): string =>
  `${item.periodText || t('share_calendar_current_week')} · ${daysText(item)}`

export const dayText = ({ shareTimestamp }: CalendarShareRecord): string =>
  DateFormatter(shareTimestamp, 'MM.DD')

/** The day, and which reading or viewing it was when there are several. */
export function activityText(record: CalendarShareRecord, t: Translate): string {
  const date = dayText(record)
  if (record.shareRoundCount < 2) return date
  return t('share_calendar_round_meta', { round: numeral(record.shareRoundNumber), date })
}

const MOST_LABELS = 3

/** The names of the first labels, as tags. */
const tagsOf = ({ labelInfo }: CalendarShareRecord): string[] =>
  labelInfo
    .map(({ content }) => content.trim())
    .filter(Boolean)
    .slice(0, MOST_LABELS)
    .map((name) => `#${name}`)

/** What a row shows of a work, with a cover of that width, in points. */
export const contentOf = (record: CalendarShareRecord, coverWidth: number, mostChannels = 3) => ({
  cover: coverOf(record, coverWidth),
  rating: resolveThumb(record.thumb),
  progress: getCalendarWeekProgress(record),
  channels: record.shareChannels.slice(0, mostChannels),
  tags: tagsOf(record),
})
