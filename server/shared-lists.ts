/*
 * Keeps the lists, their members and their invitation codes in the database, and leaves the works
 * and the links to records to SharedWorks. Only check looks at roles; the other methods take the
 * right to act as settled, so it has to be asked first. Changes to works go through changeWorks,
 * which keeps the size of the list and the space of its owner in step. Several methods write
 * before a later step can refuse, so a caller has to undo everything when a Refusal is thrown.
 */
import { randomInt } from 'node:crypto'
import { type SqlBool, sql } from 'kysely'
import { isoText } from '@/db/columns'
import type { NotedWork } from '@/types/server'
import {
  MAX_SHARED_LIST_MEMBERS,
  MAX_SHARED_LISTS,
  SHARED_LIST_ROLE_EDITOR,
  SHARED_LIST_ROLE_OWNER,
  SHARED_LIST_ROLE_VIEWER,
  type SharedListForm,
  type SharedListInvite,
  type SharedListRole,
  TOO_MANY_LISTS,
} from '@/types/shared-list'
import { ownCovers } from './covers.js'
import { build, type Database, newId } from './database.js'
import { JOINED, tell } from './messages.js'
import { Refusal } from './refusal.js'
import type { Removal } from './removals.js'
import { SharedWorks } from './shared-works.js'
import type { Site } from './site.js'

/**
 * Adds the two tables to the Tables of the database module, so that queries made with build know
 * their columns.
 */
declare module './database.js' {
  interface Tables {
    /** Owners and members can be accounts that are closed: these have an id that nobody else has. */
    shared_lists: SharedListForm & {
      id: string
      owner: string
      /** The public ranking that it was copied from, or "". */
      source: string
      /** Whoever has it can join; "" when there is none. */
      code: string
      /**
       * Milliseconds, like those of now(). At this very moment the code is already over.
       */
      code_end: number
      /** What its works take up. */
      bytes: number
    }
    /**
     * One row for each user in a list, the owner included. The time of joining sorts the members
     * of a list and the lists of a user.
     */
    shared_members: { list: string; user: string; role: SharedListRole; time: number }
  }
}

/**
 * Each set contains the one before it, so whatever is open to EDITORS is open to the owner, and
 * MEMBERS lets in all three roles.
 */
export const OWNER: readonly SharedListRole[] = [SHARED_LIST_ROLE_OWNER]
export const EDITORS: readonly SharedListRole[] = [...OWNER, SHARED_LIST_ROLE_EDITOR]
export const MEMBERS: readonly SharedListRole[] = [...EDITORS, SHARED_LIST_ROLE_VIEWER]

/** A thousand works with whole descriptions have less. All of it comes whenever a member looks. */
const MOST_LIST_BYTES = 5_000_000

const CODE_LIFE = 3 * 24 * 60 * 60_000

/** Works that are looked through before others are let in. */
const AT_ONCE = 10_000

/** The app names uploads after the first characters of their owner's id. */
const UPLOADER = 10
/** So many are taken by then that none should be given out any more. */
const MOST_TRIES = 100

type Part = Pick<Site, 'db' | 'now' | 'space'>

/** Lists of works that up to 20 people fill and follow together. */
export class SharedLists {
  private readonly db: Database
  readonly works: SharedWorks

  constructor(private readonly site: Part) {
    this.db = site.db
    this.works = new SharedWorks(site)
    // Links refer to users and vanish with the account. Members deliberately have no such
    // reference, because forget gives them ids without an account. The index on codes leaves out
    // empty ones: many lists may be without a code, but no two can hold the same.
    this.db.migrate('shared lists', [
      `CREATE TABLE shared_lists (
        id TEXT PRIMARY KEY,
        owner TEXT NOT NULL,
        title TEXT NOT NULL,
        description TEXT NOT NULL,
        cover TEXT NOT NULL,
        visibility INTEGER NOT NULL,
        source TEXT NOT NULL,
        code TEXT NOT NULL,
        code_end INTEGER NOT NULL,
        bytes INTEGER NOT NULL
      );
      CREATE INDEX shared_lists_owner ON shared_lists (owner);
      CREATE UNIQUE INDEX shared_lists_code ON shared_lists (code) WHERE code != '';
      CREATE TABLE shared_members (
        list TEXT NOT NULL REFERENCES shared_lists (id) ON DELETE CASCADE,
        user TEXT NOT NULL,
        role INTEGER NOT NULL,
        time INTEGER NOT NULL,
        PRIMARY KEY (list, user)
      );
      CREATE INDEX shared_members_user ON shared_members (user);
      CREATE TABLE shared_items (
        id TEXT PRIMARY KEY,
        list TEXT NOT NULL REFERENCES shared_lists (id) ON DELETE CASCADE,
        place INTEGER NOT NULL,
        did TEXT NOT NULL,
        origin TEXT NOT NULL,
        image TEXT NOT NULL,
        title TEXT NOT NULL,
        type INTEGER NOT NULL,
        info TEXT NOT NULL
      );
      CREATE INDEX shared_items_list ON shared_items (list, place);
      CREATE TABLE shared_links (
        item TEXT NOT NULL REFERENCES shared_items (id) ON DELETE CASCADE,
        user TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
        record TEXT NOT NULL,
        finished INTEGER,
        time INTEGER NOT NULL,
        PRIMARY KEY (item, user)
      );
      CREATE INDEX shared_links_record ON shared_links (user, record);
      CREATE INDEX feeds_item ON feeds (user_item_id);`,
    ])
  }

