import { randomBytes, randomInt } from 'node:crypto'
import type { FastifyInstance } from 'fastify'
import type { Generated } from 'kysely'
import { build, type Database } from './database.js'
import { Limiter } from './limiter.js'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'
import { onThisMachine } from './this-machine.js'

const LIFE = 10 * 60_000
const TRIES = 5
/** Codes for one address within their life. The app itself asks at most once a minute. */
const MOST = 10
/** Wrong codes for one address in a day: ever new codes must not make up for the few tries. */
const MOST_WRONG = 50

declare module './database.js' {
  interface Tables {
    codes: {
      id: Generated<number>
      ticket: string
      address: string
      code: string
      tries: number
      time: number
    }
  }
}

/** Codes that prove a phone number or an e-mail address. */
export class Codes {
  private readonly sent: Limiter
  private readonly wrong: Limiter

  constructor(
    private readonly db: Database,
    private readonly now: () => number,
    private readonly print: (line: string) => void,
  ) {
    this.sent = new Limiter(now, MOST, LIFE)
    this.wrong = new Limiter(now, MOST_WRONG, 24 * 60 * 60_000)
    db.migrate('codes', [
      `CREATE TABLE codes (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        ticket TEXT NOT NULL UNIQUE,
        address TEXT NOT NULL,
        code TEXT NOT NULL,
        tries INTEGER NOT NULL,
        time INTEGER NOT NULL
      )`,
      'CREATE INDEX codes_time ON codes (time)',
    ])
  }

  /** Answers the ticket that must come back with the code. */
  send(address: string): string {
    if (this.sent.isFull(address)) throw new Refusal(429, 'too many codes, try again later')
    this.sent.count(address)
    const ticket = randomBytes(12).toString('hex')
    const code = String(randomInt(1_000_000)).padStart(6, '0')
    this.db.write(() => {
      this.db.run(build.deleteFrom('codes').where('time', '<=', this.now() - LIFE))
      this.db.run(
        build.insertInto('codes').values({ ticket, address, code, tries: 0, time: this.now() }),
      )
    })
    this.print(`To ${address}: ${textOf(code)}`)
    return ticket
  }

  /** True once for the right code; a few wrong ones spend it too. */
  use(address: string, ticket: string, code: string): boolean {
    const isTicket = build
      .selectFrom('codes')
      .selectAll()
      .where('ticket', '=', ticket)
      .where('address', '=', address)
      .where('time', '>', this.now() - LIFE)
      .where('tries', '<', TRIES)
    const sent = this.db.first(isTicket)
    if (!sent || this.wrong.isFull(address)) return false
    const right = sent.code === code
    if (!right) this.wrong.count(address)
    this.db.run(
      build
        .updateTable('codes')
        .set({ tries: right ? TRIES : sent.tries + 1 })
        .where('ticket', '=', ticket),
    )
    return right
  }

  forget(address: string): void {
    this.sent.clear(address)
    this.wrong.clear(address)
    this.db.run(build.deleteFrom('codes').where('address', '=', address))
  }

  /** What went out lately, newest first. */
  outbox(): { to: string; text: string; code: string; time: string }[] {
    const rows = this.db.all(build.selectFrom('codes').selectAll().orderBy('id', 'desc'))
    return rows.map(({ address, code, time }) => ({
      to: address,
      text: textOf(code),
      code,
      time: new Date(time).toISOString(),
    }))
  }
}

const textOf = (code: string): string =>
  `Your Nomra code is ${code}. It is good for ${LIFE / 60_000} minutes.`

/** Stands in for the phone and the mailbox of whoever tries the app out. */
export function outbox(server: FastifyInstance, { codes }: Site): void {
  server.get('/dev/outbox', { onRequest: onThisMachine }, async () => codes.outbox())
}
