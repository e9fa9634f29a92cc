import type { Season, Work } from './works/work.js'

const DAY = 24 * 60 * 60_000
const CHINA = 8 * 60 * 60_000

const dayOf = (time: number): string => new Date(time).toISOString().slice(0, 10)

/** The day in China so many days from now. */
export const dayFromNow = (days: number): string => dayOf(Date.now() + CHINA + days * DAY)

/** One episode a week, unless the season has a rhythm of its own. */
export function airDate({ date, everyDays = 7, perDay = 1 }: Season, number: number): string {
  return dayOf(Date.parse(date) + Math.floor((number - 1) / perDay) * everyDays * DAY)
}

/** How many episodes of the last season are out by today, and whether these are all. */
export function aired({ seasons = [] }: Work): { count: number; complete: boolean } {
  const season = seasons.at(-1)
  if (!season) return { count: 0, complete: true }
  const today = dayFromNow(0)
  const numbers = Array.from({ length: season.episodes }, (_, i) => i + 1)
  const count = numbers.filter((number) => airDate(season, number) <= today).length
  return { count, complete: count === season.episodes }
}
