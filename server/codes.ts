import { randomBytes, randomInt } from 'node:crypto'
import type { FastifyInstance } from 'fastify'
import type { Generated } from 'kysely'
import type { Accounts } from './accounts.js'
import { build, type Database } from './database.js'
import { Limiter } from './limiter.js'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'
import { onThisMachine } from './this-machine.js'

const LIFE = 10 * 60_000
const TRIES = 5
const HOUR = 60 * 60_000
/**
 * Codes that one caller has sent out in an hour without ever answering them: whoever types them in
 * is no stranger to the address. The app itself asks at most once a minute.
 */
const MOST_UNANSWERED = 20
/**
 * All strangers together can have so many sent to one address in a day. Each is a chance to guess it,
 * and callers are easily had by the hundred.
 */
const MOST_FROM_STRANGERS = 200
/** A single one cannot use them up. */
const MOST_FROM_ONE = 10
/** After so many wrong codes for an address in a day, every further code has a single try. */
const MANY_WRONG = 50

/** The answer to a wrong code for a phone; those for e-mail say the same in their own form. */
export const WRONG_CODE = { code: 201, msg: 'the code is wrong or has expired' }

declare module './database.js' {
  interface Tables {
    codes: {
      id: Generated<number>
      ticket: string
      address: string
      code: string
      tries: number
      time: number
      /** Whose limit it counts for until it is answered. */
      asker: string
    }
  }
}

/** Codes that prove a phone number or an e-mail address. */
export class Codes {
  private readonly unanswered: Limiter
  private readonly fromStrangers: Limiter
  private readonly fromOne: Limiter
  private readonly wrong: Limiter

  constructor(
    private readonly db: Database,
    private readonly now: () => number,
    private readonly print: (line: string) => void,
    private readonly accounts: Accounts,
  ) {
    this.unanswered = new Limiter(now, MOST_UNANSWERED, HOUR)
    this.fromStrangers = new Limiter(now, MOST_FROM_STRANGERS, 24 * HOUR)
    this.fromOne = new Limiter(now, MOST_FROM_ONE, 24 * HOUR)
    this.wrong = new Limiter(now, MANY_WRONG, 24 * HOUR)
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
      "ALTER TABLE codes ADD COLUMN asker TEXT NOT NULL DEFAULT ''",
    ])
  }

  /** Answers the ticket that must come back with the code. */
  send(address: string, caller: string): string {
    // What strangers use up, here or elsewhere, is not the owner's.
    const one = `${caller} ${address}`
    const isOwner = this.accounts.isAtHome(address, caller)
    const asker = isOwner ? one : caller
    const isTooMuch =
      this.unanswered.isFull(asker) ||
      (!isOwner && (this.fromOne.isFull(one) || this.fromStrangers.isFull(address)))
    if (isTooMuch) throw new Refusal(429, 'too many codes, try again later')
    this.unanswered.count(asker)
    if (!isOwner) {
      this.fromOne.count(one)
      this.fromStrangers.count(address)
    }
    const ticket = randomBytes(12).toString('hex')
    const code = String(randomInt(1_000_000)).padStart(6, '0')
    this.db.write(() => {
      this.db.run(build.deleteFrom('codes').where('time', '<=', this.now() - LIFE))
      this.db.run(
        build
          .insertInto('codes')
          .values({ ticket, address, code, tries: 0, time: this.now(), asker }),
      )
    })
    this.print(`To ${address}: ${textOf(code)}`)
    return ticket
  }

  /**
   * True once for the right code; a few wrong ones spend it too. A fresh one always has a try:
   * nobody else's wrong codes keep the owner out.
   */
  use(address: string, ticket: string, code: string): boolean {
    const isTicket = build
      .selectFrom('codes')
      .selectAll()
      .where('ticket', '=', ticket)
      .where('address', '=', address)
      .where('time', '>', this.now() - LIFE)
      .where('tries', '<', this.wrong.isFull(address) ? 1 : TRIES)
    const sent = this.db.first(isTicket)
    if (!sent) return false
    const right = sent.code === code
    if (right) {
      this.unanswered.uncount(sent.asker)
      this.fromOne.clear(`${sent.asker} ${address}`)
    } else {
      this.wrong.count(address)
    }
    this.db.run(
      build
        .updateTable('codes')
        .set({ tries: right ? TRIES : sent.tries + 1 })
        .where('ticket', '=', ticket),
    )
    return right
  }

  forget(address: string): void {
    this.fromStrangers.clear(address)
    this.unanswered.clearEnding(` ${address}`)
    this.fromOne.clearEnding(` ${address}`)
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
export function outbox(server: FastifyInstance, site: Site): void {
  server.get('/dev/outbox', { onRequest: onThisMachine(site) }, async () => site.codes.outbox())
}
