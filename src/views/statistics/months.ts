import { builtKey, type Translate } from '@/i18n/i18n'
import { daysInMonth } from '@/utils/days'
import type { FirstDay } from '@/views/calendar/weeks'

// Months count from 1 here.

/** The first and the last millisecond of the month. */
export const getMonthRange = (year: number, month: number): { start: number; end: number } => ({
  start: new Date(year, month - 1, 1).getTime(),
  end: new Date(year, month, 1).getTime() - 1,
})

/** How many days the months of the year have. */
export const getMonthDays = (year: number): number[] =>
  Array.from({ length: 12 }, (_, i) => daysInMonth(year, i + 1))

/** "2024-05" */
export const formatMonthTitle = (year: number, month: number): string =>
  `${year}-${String(month).padStart(2, '0')}`

const SHORT_MONTHS = 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' ')

/** The English texts name months by it. */
export const getEnglishShortMonth = (month: number): string =>
  SHORT_MONTHS[month - 1] ?? String(month)

/** A month for the texts that name it, each language in its own way. */
export const monthValues = (year: number, month: number) => ({
  year,
  month,
  monthPadded: String(month).padStart(2, '0'),
  monthShort: getEnglishShortMonth(month),
})

const orderedWeekdays = (texts: string, weekStartDay: FirstDay, t: Translate): string[] =>
  Array.from({ length: 7 }, (_, i) => t(builtKey(`${texts}_${(i + weekStartDay) % 7}`)))

/** The headings of a month in the app, in the order of its columns. */
export const getCardOrderedWeekdays = (
  weekStartDay: FirstDay,
  t: Translate,
  short = false,
): string[] => orderedWeekdays(short ? 'chase_weekday_short' : 'chase_weekday', weekStartDay, t)

/** The same for the home screen, one character each. */
export const getWidgetOrderedWeekdays = (weekStartDay: FirstDay, t: Translate): string[] =>
  orderedWeekdays('statistic_heatmap_weekday', weekStartDay, t)
