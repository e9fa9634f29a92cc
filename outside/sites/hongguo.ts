/*
 * Plays a site of short series with two faces: a search that answers JSON, and a detail page that
 * carries its data inside a script. Requests that do not look like a browser's get a 403 page
 * first. Both faces build on the same basic fields and the same numbering, so an id from the
 * search opens the matching detail page.
 */
import { HONGGUO_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { episodesOf, find, idAt, workAt } from '../shelf.js'
import { html, isBrowser, json, pageOf, type Site, scriptJson } from '../site.js'
import type { Work } from '../works/work.js'

/**
 * Ids are made and read back from this same start; using another one on either side would break
 * the way from search to detail.
 */
const START = 7_480_000_000

const here = ({ only }: Work): boolean => only === 'hongguo'

const cover = (work: Work): string => `https://p3-reading.example/novel-pic/${coverName(work)}.jpg`

const series = (work: Work) => ({
  series_id: String(idAt(START, work)),
  series_title: work.title,
  series_cover: cover(work),
  series_intro: work.synopsis,
})

export const hongguo: Site = {
  name: 'hongguo',
  bases: [HONGGUO_BASE],
  answer(request) {
    const { path, query } = request
    if (!isBrowser(request)) return html('<title>403</title>', 403)
    if (path === '/api/search/result') {
      const works = pageOf(find(query.get('query') ?? '', here), Number(query.get('page') || 1), 10)
      const entries = works.map((work) => ({
        doc_type: 23,
        name: work.title,
        video_data: { ...series(work), category_list: work.genre.map((name) => ({ name })) },
      }))
      // Topics stand among the series.
      return json({ searchList: [{ doc_type: 5, name: '热门话题' }, ...entries], has_more: false })
    }
    const work = workAt(START, query.get('series_id'))
    // A number may belong to a work that is not on this site, so the search's condition is applied
    // again.
    if (path !== '/detail' || !work || !here(work)) return undefined
    // The time is in whole seconds: a date of 2024-01-01 becomes 1704067200.
    const seriesDetail = {
      ...series(work),
      tags: work.genre,
      celebrities: (work.cast ?? []).map((nickname) => ({ nickname })),
      first_visible_time: Date.parse(work.date) / 1000,
      episode_cnt: episodesOf(work),
    }
    return html(`<head><title>${work.title}</title></head>
<body><script>window._ROUTER_DATA = ${scriptJson({ loaderData: { seriesDetail } })};</script></body>`)
  },
}
