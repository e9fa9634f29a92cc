/*
 * Serves a catalogue as JSON: a search by POST, the details of one subject and the list of its
 * characters. `typeOf` decides both whether a work belongs here and under which number, so a work
 * without a type is left out of searches and gets a 404 at its address. Search and details share
 * the fields of `subject`; the details add the infobox and the episode total. A request without a
 * user-agent is refused before its path is looked at.
 */
import { BANGUMI_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { episodesOf, find, idAt, isbnOf, ofKind, workAt } from '../shelf.js'
import { json, jsonBody, type Site, type SiteRequest } from '../site.js'
import type { Work } from '../works/work.js'

const START = 400_000

type SubjectType = 1 | 2 | 3 | 4

/** The catalogue holds Japanese books, comics, everything animated, music and games. */
function typeOf(work: Work): SubjectType | undefined {
  if (ofKind('book')(work) && work.language === 'ja') return 1
  // A film or series without this genre matches none of the later lines either and ends as
  // undefined, like a book in another language than Japanese.
  if (ofKind('film', 'series')(work) && work.genre.includes('动画')) return 2
  if (ofKind('album')(work)) return 3
  if (ofKind('game')(work)) return 4
  return undefined
}

const images = (work: Work) =>
  Object.fromEntries(
    [
      ['small', 'r/200/pic/cover/l'],
      ['grid', 'r/100/pic/cover/l'],
      ['large', 'pic/cover/l'],
      ['medium', 'r/800/pic/cover/l'],
      ['common', 'r/400/pic/cover/l'],
    ].map(([size, folder]) => [size, `https://lain.bgm.tv/${folder}/${coverName(work)}.jpg`]),
  )

/**
 * A work without an original title has its title as `name` and an empty `name_cn`. The score runs
 * from 7 to 8.9 by id: 33 gives 7 + 13 / 10 = 8.3.
 */
const subject = (work: Work) => ({
  id: idAt(START, work),
  type: typeOf(work),
  name: work.original ?? work.title,
  name_cn: work.original ? work.title : '',
  date: work.date,
  images: images(work),
  summary: work.synopsis,
  eps: episodesOf(work),
  volumes: 0,
  nsfw: false,
  locked: false,
  rating: { rank: work.id, total: 1000 + work.id, score: 7 + (work.id % 20) / 10, count: {} },
  tags: work.genre.map((name) => ({ name, count: 100, total_cont: 0 })),
  meta_tags: work.genre,
})

/** A text, or a list of several. */
const entry = (key: string, values: (string | number | undefined)[] = []) => {
  // Missing values go first, so a work without a publisher has no such entry instead of an empty
  // one. The result is a list in every case, which lets `infobox` spread it.
  const texts = values.flatMap((value) => (value === undefined ? [] : [String(value)]))
  if (texts.length === 0) return []
  return [{ key, value: texts.length === 1 ? texts[0] : texts.map((v) => ({ v })) }]
}

function infobox(work: Work) {
  const { title, by, writers, translators, publisher, date, pages } = work
  const name = entry('中文名', [title])
  switch (typeOf(work)) {
    case 1:
      return [
        ...name,
        ...entry('作者', by),
        ...entry('译者', translators),
        ...entry('出版社', [publisher]),
        ...entry('发售日', [date]),
        ...entry('页数', [pages]),
        ...entry('ISBN', [isbnOf(work)]),
      ]
    // `|| undefined` makes `entry` drop the count of a work without episodes, which would
    // otherwise be printed as 0.
    case 2:
      return [
        ...name,
        ...entry('话数', [episodesOf(work) || undefined]),
        ...entry(work.seasons ? '放送开始' : '上映年度', [date]),
        ...entry('导演', by),
        ...entry('脚本', writers),
      ]
    case 3:
      return [
        ...name,
        ...entry('艺术家', by),
        ...entry('发售日期', [date]),
        ...entry('厂牌', [publisher]),
      ]
    // Games alone come here, because `answer` turns away works without a type before it asks for
    // an infobox.
    default:
      return [
        ...name,
        ...entry('平台', ['PC', '主机']),
        ...entry('开发', by),
        ...entry('制作人', writers),
        ...entry('发行', [publisher]),
        ...entry('发行日期', [date]),
      ]
  }
}

/**
 * Numbers follow from the work and the place in its cast: the third name of work 12 is character
 * 1202, played by actor 12002. The same person therefore has another number in each work.
 */
const characters = ({ id, cast = [] }: Work) =>
  cast.map((name, i) => ({
    id: id * 100 + i,
    name: `角色 ${i + 1}`,
    relation: i < 2 ? '主角' : '配角',
    type: 1,
    images: {},
    actors: [{ id: id * 1000 + i, name, type: 1, career: ['seiyu'], images: {} }],
  }))

const MISSING = json({ title: 'Not Found', description: 'resource does not exist' }, 404)

function search(request: SiteRequest) {
  const { query } = request
  const asked = jsonBody(request)
  // Without a filter `types` stays undefined and works of each type pass; only a list narrows the
  // search.
  const { type: types } = { type: undefined, ...Object(asked.filter) }
  const found = find(String(asked.keyword ?? ''), (work) => {
    const type = typeOf(work)
    return type !== undefined && (!Array.isArray(types) || types.includes(type))
  })
  const limit = Number(query.get('limit') ?? 10)
  const offset = Number(query.get('offset') ?? 0)
  // `offset` counts works, not pages: limit 10 and offset 20 give the 21st to the 30th, while
  // `total` still counts all that were found.
  const data = found.slice(offset, offset + limit).map(subject)
  return json({ data, total: found.length, limit, offset })
}

export const bangumi: Site = {
  name: 'bangumi',
  bases: [BANGUMI_BASE],
  answer(request) {
    const { method, path, headers } = request
    if (!headers['user-agent']) return json({ title: 'Forbidden' }, 403)
    if (method === 'POST' && path === '/v0/search/subjects') return search(request)

    // A path that does not match leaves `id` undefined, which no work's number equals, so it ends
    // in the same 404 as an unknown number.
    const [, id, rest] = /^\/v0\/subjects\/(\d+)(\/characters)?$/.exec(path) ?? []
    const work = workAt(START, id)
    if (!work || !typeOf(work)) return MISSING
    if (rest) return json(characters(work))
    return json({ ...subject(work), infobox: infobox(work), total_episodes: episodesOf(work) })
  },
}
