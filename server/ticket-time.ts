import { isCalendarDay } from '@/utils/dates'
import { formatDateKey } from '@/utils/days'

const FULL_DATE = /(?<!\d)(20\d\d)\s*[-年./]\s*(\d{1,2})\s*[-月./]\s*(\d{1,2})(?!\d)/
/** The line between the numbers is often read as a dot, which before an hour belongs to no price. */
const DATE = /(?<!\d)(\d{1,2})\s*(?:[-月]|\.(?=\d\d\s+\d\d:))\s*(\d{1,2})(?!\d)/
const CLOCK =
  /(下午|晚上)?\s*(?<![\d:])([01]?\d|2[0-3]):([0-5]\d)(?![\d:])(?:\s*([ap])\.?m(?![a-z]))?/i

const MONTHS = 'jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec'
const DAY_FIRST = new RegExp(
  `(?<!\\d)(\\d{1,2})\\s*(${MONTHS})[a-z]*\\.?,?(?:\\s*(20\\d\\d))?`,
  'i',
)
const MONTH_FIRST = new RegExp(
  `(?<![a-z])(${MONTHS})[a-z]*\\.?\\s*(\\d{1,2})(?!\\d|:)(?:,?\\s*(20\\d\\d))?`,
  'i',
)

/** From here on a row tells when the ticket was ordered, paid, printed, or must be given back. */
const OTHER_TIME =
  /(?:打印|出票|售票|购票|取票|下单|支付|付款|订单|创建|购买|交易|成交|退|改签|截止|散场|order|paid|payment|purchase|booked|printed|issued).*/i
/** "Can be given back until 12月28日 18:30"; before the show's beginning is no time of its own. */
const DEADLINE = /.*(?<!开场|放映|开演)前\D*(?=退|改签)/
/** The phone's own clock stands beside its battery, on tablets with the day. "%" is often read as "06". */
const PHONE = /\d\s*%|^(?:[上下]午\s*)?\d{1,2}:\d\d.*\d06$/

export const hasTime = (text: string): boolean =>
  [CLOCK, FULL_DATE, DATE, DAY_FIRST, MONTH_FIRST].some((pattern) => pattern.test(text))

const monthOf = (name: string): number => MONTHS.split('|').indexOf(name.toLowerCase()) + 1

function numbersOf(text: string): { year?: number; month: number; day: number } | undefined {
  const full = FULL_DATE.exec(text)?.map(Number)
  if (full) return { year: full[1], month: full[2], day: full[3] }
  const short = DATE.exec(text)?.map(Number)
  if (short) return { month: short[1], day: short[2] }
  const [, day, month, year] = DAY_FIRST.exec(text) ?? []
  if (day) return { year: Number(year) || undefined, month: monthOf(month), day: Number(day) }
  const [, name, date, dateYear] = MONTH_FIRST.exec(text) ?? []
  return name
    ? { year: Number(dateYear) || undefined, month: monthOf(name), day: Number(date) }
    : undefined
}

/** Tickets are sold about this long before. */
const MOST_MONTHS_AHEAD = 2
/** So long can a 29 February lie back. */
const MOST_YEARS_BACK = 8

const WEEKDAYS = ['日sun', '一mon', '二tue', '三wed', '四thu', '五fri', '六sat'].map(
  ([chinese, ...english]) =>
    new RegExp(`[周期]\\s*${chinese}|\\b${english.join('')}(?:[a-z]*day)?\\b`, 'i'),
)

/**
 * Without a year on the ticket it is the last such day, or one that is soon; the day of the week tells
 * an older one.
 */
function dateOf(text: string, now: number): string | undefined {
  const printed = numbersOf(text)
  if (!printed) return undefined
  const { month, day } = printed
  const latest = new Date(now)
  latest.setMonth(latest.getMonth() + MOST_MONTHS_AHEAD)
  const years = printed.year
    ? [printed.year]
    : Array.from({ length: MOST_YEARS_BACK + 1 }, (_, i) => latest.getFullYear() - i)
  const dates = years
    .filter((year) => isCalendarDay(year, month, day))
    .map((year) => new Date(year, month - 1, day))
    .filter((date) => printed.year || date <= latest)
  const weekday = WEEKDAYS.findIndex((pattern) => pattern.test(text))
  const date = dates.find((date) => date.getDay() === weekday) ?? dates[0]
  return date && formatDateKey(date)
}

function clockOf(text: string): string | undefined {
  const [, before, hour, minute, after] = CLOCK.exec(text) ?? []
  if (!hour) return undefined
  const isMorning = after?.toLowerCase() === 'a'
  const isLate = !isMorning && (before || after)
  const more = isLate && Number(hour) < 12 ? 12 : isMorning && hour === '12' ? -12 : 0
  return `${String(Number(hour) + more).padStart(2, '0')}:${minute}`
}

/** So many rows below its day the hour may stand. */
const ROWS_BELOW = 3

/** When the show begins. A day alone says nothing about the hour, which the user is asked for then. */
export function timeOf(texts: string[], now: number): string | undefined {
  const rows = texts.map((text) =>
    PHONE.test(text) ? '' : text.replace(DEADLINE, '').replace(OTHER_TIME, ''),
  )
  const dates = rows.map((text) => dateOf(text, now))
  for (const below of [0, ROWS_BELOW]) {
    for (const [i, date] of dates.entries()) {
      const clock = rows
        .slice(i, i + 1 + below)
        .map(clockOf)
        .find((clock) => clock)
      if (date && clock) return `${date} ${clock}`
    }
  }
  return undefined
}
