import { DOUBAN_BASE } from '@/constants/sites'
import { shelf } from '../shelf.js'
import { escapeText, xml } from '../site.js'
import type { Work } from '../works/work.js'
import {
  type Category,
  doubanCover,
  doubanId,
  shelfOf,
  subjectAddress,
  year,
} from './douban-shelves.js'

/** The one person who keeps a public record there: every third work of the shelf. */
export const READER = { id: '100000001', uid: 'nomra', name: '书架旁的人', type: 'user' }

type Status = 'mark' | 'doing' | 'done'

interface Mark {
  work: Work
  category: Category
  status: Status
  time: number
}

const DAY = 24 * 60 * 60_000
const NEWEST = Date.parse('2025-12-01T04:00:00Z')
const STATUSES: Status[] = ['done', 'mark', 'done', 'doing', 'done']
const VERBS: Record<Category, string> = {
  book: '读',
  movie: '看',
  music: '听',
  drama: '看',
  game: '玩',
}

/** The newest first, one a day. */
const marks: Mark[] = shelf
  .flatMap((work) => {
    const category = work.id % 3 === 0 && shelfOf(work)?.category
    return category ? [{ work, category }] : []
  })
  .sort((a, b) => ((a.work.id * 7) % 101) - ((b.work.id * 7) % 101))
  .map(({ work, category }, i) => ({
    work,
    category,
    status: STATUSES[work.id % STATUSES.length] ?? 'done',
    time: NEWEST - i * DAY,
  }))

const people = (names: string[] = []) => names.map((name) => ({ name }))

function subject(work: Work, category: Category) {
  const { by, cast, writers, publisher, date, pages } = work
  const shared = {
    id: doubanId(work),
    title: work.title,
    type: category,
    url: subjectAddress(work),
    cover_url: doubanCover(work),
    pic: { large: doubanCover(work), normal: doubanCover(work) },
  }
  switch (category) {
    case 'book':
      return {
        ...shared,
        author: by,
        press: publisher ? [publisher] : [],
        pubdate: [date],
        pages: pages ? [String(pages)] : [],
      }
    case 'movie': {
      const pubdate = [`${date}(中国大陆)`]
      return { ...shared, actors: people(cast), directors: people(by), year: year(work), pubdate }
    }
    case 'music':
      return { ...shared, singer: people(by), pubdate: [date] }
    case 'drama':
      return { ...shared, directors: by, writers: writers ?? [] }
    case 'game':
      return { ...shared, release_date: date }
  }
}

/** Douban's times are those of China and do not say so. */
const chinaTime = (time: number): string =>
  new Date(time + 8 * 60 * 60_000).toISOString().slice(0, 19).replace('T', ' ')

export function marksPage(query: URLSearchParams) {
  const start = Number(query.get('start') || 0)
  const count = Number(query.get('count') || 50)
  const all = marks.filter(
    ({ category, status }) => category === query.get('type') && status === query.get('status'),
  )
  const interests = all.slice(start, start + count).map(({ work, category, status, time }) => ({
    id: work.id,
    status,
    create_time: chinaTime(time),
    comment: status === 'done' && work.id % 2 ? '过几年再来一遍。' : '',
    rating: status === 'done' ? { value: 3 + ((work.id / 3) % 3), max: 5, star_count: 4 } : null,
    subject: subject(work, category),
  }))
  return { start, count, total: all.length, interests }
}

const titleOf = ({ work, category, status }: Mark): string => {
  const verb = VERBS[category]
  return { mark: `想${verb}`, doing: `最近在${verb}`, done: `${verb}过` }[status] + work.title
}

/** The ten newest marks. */
export function marksFeed() {
  const items = marks.slice(0, 10).map(
    (mark) => `<item>
<title>${escapeText(titleOf(mark))}</title>
<link>${subjectAddress(mark.work)}</link>
<pubDate>${new Date(mark.time).toUTCString()}</pubDate>
<guid isPermaLink="false">${DOUBAN_BASE}/people/${READER.uid}/interests/${mark.work.id}</guid>
</item>`,
  )
  return xml(`<rss version="2.0"><channel>
<title>${READER.name} 的收藏</title>
${items.join('\n')}
</channel></rss>`)
}
