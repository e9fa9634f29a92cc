import type { Work } from './works/work.js'

const DAY = 24 * 60 * 60_000

/** The days on which a show is given next, "2024.05.01-2024.05.03": ticket sites sell the future. */
export function runOf({ id }: Work): string {
  const first = Date.now() + (3 + (id % 50)) * DAY
  return [first, first + 2 * DAY]
    .map((time) => new Date(time).toISOString().slice(0, 10).replaceAll('-', '.'))
    .join('-')
}
