import { FANQIE_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt } from '../shelf.js'
import { json, pageOf, type Site } from '../site.js'

export const fanqie: Site = {
  name: 'fanqie',
  bases: [FANQIE_BASE],
  answer({ path, query }) {
    if (path !== '/api/author/search/search_book/v1') return undefined
    const found = find(query.get('query_word') ?? '', ({ kind, only }) => kind === 'book' && !!only)
    const page = 1 + Number(query.get('page_index') || 0)
    const works = pageOf(found, page, Number(query.get('page_count') || 10))
    const search_book_data_list = works.map((work) => ({
      book_id: String(idAt(7_140_000_000, work)),
      book_name: work.title,
      author: work.by[0],
      thumb_url: `http://p3-reading-sign.fqnovelpic.com/tos-cn-i-novel/${coverName(work)}.jpg?x-expires=1`,
      book_abstract: work.synopsis,
      last_chapter_time: String(Date.parse(work.date) / 1000),
    }))
    return json({
      code: 0,
      message: '',
      data: { search_book_data_list, total_count: found.length },
    })
  },
}
