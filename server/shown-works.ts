import { sql } from 'kysely'
import { readNames } from '@/db/columns'
import { withoutNul } from '@/db/sync/values'
import type { TimeInfoRound } from '@/types/record'
import type { MediaType } from '@/types/search'
import type { NotedWork } from '@/types/server'
import type { Tables } from './database.js'
import { areShort } from './text-sizes.js'

const TOLD = [
  'did',
  'title',
  'subtitle',
  'type',
  'image',
  'custom_image',
  'author',
  'publisher',
  'pubdate',
  'desc',
] as const

/** The columns that hold texts, for `areShort`. */
export const WORK_TEXTS = [...TOLD.filter((column) => column !== 'type'), 'origin'].map(
  (column) => `user_items.${column}`,
)

const MOST_ROUND_BYTES = 200_000
/** More than anybody reads a book. */
const MOST_ROUNDS = 100

/** Films and series have numbers of their own, so that one of each may share one. */
export const isMediaType = (value: unknown): value is MediaType =>
  value === 'movie' || value === 'tv'

export const mediaType = sql<unknown>`CASE WHEN ${areShort(['tickets'])} AND json_valid(tickets) THEN tickets ->> '$.mediaType' END`

/** What describes the work of a record. */
export const DESCRIBING_COLUMNS = [
  ...TOLD.map((column) => `user_items.${column}` as const),
  // Works typed in by hand have their owner's id in the record.
  sql<string | null>`iif(user_items.origin = user_items.owner, 'local', user_items.origin)`.as(
    'origin',
  ),
  mediaType.as('media_type'),
]

/** What others see of the work of a record. */
export const WORK_COLUMNS = [
  ...DESCRIBING_COLUMNS,
  // To read a longer list would hold up everybody.
  sql<number | null>`CASE
    WHEN ${areShort(['user_items.time_info'], MOST_ROUND_BYTES)} AND json_valid(user_items.time_info)
    THEN json_array_length(user_items.time_info) END`.as('rounds'),
]

type ShownWork = { [C in (typeof TOLD)[number]]: Tables['user_items'][C] | null } & {
  origin: string | null
  media_type: unknown
  rounds: number | null
}

const MOST_NAMES = 20
const MOST_DESC = 5000

/** Screens lay the whole of a text out for its one line: a very long one would stop those of others. */
export const cut = (text: string | null | undefined, most = 300): string =>
  withoutNul(text ?? '').slice(0, most)

export const namesOf = (names: readonly string[]): string[] =>
  names.slice(0, MOST_NAMES).map((name) => cut(name))

/** A note can have lost its work. */
export const workOf = (row: Omit<ShownWork, 'rounds'>): NotedWork => ({
  did: row.did ?? '',
  origin: row.origin ?? '',
  title: cut(row.title),
  subtitle: cut(row.subtitle),
  type: row.type ?? undefined,
  ...(isMediaType(row.media_type) && { mediaType: row.media_type }),
  image: row.image ?? '',
  customImage: row.custom_image ?? '',
  author: namesOf(readNames(row.author ?? '')),
  publisher: cut(row.publisher),
  pubdate: cut(row.pubdate),
  desc: cut(row.desc, MOST_DESC),
})

/** Views count the rounds of others; what stands in them is private. */
export const countedRounds = ({ rounds }: Pick<ShownWork, 'rounds'>): TimeInfoRound[] =>
  Array.from({ length: Math.min(rounds ?? 0, MOST_ROUNDS) }, () => ({}))
