import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { SyncRow } from '@/types/sync'
import { build, newId } from '../../server/database.js'
import { COMMENT, FOLLOW, LIKE, REPLY, tell } from '../../server/messages.js'
import { Platform } from '../../server/platform.js'
import { Records } from '../../server/records.js'
import type { Feature, Site } from '../../server/site.js'
import { ISOLATED } from '../../server/static.js'
import { escapeText } from '../site.js'
import { catalogued } from './catalogued.js'
import { Dice } from './dice.js'
import { furnish, listsOf, topicsOf, type Works } from './lists.js'
import type { Note } from './note.js'
import { notes } from './notes.js'
import { ownWorks } from './own-works.js'
import { HOST, type Person, persons } from './persons.js'
import { photo, readPhoto } from './pictures.js'
import { publicRank, publishers } from './platform.js'
import { recordsOf } from './records.js'
import { shareLists } from './shared-lists.js'
import { DAY, daysAgo, HOUR } from './times.js'

const WELCOME = '/welcome'

const NOTICES = [
  { days: 0.05, text: `三十天读书会开始了，来一起读完一本书吧。&&#${WELCOME}` },
  { days: 12, text: '本月的公榜已经更新，看看你读过几本。' },
]

/** A note on its way into the record. */
interface Written extends Note {
  id: string
  owner: string
  time: number
}

function noteRow(
  { id, time, text, topic, isPrivate }: Written,
  item: string,
  topics: readonly SyncRow[],
): SyncRow {
  const lines = text.split('\n').filter(Boolean)
  const html = lines.map((line) => {
    const picture = readPhoto(line)
    return picture ? `<img src="${photo(...picture)}">` : `<p>${escapeText(line)}</p>`
  })
  const labels = topics
    .filter(({ content }) => content === topic)
    .map(({ id, label, content }) => ({ id, label, content }))
  return {
    id,
    user_item_id: item,
    content: lines.filter((line) => !readPhoto(line)).join('\n'),
    content_json: JSON.stringify(html.join('')),
    feed_type: isPrivate ? 1 : 0,
    label_info: JSON.stringify(labels),
    feed_time: time,
    created_at: time,
    updated_at: time,
  }
}

class Town {
  private readonly dice = new Dice('town')
  private readonly records: Records
  private readonly uids = new Map<string, string>()
  /** What each of them keeps. */
  private readonly works = new Map<string, Works>()

  constructor(
    private readonly site: Site,
    private readonly now: number,
  ) {
    this.records = new Records(site.db, site.now)
  }

  private uidOf(name: string): string {
    const uid = this.uids.get(name)
    if (!uid) throw new Error(`nobody is called ${name}`)
    return uid
  }

  /** Some moment between the given one and now, soon rather than late. */
  private soonAfter(time: number): number {
    const rest = this.now - time
    return Math.floor(time + Math.min(rest * 0.95, rest * this.dice.roll() ** 2 + HOUR / 6))
  }

  settle(): void {
    for (const { name, avatar } of persons) {
      const email = name === HOST.name ? HOST.email : null
      this.uids.set(name, this.site.accounts.create({ nickname: name, avatar, email }).id)
    }
    const written = notes.map((note): Written => {
      const time = daysAgo(note.days, this.now, this.dice)
      return { ...note, id: newId(), owner: this.uidOf(note.by), time }
    })
    for (const person of persons) this.keepRecord(person, written)
    this.meet()
    for (const note of written) this.talkAbout(note)
    this.publish(written)
    this.greet()
    shareLists(this.site, this.now, this.dice, {
      uidOf: (name) => this.uidOf(name),
      worksOf: (name) => this.works.get(name) ?? new Map(),
    })
    const old = build.updateTable('messages').set({ read: 1 })
    this.site.db.run(old.where('time', '<', this.now - 2 * DAY))
  }

  private keepRecord(person: Person, written: readonly Written[]): void {
    const own = written.filter(({ by }) => by === person.name)
    const works = recordsOf(person, new Map(own.map((note) => [note.on, note])), this.now, newId)
    this.works.set(person.name, works)
    const owner = this.uidOf(person.name)
    const isHost = person.name === HOST.name
    const lists = listsOf(person, works, isHost ? 6 : 3, this.now, newId)
    const { user_labels, tickets } = isHost
      ? furnish(works, this.now, newId)
      : { user_labels: [], tickets: [] }
    const typed = isHost ? ownWorks(owner, this.now, newId) : { user_items: [], feeds: [] }
    const topics = topicsOf(
      own.flatMap(({ topic }) => topic ?? []),
      this.now,
      newId,
    )
    const created = {
      user_items: [...works.values(), ...typed.user_items],
      user_labels: [...lists, ...user_labels, ...topics],
      tickets,
      feeds: [
        ...own.map((note) => noteRow(note, works.get(note.on)?.id ?? '', topics)),
        ...typed.feeds,
      ],
    }
    const push = { owner, id: newId(), since: 0, created, updated: {}, deleted: {} }
    const { code } = this.records.push(push, () => {})
    if (code !== 200) throw new Error(`the record of ${person.name} was refused: ${code}`)
  }

  private tellAt(time: number, message: Parameters<typeof tell>[1]): void {
    // Only one of them will ever read their messages.
    if (message.uid === this.uidOf(HOST.name)) tell({ db: this.site.db, now: () => time }, message)
  }

