/*
 * Answers a search for films and series, cutting the results into pages only after the whole
 * search is done.
 */
import { MTIME_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind } from '../shelf.js'
import { json, pageOf, type Site } from '../site.js'

export const mtime: Site = {
  name: 'mtime',
  bases: [MTIME_BASE],
  answer({ path, query }) {
    if (path !== '/mtime-search/search/unionSearch') return undefined
    const found = find(query.get('keyword') ?? '', ofKind('film', 'series'))
    const size = Number(query.get('pageSize') || 20)
    // Without paging values this is page 1 with 20 works. The year is a number cut from the date,
    // so 2019-05-01 gives 2019.
    const movies = pageOf(found, Number(query.get('pageIndex') || 1), size).map((work) => ({
      movieId: idAt(210_000, work),
      name: work.title,
      nameEn: work.original ?? '',
      img: `http://img5.mtime.cn/mt/${coverName(work)}_1280X720X2.jpg`,
      actors: work.cast ?? [],
      directors: work.by,
      year: Number(work.date.slice(0, 4)),
    }))
    // The count is taken before paging, so it can exceed the length of movies.
    return json({ code: 0, msg: '', data: { movies, moviesCount: found.length, persons: [] } })
  },
}
