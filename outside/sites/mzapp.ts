/*
 * Answers a search for scripts, one page at a time, beside the total of all that were found.
 */
import { MZAPP_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind } from '../shelf.js'
import { json, pageOf, type Site } from '../site.js'

export const mzapp: Site = {
  name: 'mzapp',
  bases: [MZAPP_BASE],
  answer({ path, query }) {
    if (path !== '/playbook/filter') return undefined
    const found = find(query.get('keyword') ?? '', ofKind('script'))
    // Pages are counted from 0 in the query but from 1 in pageOf: a missing page or 0 gives 1, and
    // 2 gives 3.
    const page = 1 + Number(query.get('page') || 0)
    const items = pageOf(found, page, Number(query.get('limit') || 30)).map((work) => ({
      id: idAt(3000, work),
      name: work.title,
      image: `https://img.mzapp.example/${coverName(work)}.jpg`,
      publish_date: work.date,
    }))
    return json({ items, total: found.length })
  },
}
