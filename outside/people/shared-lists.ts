/*
 * Fills the server's database with the lists that made-up people keep together, going through the
 * server's own `SharedLists` so that the records come out as real use would leave them. Each entry
 * of `lists` is created by its owner, filled with works the owner has, joined by its members one
 * after another, and linked to their own records. All of this runs on a movable clock: `time` is
 * set before a step, so the order of the steps is also the order of the dates. What no member
 * could bring about, such as a fixed code or an account that is gone, is written to the tables
 * directly at the end.
 */
import { randomBytes } from 'node:crypto'
import { SHARED_LIST_ROLE_EDITOR, SHARED_LIST_ROLE_VIEWER } from '@/types/shared-list'
import { build } from '../../server/database.js'
import { FINISHED, tell } from '../../server/messages.js'
import { SharedLists } from '../../server/shared-lists.js'
import type { Site } from '../../server/site.js'
import type { Kind } from '../works/work.js'
import type { Dice } from './dice.js'
import { isOneOf, type Works } from './lists.js'
import { notes } from './notes.js'
import { HOST, persons } from './persons.js'
import { photo, type Scene } from './pictures.js'
import { DAY, daysAgo } from './times.js'

interface SharedList {
  title: string
  description: string
  cover?: [Scene, number]
  /**
   * Not repeated among the members: `together` puts the owner before them, and a second mention
   * would count twice in the weights.
   */
  owner: string
  /** In the order in which they joined. */
  members: string[]
  /**
   * Names from `members`; anyone else is passed over, as roles are given while the members join.
   */
  editors?: string[]
  kinds: Kind[]
  /** At most; the owner must keep them. */
  works: number
  /** How many days ago it was made, and how many the last one joined. */
  days: number
  /**
   * Less than `days`, since the joins are spread between the two; 0.03 is about 43 minutes.
   */
  joined: number
  isPrivate?: true
  /** With a code that whoever tries the app can know. */
  code?: string
  hasExpired?: true
}

const others = persons.map(({ name }) => name).filter((name) => name !== HOST.name)

const lists: SharedList[] = [
  {
    title: '今年一起读完',
    description: '不催进度，读完的人请喝一杯热的。',
    cover: ['desk', 28],
    owner: HOST.name,
    members: ['山月', 'kiki在读书', '地铁阅读者', '旧书摊', '木木夕', 'Sophie L.', 'Momo'],
    editors: ['山月'],
    kinds: ['book'],
    works: 16,
    days: 210,
    joined: 0.03,
  },
  {
    title: '和爸妈看的电影',
    description: '',
    owner: HOST.name,
    members: ['老周看片'],
    kinds: ['film'],
    works: 3,
    days: 60,
    joined: 58,
    isPrivate: true,
  },
  {
    title: '剧荒互助小组：看完一部，再往里放一部，谁先看完谁来写几句',
    description: '放进来之前先看过两集。',
    cover: ['street', 262],
    owner: '不吃香菜的猫',
    members: ['雾岛', HOST.name, '阿川', 'Luna', '豆沙包', '番茄炒蛋'],
    editors: [HOST.name, '雾岛'],
    kinds: ['series', 'film'],
    works: 30,
    days: 320,
    joined: 12,
  },
  {
    title: '坐在现场',
    description: '买到票的人负责拍谢幕。',
    cover: ['stage', 350],
    owner: '青柠',
    members: ['后排左三', '二两茶', HOST.name],
    kinds: ['stage', 'concert'],
    works: 12,
    days: 140,
    joined: 33,
  },
  {
    title: '每月一本中文小说',
    description: '月底在评论里见。',
    cover: ['lake', 150],
    owner: '旧书摊',
    members: ['山月', '无花果', '梧桐', '慢车', '云上的邮差'],
    kinds: ['book'],
    works: 14,
    days: 90,
    joined: 3,
    code: '260801',
  },
  {
    title: '片库整理中',
    description: '',
    owner: '老周看片',
    members: ['胶片机'],
    kinds: ['film'],
    works: 20,
    days: 40,
    joined: 30,
    isPrivate: true,
    code: '260802',
  },
  {
    title: '周五电影夜',
    description: '二十个人，一张投影布。',
    cover: ['street', 20],
    owner: '周末影院',
    members: others.filter((name) => name !== '周末影院').slice(0, 19),
    kinds: ['film'],
    works: 18,
    days: 260,
    joined: 20,
    code: '260803',
  },
  {
    title: '睡前听完一集',
    description: '',
    owner: '白噪音',
    members: ['晚安便利店', '早睡冠军'],
    kinds: ['podcast', 'drama', 'album'],
    works: 10,
    days: 20,
    joined: 15,
    code: '260804',
    hasExpired: true,
  },
]