  private find(id: string) {
    const list = build.selectFrom('shared_lists').selectAll().where('id', '=', id)
    return this.db.first(list)
  }

  /**
   * Tells whether the list exists and nothing about who may see it.
   */
  has(id = ''): boolean {
    return this.find(id) !== undefined
  }

  /**
   * The left join keeps members whose accounts are closed; their account, nickname and avatar are
   * null. Rows with the same time are sorted by user, so the order stays the same from one call to
   * the next.
   */
  private membersOf(id: string) {
    return this.db.all(
      build
        .selectFrom('shared_members')
        .leftJoin('users', 'users.id', 'shared_members.user')
        .select(['user', 'role', 'users.id as account', 'nickname', 'avatar'])
        .where('list', '=', id)
        .orderBy('shared_members.time')
        .orderBy('user'),
    )
  }

  /** Refuses whoever has none of the roles. Strangers do not even learn whether there is such a list. */
  check(id: string, uid: string, roles: readonly SharedListRole[]): void {
    const member = build.selectFrom('shared_members').select('role').where('list', '=', id)
    const role = this.db.first(member.where('user', '=', uid))?.role
    // The comparison with undefined is needed because the owner's role is 0, which a plain test
    // for truth would take for no role.
    if (role !== undefined && roles.includes(role)) return
    throw new Refusal(403, 'the user may not do this')
  }

  /** What its works take up counts for the owner. */
  changeWorks(id: string, change: (works: SharedWorks) => void): void {
    // Read before the change, so that list.bytes is still the old size when the two are compared
    // below.
    const list = this.find(id)
    change(this.works)
    const bytes = this.works.bytesOf(id)
    // A list that is already above the limit may shrink or stay, but not grow. From 5,200,000
    // bytes it can go to 5,100,000 and not to 5,300,000, whereas one of 4,900,000 can grow to
    // 5,000,000.
    if (list && bytes > Math.max(list.bytes, MOST_LIST_BYTES)) {
      throw new Refusal(413, 'the works of the list have too long descriptions')
    }
    // Claims the difference alone, which is negative when works are removed: from 500 bytes to 300
    // it is -200.
    if (list) this.site.space.claim(list.owner, bytes - list.bytes)
    this.db.run(build.updateTable('shared_lists').set({ bytes }).where('id', '=', id))
  }

  bytesOf(owner: string): number {
    const own = build.selectFrom('shared_lists').where('owner', '=', owner)
    // The sum over no rows is null, which stands for 0 here.
    return this.db.first(own.select(sql<number | null>`sum(bytes)`.as('bytes')))?.bytes ?? 0
  }

  /**
   * The user's own memberships choose the lists, the latest first. The inner query then counts all
   * members of each, those with closed accounts too.
   */
  listsOf(uid: string) {
    return this.db.all(
      build
        .selectFrom('shared_members as own')
        .innerJoin('shared_lists as list', 'list.id', 'own.list')
        .select([
          'id',
          'title',
          'description',
          'cover',
          'owner',
          'visibility',
          'source as sourceRank',
        ])
        .select(({ selectFrom }) =>
          selectFrom('shared_members')
            .select(({ fn }) => fn.countAll<number>().as('number'))
            .whereRef('shared_members.list', '=', 'list.id')
            .as('memberCount'),
        )
        .where('own.user', '=', uid)
        .orderBy('own.time', 'desc')
        .orderBy('id'),
    )
  }

