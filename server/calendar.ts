import { createHash } from 'node:crypto'
import type { FastifyInstance } from 'fastify'
import { escape as escapeText } from 'ical-generator'
import { sql } from 'kysely'
import { readRounds } from '@/db/entries'
import { formatDateKey } from '@/utils/days'
import { earlierPasses, passTime } from '@/utils/rounds'
import { OPEN } from './api.js'
import { callerOf, callOf } from './caller.js'
import { build } from './database.js'
import { Input } from './input.js'
import { Limiter } from './limiter.js'
import { Refusal } from './refusal.js'
import { cut } from './shown-works.js'
import type { Site } from './site.js'
import { letOthersIn, UserTurns } from './turns.js'

const MINUTE = 60_000
const MOST_WRONG = 20
/** Of a work's earlier rounds, and of all that an answer tells: the newest. */
const MOST_ROUNDS = 200
const MOST_DAYS = 20_000
/** Of all rounds that one answer is made from, and of those of one work. */
const MOST_BYTES = 30_000_000
const MOST_OF_ONE = 1_000_000
/** What is done before others are let in: so many works with usual rounds, or one with long ones. */
const AT_ONCE = 200
const USUAL = 2000
const MOST_TITLE = 300

const HEAD = [
  'BEGIN:VCALENDAR',
  'VERSION:2.0',
  'PRODID:-//Nomra//Nomra//ZH',
  'METHOD:PUBLISH',
  'X-WR-CALNAME:Nomra',
]

const MOST_LINE = 74

/** Long lines go on after a break and a space. The package's own way takes 14 times as long. */
function folded(line: string): string {
  let text = ''
  let bytes = 0
  for (const sign of line) {
    const size = Buffer.byteLength(sign)
    if (bytes + size > MOST_LINE) {
      text += '\r\n '
      bytes = 1
    }
    text += sign
    bytes += size
  }
  return text
}

/** When a work was finished for the nth time. */
interface Finish {
  id: string
  title: string
  time: number
  number: number
}

const newest = (finishes: Finish[]): Finish[] =>
  finishes.sort((a, b) => b.time - a.time).slice(0, MOST_DAYS)

function eventOf({ id, title, time, number }: Finish, stamp: string): string[] {
  const uid = createHash('sha256').update(`${id} ${number}`).digest('hex')
  return [
    'BEGIN:VEVENT',
    `UID:${uid.slice(0, 32)}`,
    stamp,
    `DTSTART;VALUE=DATE:${formatDateKey(time).replaceAll('-', '')}`,
    folded(`SUMMARY:${escapeText(title, false)}`),
    'TRANSP:TRANSPARENT',
    'END:VEVENT',
  ]
}

const size = sql<number>`octet_length(time_info)`

/** What a user has finished and when, for calendar apps, which cannot sign in. */
export function calendar(api: FastifyInstance, { accounts, db, now }: Site): void {
  const wrong = new Limiter(now, MOST_WRONG, 10 * MINUTE)
  /** Who has read which calendar: others at the same address cannot lock them out. */
  const readers = new Limiter(now, 1, 30 * 24 * 60 * MINUTE)
  const turns = new UserTurns()

  const roundsOf = (row: number) =>
    db.first(build.selectFrom('user_items').select('time_info').where(sql`rowid`, '=', row))

  const finishesOf = async (owner: string, call: AbortSignal): Promise<Finish[]> => {
    const rows = db
      .all(
        build
          .selectFrom('user_items')
          .select(sql<number>`rowid`.as('row'))
          .where('owner', '=', owner)
          .orderBy('changed_at', 'desc'),
      )
      .map(({ row }) => row)
    let finishes: Finish[] = []
    let bytes = 0
    for (let start = 0; start < rows.length; start += AT_ONCE) {
      await letOthersIn()
      const works = db.all(
        build
          .selectFrom('user_items')
          .select(['id', 'etime', sql<number>`rowid`.as('row'), size.as('size')])
          .select(sql<string>`substr(title, 1, ${MOST_TITLE})`.as('title'))
          .select(sql<string | null>`iif(${size} <= ${USUAL}, time_info, NULL)`.as('rounds'))
          .where(sql`rowid`, 'in', rows.slice(start, start + AT_ONCE)),
      )
      for (const { id, etime, row, size, title, rounds } of works) {
        const isRead = size <= MOST_OF_ONE && bytes + size <= MOST_BYTES
        if (isRead) bytes += size
        if (isRead && rounds === null) await letOthersIn()
        const timeInfo = isRead ? readRounds(rounds ?? roundsOf(row)?.time_info ?? '') : []
        const earlier = earlierPasses({ timeInfo: timeInfo.slice(0, 1 + MOST_ROUNDS) })
        // Rounds are counted from the oldest, so that a new one leaves the others as they are.
        const count = Math.max(1, timeInfo.length)
        for (const [i, time] of [etime ?? 0, ...earlier.map(passTime)].entries()) {
          if (time) finishes.push({ id, title: cut(title, MOST_TITLE), time, number: count - i })
        }
      }
      call.throwIfAborted()
      if (finishes.length > 2 * MOST_DAYS) finishes = newest(finishes)
    }
    return newest(finishes)
  }

  const write = async (owner: string, call: AbortSignal): Promise<string> => {
    const stamp = `DTSTAMP:${new Date(now()).toISOString().replace(/[-:]|\.\d+/g, '')}`
    const lines = [...HEAD]
    for (const [i, finish] of (await finishesOf(owner, call)).entries()) {
      if (i % AT_ONCE === 0) await letOthersIn()
      lines.push(...eventOf(finish, stamp))
    }
    return [...lines, 'END:VCALENDAR', ''].join('\r\n')
  }

  api.get('/calendar/feed', OPEN, async (request, reply) => {
    const caller = callerOf(request)
    const id = new Input(request.query).text('id', 400, '')
    const account = accounts.find('username', Buffer.from(id, 'base64').toString())
    const reader = `${caller} ${account?.id}`
    if (wrong.isFull(caller) && !readers.isFull(reader)) {
      throw new Refusal(429, 'too many wrong addresses, try again later')
    }
    if (!account) {
      wrong.count(caller)
      throw new Refusal(404, 'there is no such calendar')
    }
    if (!readers.isFull(reader)) readers.count(reader)
    const call = callOf(reply)
    reply.type('text/calendar; charset=utf-8')
    return turns.run(caller, call, () => write(account.id, call))
  })
}