/** Whom the made-up people are to the server, and what they keep. */
interface People {
  uidOf: (name: string) => string
  worksOf: (name: string) => Works
}

/** Lists that the made-up people fill and follow together. */
export function shareLists(site: Site, now: number, dice: Dice, { uidOf, worksOf }: People): void {
  // The clock that `SharedLists` reads through the closure below. Moving it dates whatever is
  // called next.
  let time = now
  const shared = new SharedLists({ ...site, now: () => time })

  for (const list of lists) {
    const { owner, members, kinds, title, description, cover } = list
    const together = [owner, ...members]
    /** What many keep, and what they have written about. */
    const weight = (work: number) =>
      together.filter((name) => worksOf(name).has(work)).length +
      5 * notes.filter(({ by, on }) => on === work && together.includes(by)).length
    // Works that the whole group has to do with come first. One kept by three people with a single
    // note weighs 3 + 5 = 8 and goes before one that seven keep in silence. Equal weights stay in
    // the order of the owner's records.
    const chosen = [...worksOf(owner).keys()]
      .filter((work) => isOneOf(work, kinds))
      .sort((a, b) => weight(b) - weight(a))
      .slice(0, list.works)

    // The dice and the quiet hours can push this back by more than a day, so the result is kept in
    // `began` and not worked out again.
    time = daysAgo(list.days, now, dice)
    const began = time
    const form = { title, description, cover: cover ? photo(...cover) : '', visibility: 0 } as const
    const id = shared.create(uidOf(owner), form)
    shared.changeWorks(id, (works) => {
      const added = dice.some(chosen, chosen.length).map((work) => ({
        clientKey: String(work),
        userItemId: worksOf(owner).get(work)?.id ?? '',
      }))
      works.change(id, uidOf(owner), { added, removed: [], order: [] })
    })
    // The items got their ids from the server, so they are read back. The key is the owner's
    // record of a work: members below find the item through that record, not through their own.
    const { progress } = shared.detail(id, uidOf(owner))
    const items = new Map(progress.map(({ userItemId, listItemId }) => [userItemId, listItemId]))

    // The last member joins exactly here, the others at even steps after `began`. With seven
    // members, 210 days and 0.03, a step is about 30 days, and the first joins some 180 days ago.
    const last = now - list.joined * DAY
    /** The owner stands at -1, before all others. */
    const joinedAt = (place: number) =>
      Math.floor(began + ((last - began) * (place + 1)) / members.length)
    // Also -1 when the host isn't in the list at all; that case is ruled out by
    // `together.includes` before the value is used.
    const host = owner === HOST.name ? -1 : members.indexOf(HOST.name)
    for (const [place, name] of members.entries()) {
      time = joinedAt(place)
      const uid = uidOf(name)
      // A code is asked for at every join, since days or weeks pass on the clock between two
      // members and codes have an end.
      shared.join(shared.renewCode(id).inviteCode, uid)
      if (list.editors?.includes(name)) shared.setRole(id, uid, SHARED_LIST_ROLE_EDITOR)
      for (const work of chosen) {
        const record = worksOf(name).get(work)
        const item = items.get(worksOf(owner).get(work)?.id ?? '')
        // Nobody links everything.
        if (!record || !item || dice.roll() < 0.08) continue
        shared.works.link(id, item, uid, record.id)
        const etime = Number(record.etime)
        // The host hears only of what was finished after both the host and this member had joined.
        // If one came 120 days ago and the other 100, a work finished 110 days ago stays
        // unmentioned, one finished 90 days ago is told.
        if (!together.includes(HOST.name) || etime <= Math.max(time, joinedAt(host))) continue
        const about = { type: FINISHED, actor: uid, list: id, work: item }
        // Told with a clock of its own, so that the message bears the day of finishing and not
        // that of joining.
        tell({ ...site, now: () => etime }, { uid: uidOf(HOST.name), ...about })
      }
    }

    const { code, hasExpired, isPrivate } = list
    const end = now + (hasExpired ? -1 : 1000) * DAY
    // Comes after the joins, because each of them asks for a new code and the fixed one has to be
    // the last.
    const settled = build.updateTable('shared_lists').where('id', '=', id)
    if (isPrivate) site.db.run(settled.set({ visibility: 1 }))
    if (code) site.db.run(settled.set({ code, code_end: end }))
    // One who has closed the account since.
    if (owner === HOST.name && !isPrivate) {
      // The id is drawn apart from the dice and belongs to none of the people, so this member has
      // no account behind it. Of the lists above, only the host's public one gets such a member.
      const gone = { user: randomBytes(12).toString('hex'), time: began + DAY }
      const role = SHARED_LIST_ROLE_VIEWER
      site.db.run(build.insertInto('shared_members').values({ list: id, role, ...gone }))
    }
  }
}
