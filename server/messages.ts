import type { FastifyInstance, FastifyRequest } from 'fastify'
import { type SqlBool, sql } from 'kysely'
import { isoText } from '@/db/columns'
import type { MessageType, ServerMessage, UserSource } from '@/types/community'
import type { MessageCount } from '@/types/server'
import { ok } from './api.js'
import { build, newId } from './database.js'
import { Input } from './input.js'
import { readableNotes } from './notes.js'
import type { Site } from './site.js'

/** What a message tells of: ids, so that what is gone shows no more. */
interface Told {
  /** Who is told. */
  uid: string
  type: MessageType
  /** The text of a system notice, then perhaps "&&#" and a link. */
  content?: string
  actor?: string
  feed?: string
  /** The comment that was written. */
  comment?: number
  /** The shared list, and the work of it. */
  list?: string
  work?: string
}

declare module './database.js' {
  interface Tables {
    messages: {
      id: string
      uid: string
      type: MessageType
      content: string
      read: number
      time: number
      actor: string | null
      feed: string | null
      comment: number | null
      list: string | null
      work: string | null
    }
  }
}

export const FOLLOW: MessageType = 1
export const COMMENT: MessageType = 2
export const LIKE: MessageType = 3
export const REPLY: MessageType = 4
export const JOINED: MessageType = 5
export const FINISHED: MessageType = 6

/** Nobody reads a larger number, and everybody waits while it is counted. */
const MOST_COUNTED = 1000

/** Nobody is told of their own doings, and of each only once, save for comments and notices. */
export function tell({ db, now }: Pick<Site, 'db' | 'now'>, { uid, ...told }: Told): void {
  if (told.actor === uid) return
  const id = newId()
  db.run(
    build
      .insertInto('messages')
      .values({ id, uid, content: '', read: 0, time: now(), ...told })
      .onConflict((conflict) => conflict.doNothing()),
  )
}

const areMembers = sql<SqlBool>`2 = (
  SELECT count(*) FROM shared_members
  WHERE list = messages.list AND user IN (messages.uid, messages.actor))`

/** Notices link to pages of this server by their paths: it may be reached by any name. */
const withWholeLink = (content: string, { protocol, host }: FastifyRequest): string =>
  content.replace(/&&#(?=\/)/, `&&#${protocol}://${host}`)

/** Without what was taken back, and without notes that the user may not read any more. */
const messagesOf = (uid: string) =>
  build
    .selectFrom('messages')
    .where('messages.uid', '=', uid)
    .where((is) =>
      is.or([
        is('messages.feed', 'is', null),
        is.exists(
          readableNotes(uid).select('feeds.id').where('feeds.id', '=', sql<string>`messages.feed`),
        ),
      ]),
    )
    .where(
      sql<SqlBool>`CASE messages.type
        WHEN ${FOLLOW} THEN EXISTS (
          SELECT 1 FROM follows WHERE follower = messages.actor AND followed = messages.uid)
        WHEN ${LIKE} THEN EXISTS (
          SELECT 1 FROM likes WHERE feed = messages.feed AND user = messages.actor)
        WHEN ${JOINED} THEN ${areMembers}
        WHEN ${FINISHED} THEN ${areMembers} AND EXISTS (
          SELECT 1 FROM shared_links WHERE item = messages.work AND user = messages.actor)
        ELSE 1 END`,
    )

export function messages(api: FastifyInstance, { db }: Site): void {
  db.migrate('messages', [
    `CREATE TABLE messages (
      id TEXT PRIMARY KEY,
      uid TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
      type INTEGER NOT NULL,
      content TEXT NOT NULL,
      read INTEGER NOT NULL,
      time INTEGER NOT NULL
    );
    CREATE INDEX messages_unread ON messages (uid, read, time);`,
    `ALTER TABLE messages ADD COLUMN actor TEXT REFERENCES users (id) ON DELETE CASCADE;
    ALTER TABLE messages ADD COLUMN feed TEXT REFERENCES feeds (id) ON DELETE CASCADE;
    ALTER TABLE messages ADD COLUMN comment INTEGER;
    CREATE INDEX messages_time ON messages (uid, time);
    CREATE INDEX messages_actor ON messages (actor);
    CREATE INDEX messages_feed ON messages (feed);
    CREATE UNIQUE INDEX messages_once ON messages (uid, type, actor, coalesce(feed, ''))
      WHERE type IN (${FOLLOW}, ${LIKE});`,
    `ALTER TABLE messages ADD COLUMN list TEXT REFERENCES shared_lists (id) ON DELETE CASCADE;
    ALTER TABLE messages ADD COLUMN work TEXT REFERENCES shared_items (id) ON DELETE CASCADE;
    CREATE INDEX messages_list ON messages (list);
    CREATE INDEX messages_work ON messages (work);
    DROP INDEX messages_once;
    CREATE UNIQUE INDEX messages_once ON messages (uid, type, actor, coalesce(feed, work, list, ''))
      WHERE type IN (${FOLLOW}, ${LIKE}, ${JOINED}, ${FINISHED});`,
  ])

  const count = (found: ReturnType<typeof messagesOf>): number =>
    db.all(found.select('messages.id').limit(MOST_COUNTED)).length

  api.get('/message/get_count', async ({ uid }) =>
    ok<MessageCount>({ total: count(messagesOf(uid).where('messages.read', '=', 0)) }),
  )

  api.get('/message/get_all', async (request) => {
    const { query, uid } = request
    const fields = new Input(query)
    const page = fields.count('page', 1, 500, 1)
    const size = fields.count('size', 1, 20, 10)
    const rows = db.all(
      messagesOf(uid)
        .leftJoin('users', 'users.id', 'messages.actor')
        .leftJoin('comments', 'comments.id', 'messages.comment')
        .leftJoin('comments as answered', 'answered.id', 'comments.answers')
        .select([
          'messages.id',
          'messages.type',
          'messages.content',
          'messages.time',
          'messages.feed',
          'messages.list',
          'users.id as actor',
          'users.nickname',
          'users.avatar',
          'comments.content as written',
          'answered.content as answered',
        ])
        .orderBy('messages.time', 'desc')
        .orderBy('messages.id')
        .limit(size)
        .offset((page - 1) * size),
    )
    const list = rows.map((row): ServerMessage => {
      const { id: objectId, type, time, actor, nickname, avatar, feed, written, answered } = row
      const ownerSrc: UserSource | undefined =
        actor === null
          ? undefined
          : { objectId: actor, nickname: nickname ?? '', avatar: avatar ?? '' }
      const isReply = type === REPLY
      // Without its answer, the comment that was answered says nothing new.
      const comment = isReply && written !== null ? answered : written
      return {
        objectId,
        type,
        content: (isReply && written) || withWholeLink(row.content, request),
        createdAt: isoText(time),
        ownerSrc,
        replyToFeedSrc: feed === null ? undefined : { objectId: feed },
        replyToCommentSrc: comment === null ? undefined : { content: comment },
        refId: row.list ?? undefined,
      }
    })
    return ok({ list, total: count(messagesOf(uid)) })
  })

  api.post('/message/read_all', async ({ uid }) => {
    const unread = build.updateTable('messages').where('uid', '=', uid).where('read', '=', 0)
    db.run(unread.set({ read: 1 }))
    return ok()
  })
}
