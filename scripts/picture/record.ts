import { rowId } from '../../e2e/accounts.js'
import type { TimeInfoRound } from '../../src/types/record.js'
import type { TokenGrant } from '../../src/types/server.js'
import type { PushRequest } from '../../src/types/sync.js'
import { type Work, works } from './works.js'

const at = (day: number, hour: number): number => Date.UTC(2026, 5, day, hour)
const iso = (time: number): string => new Date(time).toISOString()

/** The day on which the screens are taken. */
export const TODAY = at(30, 10)

/** Fills the months before June with the same works: there only their days and numbers show. */
const earlier = [64, 95, 126, 157].flatMap((days, month) =>
  works.flatMap((work, place): Work[] => {
    const [begun, finished] = work.days
    if (finished === undefined || (place + month) % 4 === 0) return []
    return [{ ...work, days: [begun - days, finished - days], stars: 4 }]
  }),
)

/** Who reads a book comes further on some evenings, counted from the first one. */
const EVENINGS = [0, 1, 3, 6, 8]
const PAGES = 320

function roundOf({ days: [begun, finished] }: Work): TimeInfoRound {
  if (finished !== undefined) return { stime: iso(at(begun, 7)), etime: iso(at(finished, 9)) }
  const stepInfo = EVENINGS.map((evening) => ({
    step: 24 + evening * 23,
    time: iso(at(begun + evening, 8)),
  })).filter(({ time }) => time < iso(TODAY))
  return { stime: iso(at(begun, 7)), total: PAGES, unit: '', stepInfo }
}

/** On the first work. */
const NOTES: readonly [day: number, text: string][] = [
  [30, 'She names the moths after streets she once drew. I read that page twice.'],
  [27, 'Slow in the best way. A chapter an evening is plenty.'],
  [24, 'Lent to me by Ada, with a pressed fern between pages 40 and 41.'],
]

/** What an account is given that is to show how the app looks after some months. */
export const recordOf = (grant: TokenGrant, covers: string): PushRequest['created'] => ({
  user_items: [...works, ...earlier].map((work, place) => {
    const round = roundOf(work)
    const stime = Date.parse(round.stime ?? '')
    return {
      id: rowId(grant, place),
      did: rowId(grant, place),
      origin: grant.properties.id,
      type: work.type,
      title: work.title.replace('|', ' '),
      author: JSON.stringify([work.by]),
      image: `${covers}/${works.findIndex(({ title }) => title === work.title)}`,
      thumb: work.stars ? work.stars * 10 : -1,
      stime,
      etime: round.etime ? Date.parse(round.etime) : 0,
      time_info: JSON.stringify([round]),
      created_at: stime,
    }
  }),
  feeds: NOTES.map(([day, text]) => ({
    id: rowId(grant, `note-${day}`),
    user_item_id: rowId(grant, 0),
    content: text,
    content_json: JSON.stringify(`<p>${text}</p>`),
    feed_type: 1,
    feed_time: at(day, 9),
    created_at: at(day, 9),
  })),
})
