import { type SqlBool, sql } from 'kysely'
import type { ItemType } from '@/types/item'
import type { MediaType, SearchHit } from '@/types/search'
import { finderAmong } from '@/utils/same-work'
import { build, type Database } from './database.js'

/** A work of a catalogue that users keep, with nothing in it that is theirs. */
export interface KeptWork extends SearchHit {
  author: string[]
  /** How many others keep it. */
  keepers: number
}

const MOST = 1000
const MOST_TEXT = 5000
/** The newest works of each user. Everybody waits for this answer, which one user must not draw out. */
const MOST_OF_ONE = 20_000

const TOLD = ['title', 'author', 'publisher', 'pubdate', 'image'] as const

const MOST_BYTES = 4 * MOST_TEXT

/** How many bytes texts have together. They are not read, or one user could make it gigabytes. */
export const sizeOf = (columns: readonly string[]) =>
  sql<number>`(${sql.join(
    columns.map((column) => sql`coalesce(octet_length(${sql.ref(column)}), 0)`),
    sql` + `,
  )})`

/** Whether the texts are together of a usual length. */
export const areShort = (columns: readonly string[], most = MOST_BYTES) =>
  sql<SqlBool>`${sizeOf(columns)} <= ${most}`

/** Up to which size values are read, the smallest first, when all of them are too much together. */
export function sizeWithin(most: number, sizes: readonly number[]): number {
  let sum = 0
  for (const size of sizes.toSorted((a, b) => a - b)) {
    sum += size
    if (sum > most) return size - 1
  }
  return most
}

/** Devices send any JSON as names. */
export const namesIn = (json: string): string[] => {
  const names: unknown = JSON.parse(json || '[]')
  return Array.isArray(names) ? names.filter((name) => typeof name === 'string') : []
}

/** Films and series have numbers of their own, so that one of each may share one. */
export const isMediaType = (value: unknown): value is MediaType =>
  value === 'movie' || value === 'tv'

export const mediaType = sql<unknown>`CASE WHEN ${areShort(['tickets'])} AND json_valid(tickets) THEN tickets ->> '$.mediaType' END`

/** Catalogues that tell it among their hits have it stored as `extra.description`. */
const description = sql<string>`CASE WHEN ${areShort(['desc', 'extra'])} THEN substr(
  coalesce(nullif("desc", ''), iif(json_valid(extra), extra ->> '$.description', ''), ''), 1, ${MOST_TEXT}
) ELSE '' END`

const identityOf = (row: { did: string; origin: string; mediaType: unknown }) => ({
  did: row.did,
  origin: row.origin,
  mediaType: isMediaType(row.mediaType) ? row.mediaType : undefined,
})

/** What others took from the catalogues and this user does not keep, the most kept first. */
export function worksOfOthers(db: Database, uid: string, type: ItemType): KeptWork[] {
  const own = db.all(
    build
      .selectFrom('user_items')
      .select(['did', 'origin', 'title', mediaType.as('mediaType')])
      .where('owner', '=', uid)
      .where('type', '=', type)
      .where(areShort(['did', 'origin', 'title'])),
  )
  const recordOf = finderAmong(own.map(identityOf))
  const titles = new Set(own.map(({ title }) => title))
  /** One row for each user and work. Users go first: it is counted once for each how far to look. */
  const each = build
    .selectFrom('users')
    .crossJoin('user_items')
    .select(['owner', 'did', 'origin', 'created_at', ...TOLD])
    .select(description.as('desc'))
    .select(mediaType.as('mediaType'))
    .where('users.id', '!=', uid)
    .whereRef('owner', '=', 'users.id')
    .where('changed_at', '>', ({ fn, selectFrom }) =>
      fn.coalesce(
        selectFrom('user_items as own')
          .select('own.changed_at')
          .whereRef('own.owner', '=', 'users.id')
          .orderBy('own.changed_at', 'desc')
          .limit(1)
          .offset(MOST_OF_ONE),
        sql<number>`-1`,
      ),
    )
    .where('type', '=', type)
    // No catalogue writes so much.
    .where(areShort([...TOLD, 'did', 'origin', 'tickets', 'extra']))
    // What was typed in by hand, or changed so, is its owner's alone.
    .where('origin', '!=', '')
    .whereRef('origin', '!=', 'owner')
    .where('extra', 'not like', '%"localDetail"%')
    .where('title', '!=', '')
    .groupBy(['origin', 'did', 'mediaType', 'owner'])
  const versions = build
    .selectFrom(each.as('each'))
    .select(['did', 'origin', 'mediaType', 'desc', ...TOLD])
    .select(({ fn }) => [fn.countAll<number>().as('votes'), fn.max('created_at').as('created_at')])
    .groupBy(['origin', 'did', 'mediaType', 'desc', ...TOLD])
  const rows = db.all(
    build
      .selectFrom(versions.as('versions'))
      .select(['did', 'origin', 'mediaType', 'desc', ...TOLD])
      .select(({ fn }) => [
        fn.sum<number>('votes').as('keepers'),
        // SQLite takes the other columns from the row of the maximum: one user's odd title, however
        // early it came, is not shown to all.
        fn.max('votes').as('votes'),
      ])
      .groupBy(['origin', 'did', 'mediaType'])
      .orderBy('keepers', 'desc')
      .orderBy('created_at', 'desc')
      .limit(MOST),
  )
  return rows
    .filter((work) => !recordOf(identityOf(work)) && !titles.has(work.title))
    .map(({ did, author, desc, mediaType, votes: _votes, ...work }) => ({
      ...work,
      ...(isMediaType(mediaType) && { mediaType }),
      id: did,
      type,
      author: namesIn(author),
      description: desc,
    }))
}
