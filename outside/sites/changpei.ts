/*
 * Answers for a site that holds just the works whose `only` is `changpei`, with a search and the
 * details of one novel, both as JSON. A request must carry a referer that starts with the site's
 * own address, or it gets a 403 whatever its path.
 */
import { CHANGPEI_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, workAt } from '../shelf.js'
import { json, type Site } from '../site.js'
import type { Work } from '../works/work.js'

const START = 350_000

const here = ({ only }: Work): boolean => only === 'changpei'

const novel = (work: Work) => ({
  novel_id: idAt(START, work),
  novel_name: work.title,
  novel_cover: `https://resourcecp.oss-cn-beijing.aliyuncs.com/cover/${coverName(work)}.jpg`,
  novel_desc: work.synopsis,
  novel_info: `<p>${work.synopsis}</p>`,
})

export const changpei: Site = {
  name: 'changpei',
  bases: [CHANGPEI_BASE],
  answer({ path, query, headers }) {
    if (!headers.referer?.startsWith(CHANGPEI_BASE))
      return json({ code: 403, msg: '非法请求' }, 403)
    if (path === '/webapi/search/novels') {
      const works = find(query.get('k') ?? '', here)
      const list = works.map((work) => ({ ...novel(work), novel_author: work.by[0] }))
      return json({ code: 200, msg: '', data: { list, total: works.length } })
    }
    const work = workAt(START, query.get('id'))
    if (path !== '/webapi/novel/novelInfo') return undefined
    // An unknown novel is reported in the body alone: `code` is 404 while the HTTP status stays
    // 200, so a caller has to read `code`.
    if (!work || !here(work)) return json({ code: 404, msg: '作品不存在' })
    const about = { author_nickname: work.by[0], create_time: `${work.date} 12:00:00` }
    return json({ code: 200, msg: '', data: { ...novel(work), ...about } })
  },
}
