/*
 * Answers a posted search for concerts: method and path are checked first, then the token, and
 * only then is the body read for the keyword and the page.
 */
import { SHOWSTART_BASE, SHOWSTART_TOKEN } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind } from '../shelf.js'
import { json, jsonBody, pageOf, type Site } from '../site.js'

export const showstart: Site = {
  name: 'showstart',
  bases: [SHOWSTART_BASE],
  answer(request) {
    const { method, path, headers } = request
    if (method !== 'POST' || path !== '/api/hw/000000000000') return undefined
    if (headers.cuuserref !== SHOWSTART_TOKEN) return json({ state: 'token-expire-at' }, 401)
    const { keyword, pageNo, pageSize } = jsonBody(request)
    const text = String(keyword)
    // Page and size come straight from the body, with no default for either.
    const found = pageOf(find(text, ofKind('concert')), Number(pageNo), Number(pageSize))
    const list = found.map((work) => ({
      product: {
        id: idAt(200_000, work),
        title: work.title.replace(text, `<em>${text}</em>`),
        subtitle: work.publisher ?? '',
        cover: `https://s2.showstart.com/img/${coverName(work)}.jpg`,
        author_name: work.by[0],
      },
    }))
    return json({ state: '1', data: { list } })
  },
}
