import type { FastifyInstance } from 'fastify'
import { sql } from 'kysely'
import type { CursorPage, FeedLike } from '@/types/community'
import { ok } from './api.js'
import { build } from './database.js'
import { Input } from './input.js'
import { Limiter } from './limiter.js'
import { LIKE, tell } from './messages.js'
import { ownerOfNote } from './notes.js'
import { Records } from './records.js'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'

declare module './database.js' {
  interface Tables {
    likes: { feed: string; user: string; time: number }
  }
}

const HOUR = 60 * 60_000
const MOST_IN_AN_HOUR = 600

/** A cursor names the last like of the page before: its time and its user. */
const CURSOR = /^(?:(\d{1,15})-(\w{1,64}))?$/

/** Who likes which note. The note's row tells its owner's devices how many do. */
export function likes(api: FastifyInstance, site: Site): void {
  const { accounts, db, now } = site
  const records = new Records(db, now)
  const given = new Limiter(now, MOST_IN_AN_HOUR, HOUR)
  db.migrate('likes', [
    `CREATE TABLE likes (
      feed TEXT NOT NULL REFERENCES feeds (id) ON DELETE CASCADE,
      user TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
      time INTEGER NOT NULL,
      PRIMARY KEY (feed, user)
    );
    CREATE INDEX likes_user ON likes (user);`,
    'CREATE INDEX likes_time ON likes (feed, time, user);',
  ])

  const tellOwner = (feed: string, owner: string) => {
    const all = build.selectFrom('likes').where('feed', '=', feed)
    const isOwn = sql<number | null>`max(user = ${owner})`
    const count = db.first(all.select([sql<number>`count(*)`.as('number'), isOwn.as('own')]))
    const values = { likes_count: count?.number ?? 0, is_liked: count?.own ?? 0 }
    records.amend('feeds', owner, { id: feed, ...values })
  }

  // The notes of others stop counting whoever leaves.
  accounts.removals.add(function* (uid) {
    const liked = db.all(
      build
        .selectFrom('likes')
        .innerJoin('feeds', 'feeds.id', 'likes.feed')
        .select(['feeds.id', 'feeds.owner'])
        .where('likes.user', '=', uid)
        .where('feeds.owner', '!=', uid),
    )
    const own = build.deleteFrom('likes').where('user', '=', uid)
    for (const { id, owner } of liked) {
      db.run(own.where('feed', '=', id))
      tellOwner(id, owner)
      yield undefined
    }
  })

  const change = (feed: string, user: string, liked: boolean) =>
    db.write(() => {
      // A like can be taken back from a note that others may not read any more.
      const note = build.selectFrom('feeds').select('owner').where('id', '=', feed)
      const owner = liked ? ownerOfNote(db, feed, user) : (db.first(note)?.owner ?? '')
      const like = { feed, user, time: now() }
      const changed = db.run(
        liked
          ? build
              .insertInto('likes')
              .values(like)
              .onConflict((conflict) => conflict.doNothing())
          : build.deleteFrom('likes').where('feed', '=', feed).where('user', '=', user),
      )
      if (changed === 0) return
      tellOwner(feed, owner)
      if (!liked) return
      // Taking a like back stays free; a refusal takes back what has just been written.
      if (given.isFull(user)) throw new Refusal(429, 'too many likes')
      given.count(user)
      tell(site, { uid: owner, type: LIKE, actor: user, feed })
    })

  api.post<{ Params: { id: string } }>('/feeds/:id/like', async ({ params, uid }) => {
    change(params.id, uid, true)
    return ok()
  })

  api.delete<{ Params: { id: string } }>('/feeds/:id/like', async ({ params, uid }) => {
    change(params.id, uid, false)
    return ok()
  })

  api.get<{ Params: { id: string } }>('/feeds/:id/likes', async ({ params, query, uid }) => {
    const fields = new Input(query)
    const size = fields.count('size', 1, 100, 20)
    const cursor = fields.matching('lastId', 80, CURSOR, 'a cursor', '')
    ownerOfNote(db, params.id, uid)
    const [, time = '', user = ''] = CURSOR.exec(cursor) ?? []
    const newest = build
      .selectFrom('likes')
      .innerJoin('users', 'users.id', 'likes.user')
      .select(['likes.time', 'users.id', 'users.nickname', 'users.avatar'])
      .where('likes.feed', '=', params.id)
      .orderBy('likes.time', 'desc')
      .orderBy('likes.user', 'desc')
      .limit(size + 1)
    const found = db.all(
      time
        ? newest.where(({ eb, refTuple, tuple }) =>
            eb(refTuple('likes.time', 'likes.user'), '<', tuple(Number(time), user)),
          )
        : newest,
    )
    const rows = found.slice(0, size)
    const last = rows.at(-1)
    const hasMore = found.length > size
    return ok<CursorPage<FeedLike>>({
      list: rows.map(({ id, nickname, avatar }) => ({ userId: id, owner: id, nickname, avatar })),
      nextCursor: hasMore && last ? `${last.time}-${last.id}` : '',
      hasMore,
    })
  })
}
