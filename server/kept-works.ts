import { sql } from 'kysely'
import { readNames } from '@/db/columns'
import type { ItemType } from '@/types/item'
import type { SearchHit } from '@/types/search'
import { append } from '@/utils/lists'
import { finderAmong } from '@/utils/same-work'
import { build, type Database } from './database.js'
import { isMediaType, mediaType } from './shown-works.js'
import { areShort } from './text-sizes.js'
import { letOthersIn } from './turns.js'

/** A work of a catalogue that users keep, with nothing in it that is theirs. */
export interface KeptWork extends SearchHit {
  author: string[]
  /** How many others keep it. */
  keepers: number
}

const MOST = 1000
const MOST_TEXT = 5000
/** The newest works of each user, who must not draw the counting out for all. */
const MOST_OF_ONE = 20_000
/** Those of the first users go first: many new accounts cannot fill the memory. */
const MOST_COUNTED = 300_000
/** So many users have a say in how a work is described. */
const MOST_VOTERS = 9
/** Works whose descriptions are read before others are let in. */
const AT_ONCE = 100
/** What took a second to count is good for so many. */
const WORTH = 100

const TOLD = ['title', 'author', 'publisher', 'pubdate', 'image'] as const

/** Catalogues that tell it among their hits have it stored as `extra.description`. */
const description = sql<string>`CASE WHEN ${areShort(['desc', 'extra'])} THEN substr(
  coalesce(nullif("desc", ''), iif(json_valid(extra), extra ->> '$.description', ''), ''), 1, ${MOST_TEXT}
) ELSE '' END`

const row = sql<number>`rowid`.as('row')

const identityOf = (row: { did: string; origin: string; mediaType: unknown }) => ({
  did: row.did,
  origin: row.origin,
  mediaType: isMediaType(row.mediaType) ? row.mediaType : undefined,
})

interface Counted {
  identity: { did: string; origin: string; mediaType: unknown }
  keepers: number
  /** When somebody last recorded it. */
  newest: number
  /** The records of some who keep it. */
  rows: number[]
}

type Described = ReturnType<KeptWorks['describe']>[number]

const mostKeptFirst = (a: Counted, b: Counted): number =>
  b.keepers - a.keepers || b.newest - a.newest

/** One user's odd title, however early it came, is not shown to all. */
function mostCommon(versions: readonly Described[]): Described | undefined {
  const equal = new Map<string, Described[]>()
  for (const version of versions) append(equal, JSON.stringify({ ...version, row: 0 }), version)
  return [...equal.values()].sort((a, b) => b.length - a.length)[0]?.[0]
}

/** What users took from the catalogues. */
export class KeptWorks {
  private readonly known = new Map<ItemType, { until: number; works: Promise<KeptWork[]> }>()

  constructor(private readonly db: Database) {}

  /** What others keep and this user does not, the most kept first. */
  async ofOthers(uid: string, type: ItemType): Promise<KeptWork[]> {
    const works = await this.ofAll(type)
    const own = this.db.all(
      build
        .selectFrom('user_items')
        .select(['did', 'origin', 'title', mediaType.as('mediaType')])
        .where('owner', '=', uid)
        .where('type', '=', type)
        .where(areShort(['did', 'origin', 'title'])),
    )
    const recordOf = finderAmong(own.map(identityOf))
    const titles = new Set(own.map(({ title }) => title))
    return works.filter(
      ({ id, origin, mediaType, title }) =>
        !recordOf({ did: id, origin, mediaType }) && !titles.has(title),
    )
  }

  private ofAll(type: ItemType): Promise<KeptWork[]> {
    const start = performance.now()
    const before = this.known.get(type)
    if (before && start < before.until) return before.works
    const known = { until: Number.POSITIVE_INFINITY, works: this.find(type) }
    this.known.set(type, known)
    const end = () => {
      known.until = performance.now() + WORTH * (performance.now() - start)
    }
    known.works.then(end, () => this.known.delete(type))
    return known.works
  }

  private async find(type: ItemType): Promise<KeptWork[]> {
    const counted = await this.count(type)
    const most = counted.sort(mostKeptFirst).slice(0, MOST)
    const works: KeptWork[] = []
    for (let start = 0; start < most.length; start += AT_ONCE) {
      await letOthersIn()
      const some = most.slice(start, start + AT_ONCE)
      const described = this.describe(some.flatMap(({ rows }) => rows))
      const byRow = new Map(described.map((version) => [version.row, version]))
      for (const { identity, keepers, rows } of some) {
        const version = mostCommon(rows.flatMap((row) => byRow.get(row) ?? []))
        if (!version) continue
        const { row: _row, author, desc, ...work } = version
        const { did, origin, mediaType } = identityOf(identity)
        works.push({
          ...work,
          ...(mediaType && { mediaType }),
          id: did,
          origin,
          type,
          author: readNames(author),
          description: desc,
          keepers,
        })
      }
    }
    return works
  }

  private async count(type: ItemType): Promise<Counted[]> {
    const counted = new Map<string, Counted>()
    for (const { id } of this.db.all(build.selectFrom('users').select('id').orderBy('time'))) {
      await letOthersIn()
      for (const { row, created_at, ...identity } of this.worksOf(id, type)) {
        const name = JSON.stringify(identity)
        const work = counted.get(name) ?? { identity, keepers: 0, newest: 0, rows: [] }
        work.keepers++
        work.newest = Math.max(work.newest, created_at)
        if (work.rows.length < MOST_VOTERS) work.rows.push(row)
        if (work.keepers > 1 || counted.size < MOST_COUNTED) counted.set(name, work)
      }
    }
    return [...counted.values()]
  }

  /** Each work of a user once. */
  private worksOf(owner: string, type: ItemType) {
    const own = build.selectFrom('user_items').where('owner', '=', owner)
    const order = own.select('changed_at').orderBy('changed_at', 'desc')
    const last = this.db.first(order.limit(1).offset(MOST_OF_ONE))
    return this.db.all(
      own
        .select(['did', 'origin', mediaType.as('mediaType'), row])
        .select(({ fn }) => fn.max('created_at').as('created_at'))
        .where('changed_at', '>', last?.changed_at ?? -1)
        .where('type', '=', type)
        // No catalogue writes so much.
        .where(areShort([...TOLD, 'did', 'origin', 'tickets', 'extra']))
        // What was typed in by hand, or changed so, is its owner's alone.
        .where('origin', '!=', '')
        .whereRef('origin', '!=', 'owner')
        .where('extra', 'not like', '%"localDetail"%')
        .where('title', '!=', '')
        .groupBy(['origin', 'did', 'mediaType']),
    )
  }

  private describe(rows: readonly number[]) {
    const found = build.selectFrom('user_items').where(sql`rowid`, 'in', rows)
    return this.db.all(found.select([...TOLD, description.as('desc'), row]))
  }
}