  /**
   * Does not check membership. The uid decides whether the invitation is included and for whom the
   * progress is put together.
   */
  detail(id: string, uid: string) {
    const list = this.find(id)
    if (!list) throw new Refusal(404, 'there is no such list')
    const { title, description, cover, owner, visibility, code, code_end: end } = list
    // For others the two fields are missing altogether, not just empty.
    const invite = owner === uid ? { inviteCode: code, inviteExpireAt: isoText(end) } : {}
    return {
      list: { id, title, description, cover, owner, visibility, ...invite },
      items: this.works.itemsOf(id),
      members: this.membersOf(id).map(({ user, role, account, nickname, avatar }) => ({
        userId: user,
        nickname: nickname ?? '',
        avatar: avatar ?? '',
        role,
        deactivated: account === null,
      })),
      progress: this.works.progressOf(id, uid),
    }
  }

  private enter(list: string, user: string, role: SharedListRole): void {
    const own = build.selectFrom('shared_members').select('list').where('user', '=', user)
    // Owned and joined lists count alike, since owners are members too. With a limit of 100, a
    // user in 99 lists gets one more and then no other.
    if (this.db.all(own).length >= MAX_SHARED_LISTS)
      throw new Refusal(TOO_MANY_LISTS, 'too many lists')
    const time = this.site.now()
    // The user must not be in the list yet, because list and user together are the primary key.
    this.db.run(build.insertInto('shared_members').values({ list, user, role, time }))
  }

  /** It can be that of a member's work. */
  private coverOf(owner: string, { cover }: SharedListForm): string {
    return ownCovers(this.site, owner)(cover)
  }

  create(owner: string, form: SharedListForm, source = ''): string {
    const id = newId()
    const cover = this.coverOf(owner, form)
    // The cover comes after the form to replace the one in it. The size starts at 0 and is counted
    // when changeWorks puts works in.
    const list = { id, owner, ...form, cover, source, code: '', code_end: 0, bytes: 0 }
    this.db.run(build.insertInto('shared_lists').values(list))
    // The list has to exist before its first member, who refers to it, and before renewCode, which
    // only updates a row.
    this.enter(id, owner, SHARED_LIST_ROLE_OWNER)
    if (form.visibility === 0) this.renewCode(id)
    return id
  }

  /** Makes a public ranking a list of the user's own, once. */
  copy(owner: string, form: SharedListForm, source: string, works: readonly NotedWork[]): string {
    // A list that was copied before is given back as it is, without looking at the works of this
    // call. The source is compared as text, so id:5 and title:5 are two rankings.
    const own = build.selectFrom('shared_lists').select('id').where('owner', '=', owner)
    const copied = this.db.first(own.where('source', '=', source))
    if (copied) return copied.id
    const id = this.create(owner, form, source)
    this.changeWorks(id, (list) => list.insert(id, works))
    return id
  }

  /** Answers the new code, if there is one. */
  update(
    id: string,
    change: (form: SharedListForm) => SharedListForm,
  ): SharedListInvite | undefined {
    const before = this.find(id)
    if (!before) return undefined
    // The function gets the whole stored row and answers the whole form, so fields that nobody
    // wants to change must be carried over from it.
    const form = change(before)
    const cover = this.coverOf(before.owner, form)
    const list = build.updateTable('shared_lists').set({ ...form, cover })
    this.db.run(list.where('id', '=', id))
    // Whoever had the old one was not meant to come in any more.
    const isOpened = before.visibility === 1 && form.visibility === 0
    return isOpened ? this.renewCode(id) : undefined
  }

  delete(id: string): void {
    // Members, works and links follow through ON DELETE CASCADE.
    this.db.run(build.deleteFrom('shared_lists').where('id', '=', id))
  }

  renewCode(id: string): SharedListInvite {
    const now = this.site.now()
    const lists = build.updateTable('shared_lists')
    for (let tries = 0; tries < MOST_TRIES; tries++) {
      // Draws from 0 to 999999 and fills up with zeros, so 42 becomes 000042.
      const code = String(randomInt(1_000_000)).padStart(6, '0')
      const holder = build.selectFrom('shared_lists').select('code_end').where('code', '=', code)
      // Passes over a code in force even when this very list holds it, so a renewed code differs
      // from the one it replaces as long as that was valid.
      if ((this.db.first(holder)?.code_end ?? 0) > now) continue
      // An expired code may still stand in another list. It has to be taken away there first, or
      // the unique index would refuse the next update.
      this.db.run(lists.set({ code: '' }).where('code', '=', code))
      const end = now + CODE_LIFE
      this.db.run(lists.set({ code, code_end: end }).where('id', '=', id))
      return { inviteCode: code, inviteExpireAt: isoText(end) }
    }
    // With nine codes in ten in force, a hundred misses in a row would come about once in 38,000
    // calls.
    throw new Refusal(503, 'no code is free')
  }

