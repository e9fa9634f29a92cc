/*
 * Answers the mobile JSON interface with the details of a film or series, and with the profile and
 * marks of the one reader. Requests need a referer from the mobile site itself. Marks come from
 * `marksPage` and depend on the request's day; a work is looked up by its Douban number and turned
 * into JSON by `subject`.
 */
import { DOUBAN_MOBILE_BASE } from '@/constants/sites'
import { aired, dayFromNow } from '../airing.js'
import { episodesOf } from '../shelf.js'
import { json, type Site } from '../site.js'
import type { Work } from '../works/work.js'
import { marksPage, READER } from './douban-marks.js'
import { doubanCover, doubanId, doubanWork, year } from './douban-shelves.js'

/** Empty for a film and before the first episode. */
function episodesInfo(work: Work): string {
  const { count, complete } = aired(work)
  if (count === 0) return ''
  // A finished series shows its full total, such as 24集全, and a running one how many are out, such
  // as 更新至8集.
  return complete ? `${episodesOf(work)}集全` : `更新至${count}集`
}

const people = (names: string[] = []) => names.map((name) => ({ name, roles: [] }))

function subject(work: Work) {
  const { title, original = '', genre, by, cast, writers, seasons, minutes, date, synopsis } = work
  const [large, normal] = ['l', 'm'].map((size) =>
    doubanCover(work, `view/photo/${size}_ratio_poster/public`),
  )
  // Having seasons, not the kind, makes a work `tv` here. `is_released` compares dates as texts,
  // which works because the year comes first and the day last.
  return {
    id: doubanId(work),
    type: seasons ? 'tv' : 'movie',
    subtype: seasons ? 'tv' : 'movie',
    title,
    original_title: original,
    aka: original ? [original] : [],
    intro: synopsis,
    year: year(work),
    genres: genre,
    directors: people(by),
    actors: people(cast),
    writers: people(writers),
    is_tv: seasons !== undefined,
    is_released: date <= dayFromNow(0),
    episodes_count: episodesOf(work),
    episodes_info: episodesInfo(work),
    durations: [`${minutes}分钟`],
    pubdate: [`${date}(${work.language === 'zh' ? '中国大陆' : '首映'})`],
    pic: { large, normal },
    rating: { count: 1000, max: 10, star_count: 4.5, value: 9 },
  }
}

/** The JSON interface behind the mobile site; it serves only its own pages. */
export const doubanMobile: Site = {
  name: 'douban-mobile',
  bases: [DOUBAN_MOBILE_BASE],
  answer({ path, query, headers, day }) {
    if (!headers.referer?.startsWith(`${DOUBAN_MOBILE_BASE}/`)) {
      return json({ msg: 'invalid_request', code: 1287, localized_message: '' }, 400)
    }
    const [, uid, list] = /^\/rexxar\/api\/v2\/user\/([^/]+)(\/interests)?$/.exec(path) ?? []
    // The reader answers to both the name and the number. Another user's path does not match the
    // film pattern below, so it ends as a subject that was not found.
    if (uid === READER.uid || uid === READER.id) return json(list ? marksPage(query, day) : READER)
    const [, id] = /^\/rexxar\/api\/v2\/movie\/(\d+)$/.exec(path) ?? []
    const work = doubanWork(id)
    // `doubanWork` also finds books, music, plays and games, which have no details here.
    if (!work || !['film', 'series'].includes(work.kind)) {
      return json({ msg: 'subject_not_found', code: 404 }, 404)
    }
    return json(subject(work))
  },
}
