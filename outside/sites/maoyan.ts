/*
 * Answers two searches, each with its own path and record shape: films and series by a query
 * parameter, stage shows and concerts by a keyword inside the path. Neither list is cut into
 * pages.
 */
import { MAOYAN_BASE, MAOYAN_SHOW_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { runOf } from '../runs.js'
import { find, idAt, ofKind } from '../shelf.js'
import { json, type Site } from '../site.js'

/** Films on its mobile site, live shows on a site of their own. */
export const maoyan: Site = {
  name: 'maoyan',
  bases: [MAOYAN_BASE, MAOYAN_SHOW_BASE],
  answer({ path, query }) {
    if (path === '/apollo/ajax/search') {
      const list = find(query.get('kw') ?? '', ofKind('film', 'series')).map((work) => ({
        id: idAt(1_200_000, work),
        nm: work.title,
        enm: work.original ?? '',
        img: `http://p0.meituan.net/w.h/movie/${coverName(work)}.jpg`,
        star: (work.cast ?? []).join(','),
        dir: work.by.join(','),
        rt: work.date,
      }))
      return json({ movies: { list, total: list.length, type: 0 } })
    }
    // Everything around the keyword is fixed, so a path with another page or size doesn't match.
    // The keyword itself may be empty.
    const [, keyword] = /^\/myshow\/ajax\/search\/0;k=(.*);st=0;p=1;s=20;tft=0$/.exec(path) ?? []
    // Compared with undefined and not tested for truth, because an empty keyword is still a search
    // while undefined means that the path didn't match.
    if (keyword === undefined) return undefined
    const performanceVOList = find(keyword, ofKind('stage', 'concert')).map((work) => ({
      performanceId: idAt(300_000, work),
      name: work.title,
      posterUrl: `https://p0.meituan.net/myshow/${coverName(work)}.jpg`,
      shopName: work.publisher ?? '',
      showTimeRange: runOf(work),
    }))
    return json({ code: 200, success: true, data: { performanceVOList } })
  },
}
