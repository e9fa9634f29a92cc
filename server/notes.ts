import type { FastifyInstance } from 'fastify'
import { type SqlBool, sql } from 'kysely'
import { isoText, readList, readNames } from '@/db/columns'
import type { ServerFeed } from '@/types/server'
import { ok } from './api.js'
import { build, type Database } from './database.js'
import { Fields } from './fields.js'
import { areShort } from './kept-works.js'
import type { Site } from './site.js'

/** The notes that a user may read, with their works and authors. */
export const readableNotes = (uid: string) =>
  build
    .selectFrom('feeds')
    .innerJoin('users', 'users.id', 'feeds.owner')
    // A note may name any work; only its author's own is shown with it.
    .leftJoin('user_items', (join) =>
      join
        .onRef('user_items.id', '=', 'feeds.user_item_id')
        .onRef('user_items.owner', '=', 'feeds.owner'),
    )
    .leftJoin('likes', (join) =>
      join.onRef('likes.feed', '=', 'feeds.id').on('likes.user', '=', uid),
    )
    .where((is) => is.or([is('feeds.feed_type', '=', 0), is('feeds.owner', '=', uid)]))

const columnsFrom = (notes: ReturnType<typeof readableNotes>) =>
  notes.select([
    'feeds.id',
    'feeds.user_item_id',
    'feeds.owner',
    'feeds.content',
    'feeds.content_json',
    'feeds.feed_type',
    'feeds.label_info',
    'feeds.likes_count',
    'feeds.comments_count',
    'feeds.feed_time',
    'feeds.created_at',
    'feeds.updated_at',
    'users.avatar',
    'users.nickname',
    'likes.user as liker',
    'user_items.did',
    'user_items.title',
    'user_items.subtitle',
    'user_items.type',
    'user_items.image',
    'user_items.custom_image',
    'user_items.author',
    'user_items.publisher',
    'user_items.pubdate',
    'user_items.desc',
    'user_items.time_info',
    'user_items.thumb',
    'user_items.influence',
  ])

type Note =
  ReturnType<typeof columnsFrom> extends { execute(): Promise<(infer Row)[]> } ? Row : never

function serverFeed(note: Note): ServerFeed {
  return {
    id: note.id,
    item: note.user_item_id,
    title: note.title ?? '',
    info: {
      did: note.did ?? '',
      title: note.title ?? '',
      subtitle: note.subtitle ?? '',
      type: note.type ?? undefined,
      image: note.image ?? '',
      customImage: note.custom_image ?? '',
      author: readNames(note.author ?? ''),
      publisher: note.publisher ?? '',
      pubdate: note.pubdate ?? '',
      desc: note.desc ?? '',
    },
    owner: note.owner,
    avatar: note.avatar,
    nickname: note.nickname,
    content: note.content,
    contentJSON: note.content_json,
    feedType: note.feed_type,
    labelInfo: readList(note.label_info),
    timeInfo: readList(note.time_info ?? '[]'),
    thumb: note.thumb ?? -1,
    influence: note.influence ?? 0,
    likes_count: note.likes_count,
    comments_count: note.comments_count,
    recommend_count: 0,
    isLiked: note.liker !== null,
    time: isoText(note.updated_at),
    feedTime: isoText(note.feed_time || note.created_at),
  }
}

/** More than any note has. */
const MOST_LABEL_BYTES = 20_000

/**
 * Devices send any JSON as labels. One odd note must not keep all others from being found, nor hold
 * everybody up while it is read.
 */
const hasLabel = (label: string) =>
  sql<SqlBool>`EXISTS (
    SELECT 1 FROM json_each(
      CASE WHEN octet_length(feeds.label_info) <= ${MOST_LABEL_BYTES} AND json_valid(feeds.label_info)
        THEN feeds.label_info ELSE '[]' END
    ) AS entry
    WHERE CASE entry.type WHEN 'object' THEN entry.value ->> '$.label' END = ${label}
  )`

/** Many notes come at once, and whoever reads them did not choose them. */
const MOST_BYTES = 200_000
const TEXTS = [
  'feeds.content',
  'feeds.content_json',
  'user_items.did',
  'user_items.title',
  'user_items.subtitle',
  'user_items.image',
  'user_items.custom_image',
  'user_items.author',
  'user_items.publisher',
  'user_items.pubdate',
  'user_items.desc',
  'user_items.time_info',
]

export const isShortNote = areShort(TEXTS, MOST_BYTES)

/** Those of the notes that the user may read. */
export function notesById(db: Database, uid: string, ids: string[]): Map<string, ServerFeed> {
  if (ids.length === 0) return new Map()
  const notes = db.all(columnsFrom(readableNotes(uid).where('feeds.id', 'in', ids)))
  return new Map(notes.map((note) => [note.id, serverFeed(note)]))
}

/** What users read of each other's notes. */
export function notes(api: FastifyInstance, { db }: Site): void {
  api.get('/feeds/get_label', async (request) => {
    const query = new Fields(request.query)
    const label = query.text('label', 200)
    const page = query.count('page', 1, 10_000, 1)
    const size = query.count('size', 1, 100, 10)
    const found = readableNotes(request.uid)
      .where('feeds.feed_type', '=', 0)
      .where(hasLabel(label))
      .where(isShortNote)
      .orderBy('feeds.created_at', 'desc')
      .orderBy('feeds.id')
      .limit(size)
      .offset((page - 1) * size)
    return ok(db.all(columnsFrom(found)).map(serverFeed))
  })
}
