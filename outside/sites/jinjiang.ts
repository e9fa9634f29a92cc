/*
 * Plays a novel site with a search and a page for each book. Both are confined to the works marked
 * for this site and share one numbering, so a novelid from the search leads to its page.
 */
import { JINJIANG_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { encodeGbk } from '../gbk.js'
import { find, idAt, workAt } from '../shelf.js'
import type { Site } from '../site.js'
import type { Work } from '../works/work.js'

/**
 * Added when ids are made and taken off when they are read, so both uses need the same value.
 */
const START = 2_500_000

const here = ({ only }: Work): boolean => only === 'jinjiang'

/** Its pages are written in the GBK code page, its search answers JSON that is called a page. */
export const jinjiang: Site = {
  name: 'jinjiang',
  bases: [JINJIANG_BASE],
  answer({ path, query }) {
    if (path === '/search/search_ajax.php') {
      const data = find(query.get('keywords') ?? '', here).map((work) => ({
        novelid: String(idAt(START, work)),
        novelname: work.title,
        authorname: work.by[0],
      }))
      return { type: 'text/html; charset=utf-8', body: JSON.stringify({ status: 200, data }) }
    }
    const work = workAt(START, query.get('novelid'))
    // An id may point to a work of another site, which has no page here.
    if (path !== '/onebook.php' || !work || !here(work)) return undefined
    const page = `<html><head><meta charset="gb18030"><title>《${work.title}》${work.by[0]}</title></head>
<body><table><tr><td><div class="smallreadbody">
<img class="noveldefaultimage" src="http://i9-static.jjwxc.net/novelimage.php/${coverName(work)}.jpg">
<div id="novelintro">${work.synopsis}</div>
</div></td></tr></table></body></html>`
    // The header names no charset, which leaves it to the page's meta tag. GB18030 contains GBK,
    // so these bytes read correctly under it.
    return { type: 'text/html', body: encodeGbk(page) }
  },
}
