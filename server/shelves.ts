import type { FastifyInstance } from 'fastify'
import { type SqlBool, sql } from 'kysely'
import { isoText } from '@/db/columns'
import { KIND } from '@/db/of-kind'
import type { ServerUserItem } from '@/types/server'
import { ok } from './api.js'
import { build } from './database.js'
import { Input } from './input.js'
import { countedRounds, cut, WORK_COLUMNS, WORK_TEXTS, workOf } from './shown-works.js'
import type { Site } from './site.js'
import { areShort, sizeOf, sizeWithin } from './text-sizes.js'

const MOST_BYTES = 200_000
const MOST_LISTS = 200
/** Everybody waits while the labels of one user are told from lists, and the works of these counted. */
const MOST_LABEL_BYTES = 10_000_000
const LABEL_SIZE = ['options', 'items']

/**
 * As on the owner's own card: a list keeps the entries of works that are deleted. CROSS JOIN has each entry
 * look for its work; the other way round takes minutes.
 */
const WORKS_IN_LIST = sql<number>`(
  SELECT count(*) FROM json_each(iif(json_valid(items), items, '[]')) AS entry
  CROSS JOIN user_items AS work ON work.id = CASE entry.type WHEN 'object' THEN entry.value ->> '$.id' END
  WHERE +work.owner = user_labels.owner)`

/** What a profile shows of a user's record: the works recorded last, and the lists. */
export function shelves(api: FastifyInstance, { db }: Site): void {
  db.migrate('shelves', ['CREATE INDEX user_items_created ON user_items (owner, created_at)'])

  api.get<{ Params: { uid: string } }>('/users/:uid/items', async ({ params, query }) => {
    const size = new Input(query).count('size', 1, 100, 20)
    const rows = db.all(
      build
        .selectFrom('user_items')
        .select(WORK_COLUMNS)
        .select(['id', 'stime', 'etime', 'thumb', 'status'])
        .where('owner', '=', params.uid)
        .where(areShort(WORK_TEXTS, MOST_BYTES))
        .orderBy('created_at', 'desc')
        .limit(size),
    )
    return ok(
      rows.map((row): ServerUserItem => {
        const { did = '', origin = '', image = '', type = 1, mediaType, ...info } = workOf(row)
        return {
          objectId: row.id,
          itemSrc: { did: String(did), origin, image, type, info: JSON.stringify(info) },
          stime: isoText(row.stime) || null,
          etime: isoText(row.etime) || null,
          timeInfo: JSON.stringify(countedRounds(row)),
          tickets: JSON.stringify({ mediaType }),
          thumb: row.thumb,
          status: row.status,
        }
      }),
    )
  })

  api.get<{ Params: { uid: string } }>('/users/:uid/rankings', async ({ params }) => {
    const own = build.selectFrom('user_labels').where('owner', '=', params.uid)
    const sizes = db.all(own.select(sizeOf(LABEL_SIZE).as('size'))).map(({ size }) => size)
    const lists = own
      .select([
        'id',
        'content',
        sql<string>`coalesce(options ->> '$.img', '')`.as('img'),
        WORKS_IN_LIST.as('itemCount'),
      ])
      .where(areShort(['content', 'options']))
      .where(areShort(LABEL_SIZE, sizeWithin(MOST_LABEL_BYTES, sizes)))
      .where(sql<SqlBool>`${sql.raw(KIND)} = 'list'`)
      .orderBy('created_at', 'desc')
      .limit(MOST_LISTS)
    return ok(db.all(lists).map(({ content, ...list }) => ({ ...list, content: cut(content) })))
  })
}
