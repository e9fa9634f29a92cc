import { DOUBAN_BASE } from '@/constants/sites'
import { type Mark, marksUntil } from '../member/history.js'
import { escapeText, xml } from '../site.js'
import {
  type Category,
  doubanCover,
  doubanId,
  shelfOf,
  subjectAddress,
  year,
} from './douban-shelves.js'

/** The one person who keeps a public record there. */
export const READER = { id: '100000001', uid: 'nomra', name: '书架旁的人', type: 'user' }

const VERBS: Record<Category, string> = {
  book: '读',
  movie: '看',
  music: '听',
  drama: '看',
  game: '玩',
}

interface DoubanMark extends Mark {
  category: Category
}

/**
 * Douban keeps one mark for each work. A book that is read again is marked at another edition, a film
 * that is seen again is not marked.
 */
const marksOf = (day: number): DoubanMark[] =>
  marksUntil(day).flatMap((mark) => {
    const category = shelfOf(mark.work)?.category
    return category && (!mark.again || category === 'book') ? [{ ...mark, category }] : []
  })

/** Only the newest of each work, which takes the place of the others. */
function present(marks: DoubanMark[]): DoubanMark[] {
  const seen = new Set<string>()
  return marks.filter(({ work, again }) => {
    const id = doubanId(work, again)
    return !seen.has(id) && seen.add(id)
  })
}

const people = (names: string[] = []) => names.map((name) => ({ name }))

function subject({ work, category, again }: DoubanMark) {
  const { by, cast, writers, publisher, date, pages } = work
  const shared = {
    id: doubanId(work, again),
    title: work.title,
    type: category,
    url: subjectAddress(work, again),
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

/** Each change of a mark has a number of its own. */
const numberOf = ({ work, status, again }: DoubanMark): number =>
  work.id * 10 + ['mark', 'doing', 'done'].indexOf(status) + (again ? 3 : 0)

/** Douban's times are those of China and do not say so. */
const chinaTime = (time: number): string =>
  new Date(time + 8 * 60 * 60_000).toISOString().slice(0, 19).replace('T', ' ')

/** Works that Douban has taken down since: their marks stay in the lists and say what was written. */
const REMOVED: Partial<Record<string, object>> = {
  'movie done': {
    id: 99_001,
    status: 'done',
    create_time: '2013-05-02 21:40:00',
    comment: '条目没了，我还记得。',
    rating: { value: 5, max: 5, star_count: 5 },
    subject: null,
  },
}

export function marksPage(query: URLSearchParams, day: number) {
  const start = Number(query.get('start') || 0)
  const count = Number(query.get('count') || 50)
  const [type, list] = ['type', 'status'].map((name) => query.get(name))
  const removed = REMOVED[`${type} ${list}`]
  const interests = present(marksOf(day))
    .filter(({ category, status }) => category === type && status === list)
    .map((mark) => ({
      id: numberOf(mark),
      status: mark.status,
      create_time: chinaTime(mark.time),
      comment: mark.comment,
      rating: mark.stars ? { value: mark.stars, max: 5, star_count: mark.stars } : null,
      subject: subject(mark),
    }))
  const all = removed ? [...interests, removed] : interests
  return { start, count, total: all.length, interests: all.slice(start, start + count) }
}

const titleOf = ({ work, category, status }: DoubanMark): string => {
  const verb = VERBS[category]
  return { mark: `想${verb}`, doing: `最近在${verb}`, done: `${verb}过` }[status] + work.title
}

const PRAISE = ['', '很差', '较差', '还行', '推荐', '力荐']

function descriptionOf({ work, again, stars, comment }: DoubanMark): string {
  const words = [stars && `推荐: ${PRAISE[stars]}`, comment && `备注: ${escapeText(comment)}`]
  return `<table><tr>
<td width="80px"><a href="${subjectAddress(work, again)}"><img src="${doubanCover(work)}"></a></td>
<td>${words.flatMap((text) => (text ? [`<p>${text}</p>`] : [])).join('')}</td>
</tr></table>`
}

/** The ten newest marks. */
export function marksFeed(day: number) {
  const items = marksOf(day)
    .slice(0, 10)
    .map(
      (mark) => `<item>
<title>${escapeText(titleOf(mark))}</title>
<link>${subjectAddress(mark.work, mark.again)}</link>
<description><![CDATA[${descriptionOf(mark)}]]></description>
<pubDate>${new Date(mark.time).toUTCString()}</pubDate>
<guid isPermaLink="false">${DOUBAN_BASE}/people/${READER.uid}/interests/${numberOf(mark)}</guid>
</item>`,
    )
  return xml(`<rss version="2.0"><channel>
<title>${READER.name} 的收藏</title>
${items.join('\n')}
</channel></rss>`)
}
