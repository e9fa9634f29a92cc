/*
 * Answers a signed search for the works whose only field is manbo. The sign is checked before the
 * search, then one page of results is wrapped in the nested records of the reply.
 */
import { MANBO_BASE, MANBO_SIGN } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt } from '../shelf.js'
import { json, pageOf, type Site } from '../site.js'
import type { Work } from '../works/work.js'

export const onManbo = (work: Work) => ({
  id: String(idAt(1_600_000_000, work)),
  image: `https://img.manbo.example/${coverName(work)}.jpg`,
})

export const manbo: Site = {
  name: 'manbo',
  bases: [MANBO_BASE],
  answer({ path, query }) {
    if (path !== '/api/v448/search/page/content/new') return undefined
    // No HTTP status is passed to json here; the refusal is told by the code in h.
    if (query.get('sign') !== MANBO_SIGN)
      return json({ h: { code: 403, msg: '签名错误' }, b: null })
    const found = find(query.get('keyWord') ?? '', ({ only }) => only === 'manbo')
    // An empty pageSize falls back to 20 just as a missing one does, which ?? would not do.
    const size = Number(query.get('pageSize') || 20)
    const timelineItemResp = pageOf(found, Number(query.get('pageNo') || 1), size).map((work) => ({
      radioDramaResp: {
        radioDramaId: onManbo(work).id,
        title: work.title,
        coverPic: onManbo(work).image,
        cvNameStr: (work.cast ?? work.by).join(' '),
        createTime: Date.parse(work.date),
      },
    }))
    // An empty group of another type stands first, so the results must be picked by itemType 5 and
    // not by position.
    const others = { itemType: 2, timelineItemResp: [] }
    const searchStructureNewRespList = [others, { itemType: 5, timelineItemResp }]
    return json({ h: { code: 200 }, b: { searchStructureNewRespList } })
  },
}
