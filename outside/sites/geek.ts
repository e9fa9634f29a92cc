/*
 * Plays a course search that takes its keyword and page from a JSON body. Another method or path
 * is left unanswered, and a request that does not name the site itself as its origin is refused
 * before its body is read.
 */
import { GEEK_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind } from '../shelf.js'
import { json, jsonBody, pageOf, type Site } from '../site.js'
import type { Work } from '../works/work.js'

export const onGeek = (work: Work) => ({
  id: idAt(100_000_000, work),
  image: `https://static001.geekbang.org/resource/image/${coverName(work)}.jpg`,
})

export const geek: Site = {
  name: 'geek',
  bases: [GEEK_BASE],
  answer(request) {
    if (request.method !== 'POST' || request.path !== '/serv/v3/search') return undefined
    if (request.headers.origin !== GEEK_BASE) return json({ code: -1, error: 'origin' }, 451)
    const { keyword, prev, size } = jsonBody(request)
    const text = String(keyword)
    const found = find(text, ofKind('course'))
    // The first occurrence of the keyword in the title is wrapped in em tags; a course found
    // without the keyword in its title keeps the title plain.
    const list = pageOf(found, Number(prev), Number(size)).map((work) => ({
      product: {
        id: onGeek(work).id,
        title: work.title.replace(text, `<em>${text}</em>`),
        subtitle: work.subtitle ?? '',
        cover: onGeek(work).image,
        author_name: work.by[0],
      },
    }))
    return json({ code: 0, data: { list, page: { more: false, count: found.length } } })
  },
}
