/*
 * Makes up the texts that home-screen widgets read, so that they can be shown without a real
 * record. The values come from a fixed pseudo-random function of the day's number, so the same
 * date, mode and looks give the same texts. sampleTexts first gathers plain values under their
 * keys and then turns each into a string. The file names it gives to calendar items lead back to
 * the sample photos through pictureOf.
 */
import type { KeptTexts } from '@/platform/home-widget'
import { themeDefault } from '@/theme/type-colors'
import { addDays, dayOfYear, daysInYear, formatDateKey } from '@/utils/days'
import type { CalendarWidgetPayload } from '@/widgets/calendar-feed'
import { PHOTOS } from './samples'

const TITLES = [
  '漫长的季节',
  'Dune',
  '三体',
  'La La Land',
  'Abbey Road',
  '红楼梦',
  'The Left Hand of Darkness',
]
/**
 * In the order of the keys of PHOTOS: "4.jpg" gives 4 % 3 = 1, the wide one.
 */
const PICTURES = Object.values(PHOTOS)

/** In the place of the widgets' folder. */
export const pictureOf = (file: string): string | undefined =>
  PICTURES[Number(/\d+/.exec(file)?.[0] ?? 0) % PICTURES.length]

/** Something between 0 and 9 that looks like chance and is the same each time. */
const chance = (day: number): number => Math.floor((Math.sin(day * 12.9898) * 43758.5453) % 10) & 7

/** What the feeds would have sent for a record with a full calendar. */
export function sampleTexts(
  now: Date,
  mode: CalendarWidgetPayload['mode'],
  looks: Record<string, unknown> = {},
): KeptTexts {
  const colors = themeDefault.default.data
  const passed = dayOfYear(now)
  // One entry for each day of the year, with zeros after today. The dice run from 0 to 7, so they
  // fit the eight places of the list.
  const score = Array.from({ length: daysInYear(now.getFullYear()) }, (_, day) =>
    day > passed ? 0 : ([0, 1, 0, 10, 11, 100, 0, 11010][chance(day)] ?? 0),
  )
  // Oldest first: index 0 is 89 days ago and index 89 is today.
  const days = Array.from({ length: 90 }, (_, index) => {
    const day = addDays(now, index - 89)
    const count = [0, 1, 0, 2, 1, 3, 0, 5][chance(index)] ?? 0
    // A day lists four items at most, while n keeps the full count: dice 7 gives n = 5 with four
    // items.
    const items = Array.from({ length: Math.min(4, count) }, (_, place) => ({
      t: TITLES[(index + place) % TITLES.length] ?? '',
      c: colors[(index + place) % colors.length] ?? [],
      ...(mode !== 'title' && index % 4 > 0 && { f: `${index + place}.jpg` }),
    }))
    return [formatDateKey(day), { n: count, items }] as const
  })
  // Thrown once for both lists below, so a day with a count of 0 has a mask of 0 too.
  const month = Array.from({ length: now.getDate() }, (_, day) => chance(day))
  const texts = {
    score,
    count: [0, 0, 23, 0, 0, 41],
    monthlyHeatmapWidget: {
      year: now.getFullYear(),
      month: now.getMonth() + 1,
      counts: month.map((dice) => [0, 1, 0, 2, 1, 3, 0, 5][dice]),
      typeMasks: month.map((dice) => [0, 1, 0, 2, 3, 4, 0, 26][dice]),
    },
    calendarWidgetData: {
      mode,
      days: Object.fromEntries(days.filter(([, { n }]) => n > 0)),
    },
    ...looks,
  }
  // The file name goes as it is, since JSON would put quotes around it.
  return Object.fromEntries(
    Object.entries(texts).map(([key, value]) => [
      key,
      key === 'backgroundImageFileName' ? String(value) : JSON.stringify(value),
    ]),
  )
}