  /** Undefined when no list has the code. */
  join(code: string, uid: string): string | undefined {
    const found = build.selectFrom('shared_lists').selectAll().where('code', '=', code)
    // Lists without a code hold an empty one, so an empty code must not be looked up, or it would
    // find any of them.
    const list = code ? this.db.first(found) : undefined
    if (!list) return undefined
    const members = this.membersOf(list.id)
    // Stands before the refusals, so that members who use the code again get in even when the list
    // is private, expired or full.
    if (members.some(({ user }) => user === uid)) return list.id
    if (list.visibility === 1) throw new Refusal(423, 'the list is private')
    if (list.code_end <= this.site.now()) throw new Refusal(410, 'the code has expired')
    // Members with closed accounts still take up a place here.
    if (members.length >= MAX_SHARED_LIST_MEMBERS) throw new Refusal(409, 'the list is full')
    this.enter(list.id, uid, SHARED_LIST_ROLE_VIEWER)
    tell(this.site, { uid: list.owner, type: JOINED, actor: uid, list: list.id })
    return list.id
  }

  /** Ends a membership, but never that of the owner. */
  leave(id: string, uid: string): void {
    // The owner's row has to stay, as the list names its owner. In a list that does not exist, the
    // delete below finds no row and the answer is 404.
    if (this.find(id)?.owner === uid) throw new Refusal(403, 'the owner cannot leave')
    const member = build.deleteFrom('shared_members').where('list', '=', id).where('user', '=', uid)
    if (this.db.run(member) === 0) throw new Refusal(404, 'there is no such member')
    // The links are kept by user and not by membership, so they do not go by themselves.
    this.works.unlink(id, uid)
    this.deleteDeserted(id)
  }

  setRole(id: string, uid: string, role: SharedListRole): void {
    const member = build.updateTable('shared_members').set({ role }).where('list', '=', id)
    // Leaves the owner out, so that an attempt to change the owner's role ends in 404 just as for
    // somebody who is no member.
    const other = member.where('user', '=', uid).where('role', '!=', SHARED_LIST_ROLE_OWNER)
    if (this.db.run(other) === 0) throw new Refusal(404, 'there is no such member')
  }

  /** Nobody can reach a list any more whose members have all closed their accounts. */
  private deleteDeserted(id: string): void {
    // Also true for a list without any members, which is deleted as well.
    if (this.membersOf(id).every(({ account }) => account === null)) this.delete(id)
  }

  /**
   * The user leaves no trace in lists that others still have. Works typed in by hand and uploaded
   * covers are named after whoever made them, and others may have put them into lists of their own.
   */
  *forget(uid: string): ReturnType<Removal> {
    const own = build.selectFrom('shared_members').select('list').where('user', '=', uid)
    // All rows are read before the first change, so the loop does not depend on the memberships
    // that it rewrites or on what happens between two steps.
    for (const { list } of this.db.all(own)) {
      // Each list gets a different id, so the same person cannot be recognised across lists.
      // Within one list, member and owner share it.
      const user = newId()
      const member = build.updateTable('shared_members').where('list', '=', list)
      this.db.run(member.set({ user }).where('user', '=', uid))
      const owned = build.updateTable('shared_lists').where('id', '=', list)
      // Without its code the list takes in nobody new, as there is no owner left who could see or
      // renew one.
      this.db.run(owned.set({ owner: user, code: '' }).where('owner', '=', uid))
      this.works.unlink(list, uid)
      // Has to come after the member's id is replaced: only then does the join find no account for
      // it.
      this.deleteDeserted(list)
      yield undefined
    }
    const name = uid.slice(0, UPLOADER)
    // The place of the name in the column, which is 0 and so false when it does not occur.
    const named = (column: string) => sql<SqlBool>`instr(${sql.ref(column)}, ${name})`
    this.db.run(build.updateTable('shared_lists').set({ cover: '' }).where(named('cover')))
    // The new name is drawn once for all rows, so works that had the same number still have the
    // same one afterwards.
    const did = sql<string>`replace(did, ${name}, ${newId().slice(0, UPLOADER)})`
    const row = sql<number>`rowid`
    const items = build.selectFrom('shared_items')
    // Measured once, before the first pause; the loop ends there, however many works are added
    // meanwhile.
    const last = this.db.first(items.select(({ fn }) => fn.max(row).as('row')))?.row ?? 0
    // Goes through the rows in stretches that exclude their start and include their end. With a
    // last row of 25,000 these are 1 to 10,000, 10,001 to 20,000 and 20,001 to 30,000.
    for (let start = 0; start <= last; start += AT_ONCE) {
      yield undefined
      const some = build
        .updateTable('shared_items')
        .where(row, '>', start)
        .where(row, '<=', start + AT_ONCE)
      this.db.run(some.set({ image: '' }).where(named('image')))
      this.db.run(some.set({ did }).where(named('did')))
    }
  }
}
