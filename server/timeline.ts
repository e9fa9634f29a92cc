import type { FastifyInstance } from 'fastify'
import { type RawBuilder, type SqlBool, sql } from 'kysely'
import { isoText } from '@/db/columns'
import type { FollowCompletion, SeqPage } from '@/types/community'
import type { ServerFeed } from '@/types/server'
import { ok } from './api.js'
import { build } from './database.js'
import { Input } from './input.js'
import { AHEAD, notesById, noteTimeOf, openNotes } from './notes.js'
import { cut } from './shown-works.js'
import type { Site } from './site.js'

const SECOND = 1000
const MOST_COMPLETIONS = 20

/**
 * A cursor is a second and how many of its notes have been sent: these are looked at again. Of more
 * than that, such as an import can have, the rest is left out.
 */
const MOST_OF_A_SECOND = 100

interface Entries {
  table: 'feeds' | 'user_items'
  /** Of `entry`, like the condition. An index on the owner, the condition, the time and the id has all. */
  time: RawBuilder<number>
  isShown: RawBuilder<SqlBool>
}

/**
 * The newest entries of all whom a user follows, whose records may be long: so many of each one, and
 * only of as many people as can have any among the newest.
 */
const newestOfFollowed = (uid: string, most: number, { table, time, isShown }: Entries) => {
  const ofOne = (what: RawBuilder<unknown>, number: number) =>
    sql`SELECT ${what} FROM ${sql.table(table)} AS entry
      WHERE entry.owner = person.followed AND ${isShown}
      ORDER BY ${time} DESC, entry.id DESC LIMIT ${number}`
  const people = sql`SELECT followed, (${ofOne(time, 1)}) AS time, (${ofOne(sql`entry.id`, 1)}) AS id
    FROM follows AS person WHERE follower = ${uid} ORDER BY time DESC, id DESC LIMIT ${most}`
  const entries = sql<{ id: string; time: number }>`(
    SELECT entry.id, ${time} AS time FROM (${people}) AS person
    JOIN ${sql.table(table)} AS entry ON entry.rowid IN (${ofOne(sql`entry.rowid`, most)})
    ORDER BY time DESC, entry.id DESC LIMIT ${most})`
  return build.selectFrom(entries.as('newest')).select(['id', 'time'])
}

const noteTime = noteTimeOf('entry')

/** Works of `user_items`. An index has these alone, so that it must be made anew when this changes. */
export const COMPLETED =
  'etime > 0 AND status != -1 AND octet_length(title) + octet_length(image) + octet_length(custom_image) < 20000'

/** What happens at those whom the user follows. */
export function timeline(api: FastifyInstance, { db, now }: Site): void {
  db.migrate('timeline', [
    `CREATE INDEX user_items_completed ON user_items (owner, etime, id) WHERE ${COMPLETED}`,
  ])

  const newestNotes = (uid: string, before: number, most: number) => {
    const isBefore = sql<SqlBool>`entry.feed_type = 0 AND ${noteTime} > 0 AND ${noteTime} < ${before}`
    const isReadable = openNotes(uid)
      .select('feeds.id')
      .where('feeds.id', '=', sql<string>`entry.id`)
    const merge = (isShown: RawBuilder<SqlBool>) =>
      db.all(newestOfFollowed(uid, most, { table: 'feeds', time: noteTime, isShown }))
    const found = merge(isBefore)
    const ids = found.map(({ id }) => id)
    const readable = db.all(openNotes(uid).select('feeds.id').where('feeds.id', 'in', ids))
    // Notes too long for lists are few. Only when there are some is every note looked at.
    return readable.length === ids.length
      ? found
      : merge(sql<SqlBool>`${isBefore} AND EXISTS ${isReadable}`)
  }

  api.get('/feeds/timeline', async ({ query, uid }) => {
    const fields = new Input(query)
    const size = fields.count('size', 1, 50, 20)
    const cursor = fields.count('lastSeqId', 0, Number.MAX_SAFE_INTEGER, 0)
    const second = Math.floor(cursor / MOST_OF_A_SECOND)
    const sent = cursor % MOST_OF_A_SECOND
    const before = cursor ? (second + 1) * SECOND : now() + AHEAD
    const found = newestNotes(uid, before, sent + size + 1).slice(sent)
    const rows = found.slice(0, size)
    const seconds = rows.map(({ time }) => Math.floor(time / SECOND))
    const last = seconds.at(-1) ?? 0
    const ofLast = seconds.filter((other) => other === last).length + (last === second ? sent : 0)
    const ids = rows.map(({ id }) => id)
    const next =
      ofLast < MOST_OF_A_SECOND ? last * MOST_OF_A_SECOND + ofLast : (last - 1) * MOST_OF_A_SECOND
    return ok<SeqPage<ServerFeed>>({
      list: notesById(db, ids, uid),
      nextSeqId: Math.max(0, next),
      // 0 would begin anew.
      hasMore: found.length > size && next > 0,
    })
  })

  api.get('/feeds/follow-completions', async ({ uid }) => {
    const newest = newestOfFollowed(uid, MOST_COMPLETIONS, {
      table: 'user_items',
      time: sql`entry.etime`,
      isShown: sql`${sql.raw(COMPLETED)} AND entry.etime < ${now() + AHEAD}`,
    })
    const rows = db.all(
      build
        .selectFrom(newest.as('newest'))
        .innerJoin('user_items', 'user_items.id', 'newest.id')
        .innerJoin('users', 'users.id', 'user_items.owner')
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
        .orderBy('user_items.etime', 'desc')
        .orderBy('user_items.id', 'desc'),
    )
    return ok(
      rows.map(
        (row): FollowCompletion => ({
          user_item_id: row.id,
          owner_id: row.owner,
          item_title: cut(row.title),
          item_image: row.custom_image || row.image,
          thumb: row.thumb,
          nickname: row.nickname,
          etime: isoText(row.etime),
        }),
      ),
    )
  })
}
