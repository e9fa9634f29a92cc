import { type RawBuilder, type SqlBool, sql } from 'kysely'
import { isoText } from '@/db/columns'
import type { NotedWork } from '@/types/server'
import type { SharedListPatch } from '@/types/shared-list'
import { isSameWork } from '@/utils/same-work'
import { build, type Database, newId } from './database.js'
import { Limiter } from './limiter.js'
import { mergeOrder } from './list-order.js'
import { FINISHED, tell } from './messages.js'
import { openNotes } from './notes.js'
import { Refusal } from './refusal.js'
import { cut, DESCRIBING_COLUMNS, namesOf, WORK_TEXTS, workOf } from './shown-works.js'
import type { Site } from './site.js'
import { areShort, sizeOf, sizeWithin } from './text-sizes.js'

declare module './database.js' {
  interface Tables {
    /** The works of shared lists, each described by whoever has put it there. */
    shared_items: {
      id: string
      list: string
      place: number
      did: string
      origin: string
      image: string
      title: string
      /** 0 for a work of no known type. */
      type: number
      /** JSON text: the rest of the description. */
      info: string
    }
    /** The records that tell how far members are. A record may still be on its way here. */
    shared_links: {
      item: string
      user: string
      record: string
      /** Whether the record was finished when it was last looked at; null until it is here. */
      finished: number | null
      time: number
    }
  }
}

export const MOST_WORKS = 1000
/** What a work takes up besides its texts. */
const ITEM_BYTES = 200
/** Many works come at once, and whoever reads them did not choose them. */
const MOST_WORK_BYTES = 50_000
/** Those of a whole list, which everybody waits for. */
const MOST_ROUND_BYTES = 10_000_000
const ROUNDS = ['user_items.time_info']
const MOST_DESC = 1000

const HOUR = 60 * 60_000
const DAY = 24 * HOUR
/** Whoever brings a whole record up to date does not flood the others. */
const MOST_TOLD = 60

/** Whatever else somebody has written about a work is their own. */
function itemOf(list: string, place: number, work: NotedWork) {
  const { author, desc, mediaType, pubdate, publisher, subtitle, type = 0 } = work
  const title = cut(work.title)
  const info: NotedWork = {
    title,
    subtitle: cut(subtitle),
    author: namesOf([author ?? []].flat()),
    publisher: cut(publisher),
    pubdate: cut(pubdate),
    desc: cut(desc, MOST_DESC),
    mediaType,
  }
  return {
    id: newId(),
    list,
    place,
    did: cut(String(work.did ?? '')),
    origin: cut(work.origin),
    image: cut(work.image || work.customImage, 2000),
    title,
    type,
    info: JSON.stringify(info),
  }
}

/** The works of shared lists and how far the members are. Who may do what is settled before. */
export class SharedWorks {
  private readonly db: Database
  private readonly now: () => number
  private readonly told: Limiter

  constructor(private readonly site: Pick<Site, 'db' | 'now'>) {
    this.db = site.db
    this.now = site.now
    this.told = new Limiter(site.now, MOST_TOLD, HOUR)
  }

  private idsOf(list: string): string[] {
    const items = build.selectFrom('shared_items').select('id').where('list', '=', list)
    return this.db.all(items.orderBy('place').orderBy('id')).map(({ id }) => id)
  }

  bytesOf(list: string): number {
    const bytes = sql<
      number | null
    >`sum(${ITEM_BYTES} + octet_length(image) + octet_length(title) + octet_length(info))`
    const items = build.selectFrom('shared_items').where('list', '=', list)
    return this.db.first(items.select(bytes.as('bytes')))?.bytes ?? 0
  }

  /** The user's records with their works; all of them must be here. */
  private recordsOf(uid: string, ids: readonly string[]) {
    const own = build.selectFrom('user_items').where('owner', '=', uid).where('id', 'in', ids)
    const known = this.db.all(own.select('id'))
    if (known.length < new Set(ids).size) throw new Refusal(404, 'a record is not here yet')
    const short = own.where(areShort(WORK_TEXTS, MOST_WORK_BYTES))
    const rows = this.db.all(short.select(DESCRIBING_COLUMNS).select(['id', 'etime']))
    if (rows.length < known.length) throw new Refusal(413, 'a work has too long a description')
    return new Map(rows.map((row) => [row.id, { etime: row.etime, work: workOf(row) }]))
  }

