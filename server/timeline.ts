import type { FastifyInstance } from 'fastify'
import { sql } from 'kysely'
import { isoText } from '@/db/columns'
import type { FollowCompletion, SeqPage } from '@/types/community'
import type { ServerFeed } from '@/types/server'
import { ok } from './api.js'
import { build } from './database.js'
import { GIVEN_UP } from './discover.js'
import { Fields } from './fields.js'
import { areShort } from './kept-works.js'
import { notesById, noteTime, openNotes } from './notes.js'
import type { Site } from './site.js'

const SECOND = 1000
/** Clocks run ahead; what is dated later waits for its day. */
const AHEAD = 24 * 60 * 60 * SECOND
const MOST_COMPLETIONS = 20

/** A cursor is a second and how many of its notes have been sent. Imports write many at once. */
const MOST_OF_A_SECOND = 1000

/** Out of long records: only the newest rows of each person are looked at, along an index. */
const ofFollowed = sql<string>`follows.followed`

/** What happens at those whom the user follows. */
export function timeline(api: FastifyInstance, { db, now }: Site): void {
  db.migrate('timeline', ['CREATE INDEX user_items_etime ON user_items (owner, etime, id)'])

  api.get('/feeds/timeline', async ({ query, uid }) => {
    const fields = new Fields(query)
    const size = fields.count('size', 1, 100, 20)
    const cursor = fields.count('lastSeqId', 0, Number.MAX_SAFE_INTEGER, 0)
    const second = Math.floor(cursor / MOST_OF_A_SECOND)
    const sent = cursor % MOST_OF_A_SECOND
    const before = cursor ? (second + 1) * SECOND : now() + AHEAD
    const newest = openNotes(uid)
      .select('feeds.id')
      .where('feeds.owner', '=', ofFollowed)
      .where(noteTime, '>', 0)
      .where(noteTime, '<', before)
      .orderBy(noteTime, 'desc')
      .orderBy('feeds.id', 'desc')
      .limit(sent + size + 1)
    const found = db.all(
      build
        .selectFrom('follows')
        .innerJoin('feeds', (join) => join.on('feeds.id', 'in', newest))
        .select(['feeds.id', noteTime.as('time')])
        .where('follows.follower', '=', uid)
        .orderBy('time', 'desc')
        .orderBy('feeds.id', 'desc')
        .limit(size + 1)
        .offset(sent),
    )
    const rows = found.slice(0, size)
    const seconds = rows.map(({ time }) => Math.floor(time / SECOND))
    const last = seconds.at(-1) ?? 0
    const ofLast = seconds.filter((other) => other === last).length + (last === second ? sent : 0)
    return ok<SeqPage<ServerFeed>>({
      list: notesById(
        db,
        rows.map(({ id }) => id),
        uid,
      ),
      nextSeqId: last * MOST_OF_A_SECOND + Math.min(ofLast, MOST_OF_A_SECOND - 1),
      hasMore: found.length > size,
    })
  })

  api.get('/feeds/follow-completions', async ({ uid }) => {
    const newest = build
      .selectFrom('user_items')
      .select('user_items.id')
      .where('user_items.owner', '=', ofFollowed)
      .where('user_items.etime', '>', 0)
      .where('user_items.etime', '<', now() + AHEAD)
      .where('user_items.status', '!=', GIVEN_UP)
      .where(areShort(['user_items.title', 'user_items.image', 'user_items.custom_image']))
      .orderBy('user_items.etime', 'desc')
      .limit(MOST_COMPLETIONS)
    const rows = db.all(
      build
        .selectFrom('follows')
        .innerJoin('users', 'users.id', 'follows.followed')
        .innerJoin('user_items', (join) => join.on('user_items.id', 'in', newest))
        .select([
          'user_items.id',
          'user_items.owner',
          'user_items.title',
          'user_items.image',
          'user_items.custom_image',
          'user_items.thumb',
          'user_items.etime',
          'users.nickname',
        ])
        .where('follows.follower', '=', uid)
        .orderBy('user_items.etime', 'desc')
        .limit(MOST_COMPLETIONS),
    )
    return ok(
      rows.map(
        (row): FollowCompletion => ({
          user_item_id: row.id,
          owner_id: row.owner,
          item_title: row.title,
          item_image: row.custom_image || row.image,
          thumb: row.thumb,
          nickname: row.nickname,
          etime: isoText(row.etime),
        }),
      ),
    )
  })
}
