import type { FastifyInstance } from 'fastify'
import { COMMON } from '@/constants/common'
import { readNames } from '@/db/columns'
import type { DiscoverSectionData, Recommendation, RecommendResult } from '@/types/discover'
import type { ItemType } from '@/types/item'
import { ok } from './api.js'
import { build } from './database.js'
import { Input } from './input.js'
import { type KeptWork, KeptWorks } from './kept-works.js'
import type { Site } from './site.js'
import { areShort } from './text-sizes.js'

const DAY = /^(\d{4})-(\d{2}-\d{2})/
const MONTH_MS = 30 * 24 * 60 * 60_000
const ROW_WORKS = 20

const row = (section: string, items: KeptWork[]): DiscoverSectionData => ({
  section,
  // The app keeps every member of a work that it does not know.
  groups: [
    { group: 'all', items: items.slice(0, ROW_WORKS).map(({ keepers: _count, ...work }) => work) },
  ],
})

/** Works that others keep: one that came out on this day of an earlier year, and the newest. */
function discoverSections(
  works: readonly KeptWork[],
  type: ItemType,
  today: string,
): DiscoverSectionData[] {
  const now = Date.parse(today)
  const ofToday = works.filter(({ pubdate = '' }) => {
    const [, year, day] = DAY.exec(pubdate) ?? []
    return day === today.slice(5) && year !== today.slice(0, 4)
  })
  const since = (months: number) =>
    works
      .filter(({ pubdate = '' }) => {
        const date = Date.parse(pubdate)
        return date <= now && date > now - months * MONTH_MS
      })
      .sort((a, b) => (b.pubdate ?? '').localeCompare(a.pubdate ?? ''))
  const sections: DiscoverSectionData[] = [{ ...row('history_today', ofToday), layout: 'card' }]
  if (type === COMMON.MOVIE) sections.push(row('now_playing', since(3)))
  if (type === COMMON.BOOK) sections.push(row('book_latest', since(12)))
  return sections.filter(({ groups }) => groups?.[0]?.items?.length)
}

const MOST_RECOMMENDED = 8

interface OwnWork {
  title: string
  author: string
}

/** Works by the makers of what the user keeps go first, then those that many keep. */
function recommend(
  works: readonly KeptWork[],
  own: readonly OwnWork[],
  named: ReadonlySet<string>,
): Recommendation[] {
  const byMaker = new Map<string, string>()
  for (const { title, author } of own) {
    for (const name of readNames(author)) byMaker.set(name, title)
  }
  const known = (work: KeptWork) => work.author.map((name) => byMaker.get(name)).find(Boolean)
  return works
    .filter(({ title }) => !named.has(title))
    .map((work) => ({ work, like: known(work) }))
    .sort((a, b) => Number(!!b.like) - Number(!!a.like))
    .slice(0, MOST_RECOMMENDED)
    .map(({ work, like }) => ({
      title: work.title,
      author: work.author.slice(0, 2).join(' / '),
      reason: like ? `和你记录过的《${like}》出自同一位作者` : `有 ${work.keepers} 人记录了它`,
    }))
}

/** What the Search screen offers before anything is searched for. */
export function discover(api: FastifyInstance, { db, now }: Site): void {
  const works = new KeptWorks(db)
  const typeIn = (fields: Input) => fields.count('type', 1, 5) as ItemType

  api.get('/discover', async ({ query, uid }) => {
    const fields = new Input(query)
    const type = typeIn(fields)
    // The day is that of the user, wherever the server stands.
    const day = fields.text('day', 10, '')
    const today = DAY.test(day) ? day : new Date(now()).toISOString().slice(0, 10)
    return ok(discoverSections(await works.ofOthers(uid, type), type, today))
  })

  api.post('/recommend', async ({ body, uid }) => {
    const fields = new Input(body)
    const type = typeIn(fields)
    const named = new Set(fields.texts('last_recommendations', 10_000, 1000, []))
    const own = db.all(
      build
        .selectFrom('user_items')
        .select(['title', 'author'])
        .where('owner', '=', uid)
        .where('type', '=', type)
        .where('status', '!=', COMMON.GIVEUP)
        .where(areShort(['title', 'author'])),
    )
    const recommendations = recommend(await works.ofOthers(uid, type), own, named)
    if (recommendations.length === 0) return { code: 404, msg: '暂时没有更多可以推荐的作品' }
    return ok<RecommendResult>({ recommendations, total: own.length })
  })
}