  /** What the works are recognised by. */
  private numbersOf(list: string) {
    const media = sql<NotedWork['mediaType'] | null>`info ->> '$.mediaType'`
    const items = build.selectFrom('shared_items').where('list', '=', list)
    return this.db
      .all(items.select(['id', 'did', 'origin', 'type', media.as('media')]))
      .map(({ media, ...item }) => ({ ...item, mediaType: media ?? undefined }))
  }

  /** Answers the works' ids in the list, be they new or already there. */
  insert(list: string, works: readonly NotedWork[]): string[] {
    const present = this.numbersOf(list)
    let place = present.length
    const items: ReturnType<typeof itemOf>[] = []
    const ids = works.map((work) => {
      const item = itemOf(list, place, work)
      const { id, did, origin, type } = item
      const numbered = { id, did, origin, type, mediaType: work.mediaType }
      const known = present.find((other) => isSameWork(numbered, other))
      if (known) return known.id
      place++
      present.push(numbered)
      items.push(item)
      return item.id
    })
    if (place > MOST_WORKS) throw new Refusal(413, `a list has at most ${MOST_WORKS} works`)
    if (items.length > 0) this.db.run(build.insertInto('shared_items').values(items))
    return ids
  }

  /** Puts works of the user's records into the list, and links them. Answers their ids there. */
  private add(list: string, uid: string, records: readonly string[]): string[] {
    if (records.length === 0) return []
    const known = this.recordsOf(uid, records)
    const linked = new Map(
      this.db
        .all(
          build
            .selectFrom('shared_links')
            .innerJoin('shared_items', 'shared_items.id', 'shared_links.item')
            .select(['record', 'item'])
            .where('user', '=', uid)
            .where('list', '=', list),
        )
        .map(({ record, item }) => [record, item]),
    )
    // Only works without a number are recognised by their record: it may stand for another work, too.
    const others = [...known].filter(([record, { work }]) => work.did || !linked.has(record))
    const ids = this.insert(
      list,
      others.map(([, { work }]) => work),
    )
    const links = others.map(([record, { etime }], i) => {
      const item = ids[i] ?? ''
      linked.set(record, item)
      return { item, user: uid, record, finished: Number(etime > 0), time: this.now() }
    })
    if (links.length > 0) this.db.run(build.replaceInto('shared_links').values(links))
    return records.map((record) => linked.get(record) ?? '')
  }

  /** Nothing else of the list changes: other members may be at it, too. */
  change(list: string, uid: string, { added, removed, order, moved }: SharedListPatch): void {
    const gone = build.deleteFrom('shared_items').where('list', '=', list)
    if (removed.length > 0) this.db.run(gone.where('id', 'in', removed))
    const present = this.idsOf(list)
    const ids = this.add(
      list,
      uid,
      added.map(({ userItemId }) => userItemId),
    )
    const names = new Map(added.map(({ clientKey }, i) => [clientKey, ids[i] ?? '']))
    const before = new Set(present)
    const merged = mergeOrder(
      present,
      [...new Set(ids)].filter((id) => !before.has(id)),
      order.map((id) => names.get(id) ?? id),
      // Whoever adds a work puts it where they see it, even if it is there already.
      moved && [...moved, ...ids],
    )
    const placed = sql<{ key: number; value: string }>`json_each(${JSON.stringify(merged)})`
    this.db.run(
      build
        .updateTable('shared_items')
        .from(placed.as('placed'))
        .set(({ ref }) => ({ place: ref('placed.key') }))
        .whereRef('shared_items.id', '=', 'placed.value')
        .where('list', '=', list),
    )
  }

  link(list: string, item: string, uid: string, record: string): void {
    const found = build.selectFrom('shared_items').select('id').where('list', '=', list)
    if (!this.db.first(found.where('id', '=', item))) {
      throw new Refusal(404, 'the list has no such work')
    }
    const own = build.selectFrom('user_items').select('etime').where('owner', '=', uid)
    const known = this.db.first(own.where('id', '=', record))
    const finished = known ? Number(known.etime > 0) : null
    const link = { item, user: uid, record, finished, time: this.now() }
    this.db.run(build.replaceInto('shared_links').values(link))
  }

