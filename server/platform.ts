import type { FastifyInstance } from 'fastify'
import { sql } from 'kysely'
import { isoText, readObject } from '@/db/columns'
import type { PlatformAccountRecord } from '@/types/platform'
import { ok } from './api.js'
import { build, type Database, newId } from './database.js'
import { Input } from './input.js'
import { notesById, openNotes } from './notes.js'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'

interface AccountRow extends Omit<PlatformAccountRecord, 'following'> {
  /** Lists begin with the lowest. */
  place: number
}

interface PostRow {
  id: string
  account: string
  /** See `PlatformPost`. */
  content_type: number
  time: number
  /** The note of a post of type 1. */
  feed: string | null
  /** JSON text: what posts of the other types show. */
  payload: string
}

declare module './database.js' {
  interface Tables {
    platform_accounts: AccountRow
    platform_posts: PostRow
    platform_follows: { user: string; account: string; time: number }
  }
}

type Content =
  { content_type: 1; feed: string } | { content_type: 2 | 3 | 4; payload: Record<string, unknown> }

/** Accounts of the app's own, which publish posts, and who follows them. */
export class Platform {
  constructor(private readonly db: Database) {
    db.migrate('platform', [
      `CREATE TABLE platform_accounts (
        id TEXT PRIMARY KEY,
        name TEXT NOT NULL UNIQUE,
        bio TEXT NOT NULL,
        update_freq TEXT NOT NULL,
        avatar TEXT NOT NULL,
        place INTEGER NOT NULL
      );
      CREATE TABLE platform_posts (
        id TEXT PRIMARY KEY,
        account TEXT NOT NULL REFERENCES platform_accounts (id) ON DELETE CASCADE,
        content_type INTEGER NOT NULL,
        time INTEGER NOT NULL,
        feed TEXT REFERENCES feeds (id) ON DELETE CASCADE,
        payload TEXT NOT NULL
      );
      CREATE INDEX platform_posts_account ON platform_posts (account, time, id);
      CREATE INDEX platform_posts_time ON platform_posts (time, id);
      CREATE INDEX platform_posts_feed ON platform_posts (feed);
      CREATE TABLE platform_follows (
        user TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
        account TEXT NOT NULL REFERENCES platform_accounts (id) ON DELETE CASCADE,
        time INTEGER NOT NULL,
        PRIMARY KEY (user, account)
      );`,
    ])
  }

  addAccount(account: AccountRow): void {
    this.db.run(build.insertInto('platform_accounts').values(account))
  }

  publish(account: string, time: number, content: Content): void {
    const post: PostRow = {
      id: newId(),
      account,
      time,
      content_type: content.content_type,
      feed: content.content_type === 1 ? content.feed : null,
      payload: JSON.stringify(content.content_type === 1 ? {} : content.payload),
    }
    this.db.run(build.insertInto('platform_posts').values(post))
  }

  accounts(uid: string) {
    const all = build
      .selectFrom('platform_accounts')
      .leftJoin('platform_follows', (join) =>
        join
          .onRef('platform_follows.account', '=', 'platform_accounts.id')
          .on('platform_follows.user', '=', uid),
      )
      .select(['id', 'name', 'bio', 'update_freq', 'avatar', 'platform_follows.user as follower'])
      .orderBy('place')
    return this.db.all(all).map(({ follower, ...account }) => ({
      ...account,
      following: follower !== null,
    }))
  }

  has(id: string): boolean {
    const account = build.selectFrom('platform_accounts').select('id').where('id', '=', id)
    return this.db.first(account) !== undefined
  }

  follow(user: string, account: string, time: number): void {
    this.db.run(
      build
        .insertInto('platform_follows')
        .values({ user, account, time })
        .onConflict((conflict) => conflict.doNothing()),
    )
  }

  unfollow(user: string, account: string): void {
    const follow = build.deleteFrom('platform_follows').where('user', '=', user)
    this.db.run(follow.where('account', '=', account))
  }
}

/** Names the last post of a page: its time and id. */
const CURSOR = /^(\d{1,15})-(\w{1,64})$/

/** The posts that follow the cursor, the newest first; of all accounts that the user follows or of one. */
function pageOf(db: Database, uid: string, query: Input, account?: string) {
  const size = query.count('size', 1, 100, 20)
  const cursor = query.text('cursor', 100, '')
  const [, time, id = ''] = CURSOR.exec(cursor) ?? []
  if (cursor && !time) throw new Refusal(400, 'there is no such cursor')

  const followed = build.selectFrom('platform_follows').select('account').where('user', '=', uid)
  // Its author sees a note in a post only as long as all others do.
  const note = openNotes(uid)
    .select('feeds.id')
    .where('feeds.id', '=', sql<string>`platform_posts.feed`)
  const posts = build
    .selectFrom('platform_posts')
    .innerJoin('platform_accounts', 'platform_accounts.id', 'platform_posts.account')
    .selectAll('platform_posts')
    .select('platform_accounts.name')
    .where((is) => is.or([is('content_type', '!=', 1), is.exists(note)]))
    .where('account', 'in', account ? [account] : followed)
    .$if(Boolean(time), (after) =>
      after.where(({ eb, refTuple, tuple }) =>
        eb(refTuple('time', 'platform_posts.id'), '<', tuple(Number(time), id)),
      ),
    )
    .orderBy('time', 'desc')
    .orderBy('platform_posts.id', 'desc')
    .limit(size + 1)
  const rows = db.all(posts)
  const list = rows.slice(0, size)
  const last = list.at(-1)
  const named = list.flatMap(({ feed }) => feed ?? [])
  const notes = new Map(notesById(db, named, uid).map((note) => [note.id, note]))
  return ok({
    list: list.map(({ id, account, name, content_type, time, feed, payload }) => ({
      id,
      content_type,
      createdAt: isoText(time),
      platform: { id: account, name },
      ...(feed ? { feed_data: notes.get(feed) } : { payload: readObject(payload) }),
    })),
    next_cursor: rows.length > size && last ? `${last.time}-${last.id}` : null,
    has_more: rows.length > size,
  })
}

/** The accounts and their posts, as users read and follow them. */
export function platform(api: FastifyInstance, { db, now }: Site): void {
  const platform = new Platform(db)

  const known = (id: string): string => {
    if (!platform.has(id)) throw new Refusal(404, 'there is no such account')
    return id
  }

  api.get('/platform/accounts', async ({ uid }) =>
    ok(platform.accounts(uid).map(({ avatar: _, ...account }) => account)),
  )

  api.get<{ Params: { id: string } }>('/platform/accounts/:id', async ({ params, uid }) => {
    const id = known(params.id)
    return ok(platform.accounts(uid).find((account) => account.id === id))
  })

  api.get<{ Params: { id: string } }>('/platform/accounts/:id/feeds', async (request) =>
    pageOf(db, request.uid, new Input(request.query), known(request.params.id)),
  )

  api.get('/platform/discover', async ({ query, uid }) => pageOf(db, uid, new Input(query)))

  api.post('/platform/follows', async ({ body, uid }) => {
    const fields = new Input(body)
    const id = known(fields.text('platform_id', 64))
    const action = fields.matching('action', 10, /^(un)?follow$/, '"follow" or "unfollow"')
    if (action === 'follow') platform.follow(uid, id, now())
    else platform.unfollow(uid, id)
    return ok()
  })
}
