/*
 * Answers a search for the works whose only field is maoer, one page at a time, with ids and
 * covers taken from onMaoer.
 */
import { MAOER_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt } from '../shelf.js'
import { json, pageOf, type Site } from '../site.js'
import type { Work } from '../works/work.js'

export const onMaoer = (work: Work) => ({
  id: idAt(20_000, work),
  image: `https://static.maoercdn.com/dramacoversmini/${coverName(work)}.jpg`,
})

export const maoer: Site = {
  name: 'maoer',
  bases: [MAOER_BASE],
  answer({ path, query }) {
    if (path !== '/dramaapi/search') return undefined
    const found = find(query.get('s') ?? '', ({ only }) => only === 'maoer')
    const size = Number(query.get('page_size') || 18)
    // Missing or empty paging values mean page 1 and 18 to a page. Only the first name in by is
    // given as author.
    const Datas = pageOf(found, Number(query.get('page') || 1), size).map((work) => ({
      id: onMaoer(work).id,
      name: work.title,
      cover: onMaoer(work).image,
      author: work.by[0],
      abstract: work.synopsis,
    }))
    // The count covers everything found, not just this page.
    return json({ success: true, code: 0, info: { Datas, pagination: { count: found.length } } })
  },
}
