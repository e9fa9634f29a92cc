import { createHash, randomBytes } from 'node:crypto'
import type { Generated } from 'kysely'
import { build, type Database, newId } from './database.js'

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE
/**
 * Of one kind in one sign-in, and for one former token, the newest: whoever asks on and on must not fill
 * the disk, and a device without room for new ones goes on with what it has.
 */
const MOST = 100

/**
 * What a token opens: the API, new tokens, the object storage, one backup, the relay's pictures; or once
 * more the sign-in whose answer was missed.
 */
type Kind = 'access' | 'refresh' | 'storage' | 'download' | 'picture' | 'again'

declare module './database.js' {
  interface Tables {
    tokens: {
      id: Generated<number>
      hash: string
      kind: Kind
      /** One sign-in on one device. */
      session: string
      uid: string
      until: number
      /** The token that ends once this one has been used. */
      replaces: number | null
    }
  }
}

export interface Holder {
  uid: string
  session: string
}

const hashOf = (token: string): string => createHash('sha256').update(token).digest('base64url')

export class Tokens {
  constructor(
    private readonly db: Database,
    private readonly now: () => number,
    private readonly accessMinutes: number,
  ) {
    db.migrate('tokens', [
      `CREATE TABLE tokens (
        id INTEGER PRIMARY KEY AUTOINCREMENT,
        hash TEXT NOT NULL UNIQUE,
        kind TEXT NOT NULL,
        session TEXT NOT NULL,
        uid TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
        until INTEGER NOT NULL,
        replaces INTEGER
      );
      CREATE INDEX tokens_session ON tokens (session);
      CREATE INDEX tokens_uid ON tokens (uid);
      CREATE INDEX tokens_until ON tokens (until);`,
    ])
  }

  /** Answers the row's id. */
  private keep(
    token: string,
    kind: Kind,
    { uid, session }: Holder,
    life: number,
    replaces: number | null = null,
  ): number | null {
    const until = this.now() + life
    const row = { hash: hashOf(token), kind, session, uid, until, replaces }
    const alike = build
      .selectFrom('tokens')
      .select('id')
      .where('session', '=', session)
      .where('kind', '=', kind)
      .where('replaces', 'is', replaces)
    return this.db.write(() => {
      this.db.run(build.deleteFrom('tokens').where('until', '<', this.now()))
      const old = alike
        .orderBy('id', 'desc')
        .limit(MOST)
        .offset(MOST - 1)
      this.db.run(build.deleteFrom('tokens').where('id', 'in', old))
      return this.db.first(build.insertInto('tokens').values(row).returning('id'))?.id ?? null
    })
  }

  /** A new token that ends after the given time, or with its session. */
  issue(kind: Kind, holder: Holder, life: number, replaces: number | null = null): string {
    const token = randomBytes(32).toString('base64url')
    this.keep(token, kind, holder, life, replaces)
    return token
  }

  /** Whose token this is; nothing for one that is unknown, ended or of another kind. */
  holder(kind: Kind, token: string | undefined): (Holder & { id: number }) | undefined {
    if (!token) return undefined
    const found = this.db.first(
      build
        .selectFrom('tokens')
        .select(['id', 'uid', 'session', 'replaces'])
        .where('hash', '=', hashOf(token))
        .where('kind', '=', kind)
        .where('until', '>', this.now()),
    )
    if (found?.replaces) this.endReplaced(found.id, found.replaces)
    return found
  }

  /**
   * The new tokens have arrived, so what bought them may go. Until then it stays good, or an answer lost
   * on the way would sign the user out; a refresh token even until the next one is used, for a device may
   * have no room to keep that. A minute is left for other tabs.
   */
  private endReplaced(id: number, replaced: number): void {
    const soon = this.now() + MINUTE
    this.db.write(() => {
      this.db.run(
        build
          .updateTable('tokens')
          .set({ until: soon })
          .where('id', '=', replaced)
          .where('until', '>', soon),
      )
      this.db.run(build.updateTable('tokens').set({ replaces: null }).where('id', '=', id))
    })
  }

  /** Each of the two ends another token with its first use, or none. */
  private grant(holder: Holder, byRefresh: number | null, byAccess = byRefresh) {
    return this.db.write(() => ({
      access_token: this.issue('access', holder, this.accessMinutes * MINUTE, byAccess),
      refresh_token: this.issue('refresh', holder, 180 * DAY, byRefresh),
    }))
  }

  /** A new sign-in and its tokens. `request` names what has asked for it, and may have to ask again. */
  signIn(uid: string, request?: string) {
    const holder: Holder = { uid, session: newId() }
    return this.db.write(() => {
      const again = request ? this.keep(request, 'again', holder, DAY) : null
      return { holder, grant: this.grant(holder, again) }
    })
  }

  /**
   * New tokens for the sign-in that the same request has begun. Once any are used they have arrived, and
   * the request opens nothing any more; no answer with tokens is kept for it.
   */
  signInAgain(request: string) {
    const holder = this.holder('again', request)
    return holder && { holder, grant: this.grant(holder, holder.id) }
  }

  refresh(token: string) {
    const holder = this.holder('refresh', token)
    return holder && { uid: holder.uid, ...this.grant(holder, holder.id, null) }
  }

  endSession(session: string): void {
    this.db.run(build.deleteFrom('tokens').where('session', '=', session))
  }

  /** Signs the user out everywhere but, where given, in one session. */
  endAll(uid: string, but = ''): void {
    this.db.run(build.deleteFrom('tokens').where('uid', '=', uid).where('session', '!=', but))
  }
}
