import { createHash } from 'node:crypto'
import type { FastifyInstance } from 'fastify'
import { escape as escapeText, foldLines } from 'ical-generator'
import { readRounds } from '@/db/entries'
import { formatDateKey } from '@/utils/days'
import { earlierPasses, passTime } from '@/utils/rounds'
import { OPEN } from './api.js'
import { callerOf } from './caller.js'
import { build } from './database.js'
import { Fields } from './fields.js'
import { areShort, sizeOf, sizeWithin } from './kept-works.js'
import { Limiter } from './limiter.js'
import { Refusal } from './refusal.js'
import { cut } from './shown-works.js'
import type { Site } from './site.js'

const MOST_WRONG = 20
const MOST_BYTES = 30_000_000
const TOLD = ['title', 'time_info'] as const

const HEAD = [
  'BEGIN:VCALENDAR',
  'VERSION:2.0',
  'PRODID:-//Nomra//Nomra//ZH',
  'METHOD:PUBLISH',
  'X-WR-CALNAME:Nomra',
]

const MOST_LINE = 74

/** The package's own calendar folds every line sign by sign: seconds for a long record. */
function textLine(name: string, text: string): string {
  const line = `${name}:${escapeText(text, false)}`
  return Buffer.byteLength(line) > MOST_LINE ? foldLines(line) : line
}

/** What a user has finished and when, for calendar apps, which cannot sign in. */
export function calendar(api: FastifyInstance, { accounts, db, now }: Site): void {
  const wrong = new Limiter(now, MOST_WRONG, 10 * 60_000)

  const worksOf = (owner: string) => {
    const own = build.selectFrom('user_items').where('owner', '=', owner)
    const sizes = db.all(own.select(sizeOf(TOLD).as('size'))).map(({ size }) => size)
    return db.all(
      own
        .select(['id', 'title', 'etime', 'time_info'])
        .where(areShort(TOLD, sizeWithin(MOST_BYTES, sizes))),
    )
  }

  api.get('/calendar/feed', OPEN, async (request, reply) => {
    const caller = callerOf(request)
    if (wrong.isFull(caller)) throw new Refusal(429, 'too many wrong addresses, try again later')
    const id = new Fields(request.query).text('id', 400, '')
    const account = accounts.find('username', Buffer.from(id, 'base64').toString())
    if (!account) {
      wrong.count(caller)
      throw new Refusal(404, 'there is no such calendar')
    }
    const stamp = `DTSTAMP:${new Date(now()).toISOString().replace(/[-:]|\.\d+/g, '')}`
    const events = worksOf(account.id).flatMap(({ id, title, etime, time_info }) => {
      const earlier = earlierPasses({ timeInfo: readRounds(time_info) }).map(passTime)
      const ends = [etime, ...earlier]
      const summary = textLine('SUMMARY', cut(title))
      return ends.flatMap((end, i) => {
        if (!end) return []
        // Rounds are counted from the oldest, so that a new one leaves the others as they are.
        const uid = createHash('sha256')
          .update(`${id} ${ends.length - i}`)
          .digest('hex')
        const day = formatDateKey(end).replaceAll('-', '')
        return [
          'BEGIN:VEVENT',
          `UID:${uid.slice(0, 32)}`,
          stamp,
          `DTSTART;VALUE=DATE:${day}`,
          summary,
          'TRANSP:TRANSPARENT',
          'END:VEVENT',
        ]
      })
    })
    reply.type('text/calendar; charset=utf-8')
    return [...HEAD, ...events, 'END:VCALENDAR', ''].join('\r\n')
  })
}
