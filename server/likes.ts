import type { FastifyInstance } from 'fastify'
import { ok } from './api.js'
import { build } from './database.js'
import { readableNotes } from './notes.js'
import { Records } from './records.js'
import { Refusal } from './refusal.js'
import type { Site } from './site.js'

declare module './database.js' {
  interface Tables {
    likes: { feed: string; user: string; time: number }
  }
}

/** Who likes which note. The note's row tells its owner's devices how many do. */
export function likes(api: FastifyInstance, { accounts, db, now }: Site): void {
  const records = new Records(db, now)
  db.migrate('likes', [
    `CREATE TABLE likes (
      feed TEXT NOT NULL REFERENCES feeds (id) ON DELETE CASCADE,
      user TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
      time INTEGER NOT NULL,
      PRIMARY KEY (feed, user)
    );
    CREATE INDEX likes_user ON likes (user);`,
  ])

  const tellOwner = (feed: string, owner: string) => {
    const all = db.all(build.selectFrom('likes').select('user').where('feed', '=', feed))
    records.amend('feeds', owner, {
      id: feed,
      likes_count: all.length,
      is_liked: Number(all.some(({ user }) => user === owner)),
    })
  }

  // The notes of others stop counting whoever leaves.
  accounts.onClose((uid) => {
    const liked = db.all(
      build
        .selectFrom('likes')
        .innerJoin('feeds', 'feeds.id', 'likes.feed')
        .select(['feeds.id', 'feeds.owner'])
        .where('likes.user', '=', uid)
        .where('feeds.owner', '!=', uid),
    )
    db.run(build.deleteFrom('likes').where('user', '=', uid))
    for (const { id, owner } of liked) tellOwner(id, owner)
  })

  const change = (feed: string, user: string, liked: boolean) =>
    db.write(() => {
      const note = db.first(readableNotes(user).select('feeds.owner').where('feeds.id', '=', feed))
      if (!note) throw new Refusal(404, 'there is no such note')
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
      tellOwner(feed, note.owner)
    })

  api.post<{ Params: { id: string } }>('/feeds/:id/like', async ({ params, uid }) => {
    change(params.id, uid, true)
    return ok()
  })

  api.delete<{ Params: { id: string } }>('/feeds/:id/like', async ({ params, uid }) => {
    change(params.id, uid, false)
    return ok()
  })
}