  unlink(list: string, uid: string, item?: string): void {
    const items = build.selectFrom('shared_items').select('id').where('list', '=', list)
    this.db.run(
      build
        .deleteFrom('shared_links')
        .where('user', '=', uid)
        .where('item', 'in', item === undefined ? items : items.where('id', '=', item)),
    )
  }

  itemsOf(list: string) {
    return this.db.all(
      build
        .selectFrom('shared_items')
        .select(['id', 'did', 'origin', 'image', 'title', 'type', 'info'])
        .where('list', '=', list)
        .orderBy('place')
        .orderBy('id'),
    )
  }

  /** What members have written about a work, in notes on the records that they have linked. */
  notesOn(list: string, item: string, uid: string) {
    const links = build
      .selectFrom('shared_links')
      .innerJoin('shared_items', 'shared_items.id', 'shared_links.item')
      .select(['record', 'user'])
      .where('item', '=', item)
      .where('list', '=', list)
    return openNotes(uid).where(({ eb, refTuple }) =>
      eb(refTuple('feeds.user_item_id', 'feeds.owner'), 'in', links.$asTuple('record', 'user')),
    )
  }

  /** What the members' records say at this moment. Of their rounds nobody else sees more than a count. */
  progressOf(list: string, uid: string) {
    const links = build
      .selectFrom('shared_items')
      .innerJoin('shared_links', 'shared_links.item', 'shared_items.id')
      .leftJoin('user_items', (join) =>
        join
          .onRef('user_items.id', '=', 'shared_links.record')
          .onRef('user_items.owner', '=', 'shared_links.user'),
      )
      .where('list', '=', list)
    const sizes = this.db.all(links.select(sizeOf(ROUNDS).as('size'))).map(({ size }) => size)
    const most = sizeWithin(MOST_ROUND_BYTES, sizes)
    const inRound = (path: string): RawBuilder<unknown> =>
      sql`CASE WHEN ${areShort(ROUNDS, most)} AND json_valid(time_info)
        THEN time_info ->> ${path} END`
    const rows = this.db.all(
      links
        .select(['item', 'user', 'record', 'status', 'stime', 'etime'])
        .select([inRound('$[0].total').as('total'), inRound('$[0].stepInfo[#-1].step').as('step')])
        // The device knows the user's own record before it is here.
        .where((is) => is.or([is('user_items.id', 'is not', null), is('user', '=', uid)])),
    )
    return rows.map((row) => ({
      listItemId: row.item,
      userId: row.user,
      userItemId: row.record,
      status: row.status ?? 0,
      stime: isoText(row.stime ?? 0),
      etime: isoText(row.etime ?? 0),
      timeInfo: [{ total: Number(row.total) || 0, stepInfo: [{ step: Number(row.step) || 0 }] }],
    }))
  }

  /**
   * Tells the other members of works that somebody has just finished: of each once, and not of those
   * that were finished before they were linked.
   */
  tellFinished(uid: string, records: readonly string[]): void {
    if (records.length === 0) return
    const links = this.db.all(
      build
        .selectFrom('shared_links')
        .innerJoin('shared_items', 'shared_items.id', 'shared_links.item')
        .innerJoin('user_items', (join) =>
          join
            .onRef('user_items.id', '=', 'shared_links.record')
            .onRef('user_items.owner', '=', 'shared_links.user'),
        )
        .select(['item', 'list', 'finished', 'time', 'etime'])
        .where('user', '=', uid)
        .where(sql<SqlBool>`record IN (SELECT value FROM json_each(${JSON.stringify(records)}))`),
    )
    for (const { item, list, finished, time, etime } of links) {
      const isFinished = Number(etime > 0)
      if (isFinished === finished) continue
      const link = build.updateTable('shared_links').where('item', '=', item)
      this.db.run(link.set({ finished: isFinished }).where('user', '=', uid))
      // Whoever was still at it may have chosen the day alone.
      const since = finished === null ? time : time - DAY
      if (etime <= since || this.told.isFull(uid)) continue
      this.told.count(uid)
      const others = build
        .selectFrom('shared_members')
        .innerJoin('users', 'users.id', 'shared_members.user')
        .select('users.id')
        .where('list', '=', list)
      for (const { id } of this.db.all(others)) {
        tell(this.site, { uid: id, type: FINISHED, actor: uid, list, work: item })
      }
    }
  }
}
