import { COMMON } from '@/constants/common'
import { readNames, readObject } from '@/db/columns'
import type { Database } from '@/db/database'
import { inList } from '@/db/json-rows'
import type { Row } from '@/db/schema'
import type { UserItemExtra, UserItemTickets } from '@/types/record'
import { append } from '@/utils/lists'
import { resolveExactOrigin } from '@/works/work-detail'
import { KnownRows } from './known-rows'
import { extractYear } from './letterboxd/keys'
import { APART_MS, endsOf, roundsOf } from './row-rounds'
import type { ImportRows } from './rows'
import type { ImportRun } from './run'
import { type DescribedWork, foldTitle, isSameDescribed } from './same-described'

type Item = Row<'user_items'>

/** By these members of `extra` a service knows the works that others have brought. */
const MEMBERS = { douban: 'doubanId', 'wx-read': 'wereadId' } as const

type JoiningService = keyof typeof MEMBERS

/** The number that the service has for a row of other origin. */
export const joinedId = (service: JoiningService, extra: UserItemExtra): string =>
  extra[MEMBERS[service]] ?? ''

/** Remembers it, so that the next run knows the row by it. */
export const joinedExtra = (
  service: JoiningService,
  extra: UserItemExtra,
  did: string,
): UserItemExtra => ({ ...extra, [MEMBERS[service]]: did })

/** Only books and films can be told from their namesakes. */
const nameOf = ({ type, title }: Pick<DescribedWork, 'type' | 'title'>): string =>
  type === COMMON.BOOK || type === COMMON.MOVIE ? `${type} ${foldTitle(title)}` : ''

const filmOf = (work: DescribedWork): string =>
  work.type === COMMON.MOVIE ? `${nameOf(work)} ${extractYear(work.pubdate)}` : ''

/** The oldest records name no service. */
const originOf = ({ origin, type, did, image }: Item): string =>
  resolveExactOrigin({ origin, type, did, image })

const extraOf = (row: Item): UserItemExtra => readObject<UserItemExtra>(row.extra)

function describeRow(row: Item): DescribedWork {
  const { type, title, publisher, pubdate } = row
  const { regionalDates } = extraOf(row)
  const { mediaType } = readObject<UserItemTickets>(row.tickets)
  return {
    type,
    title,
    author: readNames(row.author),
    publisher,
    pubdate,
    regionalDates,
    mediaType,
  }
}

const hasEnded = (row: Item, { finished = 0 }: DescribedWork): boolean =>
  endsOf(roundsOf(row)).some((end) => end > 0 && Math.abs(end - finished) <= APART_MS)

class Joined extends KnownRows<'extra', string> {
  constructor(
    database: Database,
    private readonly service: JoiningService,
  ) {
    super(database, ['extra'], `instr(extra, '"${MEMBERS[service]}"') > 0`)
  }

  protected describe({ extra }: Pick<Item, 'extra'>): string {
    return joinedId(this.service, readObject<UserItemExtra>(extra))
  }
}

class Named extends KnownRows<'type' | 'title', string> {
  constructor(database: Database) {
    super(database, ['type', 'title'])
  }

  protected describe(row: Pick<Item, 'type' | 'title'>): string {
    return nameOf(row)
  }
}

/** The works of the record as one service looks for its own among them. */
export class KnownWorks {
  /** By the service's numbers for them. */
  private readonly joined: Joined
  private readonly named: Named
  /** How many films of an import have one title and year. */
  private readonly films = new Map<string, number>()

  constructor(
    database: Database,
    private readonly service: JoiningService,
  ) {
    this.joined = new Joined(database, service)
    this.named = new Named(database)
  }

  readonly stop = (): void => {
    this.joined.stop()
    this.named.stop()
  }

  /** Before writes in which works may be new to the record: see `find`. */
  prepare(run: Pick<ImportRun, 'write'>): Promise<void> {
    return this.named.prepare(run)
  }

  /**
   * The rows of the service's works by their did, which `own` gives by the ids that the import makes: those
   * added by a search, those imported, and those of other services that this one has joined.
   */
  async rowsOf(rows: ImportRows, own: ReadonlyMap<string, string>): Promise<Map<string, Item>> {
    await this.joined.catchUp(rows)
    const dids = new Map(own)
    for (const did of own.values()) {
      for (const id of this.joined.idsOf([did])) dids.set(id, did)
    }
    const present = await rows.read(
      'user_items',
      `did IN ${inList} AND origin IN (?, '') OR id IN ${inList}`,
      [JSON.stringify([...own.values()]), this.service, JSON.stringify([...dids.keys()])],
    )
    // Whoever has linked an imported work to another one has not made it a new one.
    return new Map(
      present
        .filter((row) => dids.has(row.id) || originOf(row) === this.service)
        // Where the service has been imported since, that row is the one.
        .sort((a, b) => Number(a.origin !== '') - Number(b.origin !== ''))
        .map((row) => [dids.get(row.id) ?? row.did, row]),
    )
  }

  /** All that an import holds: of two films of one title and year neither is taken for one of the record. */
  expect(works: readonly DescribedWork[]): void {
    for (const film of works.map(filmOf).filter(Boolean)) {
      this.films.set(film, (this.films.get(film) ?? 0) + 1)
    }
  }

  /**
   * The rows of others that are these works, by the works' numbers; each row is one of them at most. For
   * works that the record does not have under these numbers, nor the user has deleted.
   */
  async find(
    rows: ImportRows,
    works: ReadonlyMap<string, DescribedWork>,
  ): Promise<Map<string, Item>> {
    const found = new Map<string, Item>()
    if (works.size === 0) return found
    await this.named.catchUp(rows)
    const ids = this.named.idsOf([...new Set([...works.values()].map(nameOf))])
    if (ids.length === 0) return found
    const free = new Map<string, Item[]>()
    for (const row of await rows.read('user_items', `id IN ${inList}`, [JSON.stringify(ids)])) {
      const isTheirs = originOf(row) === this.service || joinedId(this.service, extraOf(row))
      if (!isTheirs) append(free, nameOf(row), row)
    }
    for (const [did, work] of works) {
      const namesakes = free.get(nameOf(work)) ?? []
      const fitting = namesakes.filter((row) => isSameDescribed(describeRow(row), work))
      // Whoever reads a book again may have it there in two editions.
      const [row, ...others] =
        fitting.length > 1 ? fitting.filter((row) => hasEnded(row, work)) : fitting
      if (!row || others.length > 0 || (this.films.get(filmOf(work)) ?? 0) > 1) continue
      found.set(did, row)
      this.joined.learn(row.id, did)
      free.set(
        nameOf(work),
        namesakes.filter((other) => other !== row),
      )
    }
    return found
  }
}