  private meet(): void {
    const { db } = this.site
    const names = persons.map(({ name }) => name)
    for (const person of persons) {
      const others = names.filter((name) => name !== person.name)
      const followed =
        person.name === HOST.name
          ? others.slice(0, 27)
          : this.dice.some(others, 4 + this.dice.below(18))
      // Whoever is followed by many has many messages.
      if (!followed.includes(HOST.name) && person.name !== HOST.name && this.dice.roll() < 0.4) {
        followed.push(HOST.name)
      }
      const follows = followed.map((other) => ({
        follower: this.uidOf(person.name),
        followed: this.uidOf(other),
        time: daysAgo(0.1 + this.dice.roll() ** 4 * 400, this.now, this.dice),
      }))
      db.run(build.insertInto('follows').values(follows))
      for (const { follower, followed: uid, time } of follows) {
        this.tellAt(time, { uid, type: FOLLOW, actor: follower })
      }
    }
  }

  private talkAbout(note: Written): void {
    const { db } = this.site
    const readers = persons.map(({ name }) => name).filter((name) => name !== note.by)
    const likes = this.dice.some(readers, note.likes ?? 0).map((name) => ({
      feed: note.id,
      user: this.uidOf(name),
      time: this.soonAfter(note.time),
    }))
    if (likes.length > 0) db.run(build.insertInto('likes').values(likes))
    for (const { feed, user, time } of likes) {
      this.tellAt(time, { uid: note.owner, type: LIKE, actor: user, feed })
    }
    const count = this.comment(note)
    this.records.amend('feeds', note.owner, {
      id: note.id,
      likes_count: likes.length,
      comments_count: count,
    })
  }

  /** Answers how many there are. */
  private comment({ id: feed, owner, time: begin, threads = [] }: Written): number {
    const { db } = this.site
    let count = 0
    let time = begin
    /** One after the other, and all of them before now. */
    const write = (by: string, content: string, thread?: number, answers?: number): number => {
      time += Math.floor((this.now - time) * 0.12 * this.dice.roll()) + 1
      const comment = { feed, owner: this.uidOf(by), content, time }
      const place = { thread: thread ?? null, answers: answers ?? null }
      const row = build.insertInto('comments').values({ ...comment, ...place })
      count++
      return db.first(row.returning('id'))?.id ?? 0
    }
    for (const { by, text, replies = [] } of threads) {
      const first = write(by, text)
      this.tellAt(time, { uid: owner, type: COMMENT, actor: this.uidOf(by), feed, comment: first })
      const latest = new Map([[by, first]])
      for (const reply of replies) {
        const answered = reply.to ?? by
        const id = write(reply.by, reply.text, first, latest.get(answered) ?? first)
        latest.set(reply.by, id)
        const about = { actor: this.uidOf(reply.by), feed, comment: id }
        this.tellAt(time, { uid: this.uidOf(answered), type: REPLY, ...about })
        if (owner !== this.uidOf(answered))
          this.tellAt(time, { uid: owner, type: COMMENT, ...about })
      }
    }
    return count
  }

  /** What comes to the host from no user's doing. */
  private greet(): void {
    const uid = this.uidOf(HOST.name)
    const ago = (days: number) => daysAgo(days, this.now, this.dice)
    for (const { days, text } of NOTICES) this.tellAt(ago(days), { uid, type: 0, content: text })
    const platform = new Platform(this.site.db)
    for (const { id } of publishers.slice(0, 8)) platform.follow(uid, id, ago(30))
  }

  private publish(written: readonly Written[]): void {
    const platform = new Platform(this.site.db)
    for (const [place, { posts, ...account }] of publishers.entries()) {
      platform.addAccount({ ...account, place })
      for (const post of posts) {
        const time = daysAgo(post.days, this.now, this.dice)
        switch (post.kind) {
          case 'note': {
            const note = written.find(({ by, on }) => by === post.by && on === post.on)
            if (!note) throw new Error(`${post.by} has written nothing about ${post.on}`)
            platform.publish(account.id, time, { content_type: 1, feed: note.id })
            break
          }
          case 'list': {
            const payload = { text: post.text, items: post.works.map(catalogued) }
            platform.publish(account.id, time, { content_type: 2, payload })
            break
          }
          case 'ranking':
            platform.publish(account.id, time, { content_type: 3, payload: publicRank(post) })
            break
          case 'work': {
            const payload = { ...catalogued(post.work), desc: post.desc }
            platform.publish(account.id, time, { content_type: 4, payload })
          }
        }
      }
    }
  }
}

let isTown = false

/** Of the server that was made last. */
export const guide = (): string =>
  isTown
    ? `Made-up people live here. Sign in as one of them by e-mail: ${HOST.email}. The code comes up here`
    : 'This server has users of its own, so no made-up people have moved in. A new one gets them: start it with DATA_DIR=.data-people'

/** Fills a server that has no users yet, in one go. */
export const moveIn: Feature = (server, site) => {
  server.get(WELCOME, async (_request, reply) => {
    reply.type('text/html; charset=utf-8').headers(ISOLATED)
    return readFile(join(import.meta.dirname, 'welcome.html'))
  })
  const { db, now, accounts } = site
  const isEmpty = !db.first(build.selectFrom('users').select('id').limit(1))
  if (isEmpty) db.write(() => new Town(site, now()).settle())
  isTown = accounts.find('email', HOST.email) !== undefined
}
