/*
 * Answers a search with an HTML page listing the works whose only field is qidian. The keyword
 * comes from the path, and the cookie decides between the list and a page that holds nothing but a
 * script.
 */
import { QIDIAN_BASE, QIDIAN_COOKIE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt } from '../shelf.js'
import { escapeText, html, type Site } from '../site.js'
import type { Work } from '../works/work.js'

/** Authors without a page of their own stand in another element. */
const author = ({ id, by: [name = ''] }: Work): string =>
  id % 2 ? `<a class="name" href="//my.qidian.com/author/${id}">${name}</a>` : `<i>${name}</i>`

const entry = (
  work: Work,
): string => `<li class="res-book-item" data-bid="${idAt(1_010_000_000, work)}">
<div class="book-img-box"><a href="#"><img src="//bookcover.yuewen.com/qdbimg/349573/${coverName(work)}/150.webp"></a></div>
<div class="book-mid-info">
  <h3 class="book-info-title"><a href="#">${escapeText(work.title)}</a></h3>
  <p class="author">${author(work)}<em>|</em><a href="#">${work.genre[0]}</a><em>|</em><span>完本</span></p>
  <p class="intro">${escapeText(work.synopsis)}</p>
</div>
</li>`

export const qidian: Site = {
  name: 'qidian',
  bases: [QIDIAN_BASE],
  answer({ path, headers }) {
    // The keyword needs at least one sign; an empty one doesn't match, and the request is then
    // left with undefined.
    const [, keyword] = /^\/so\/(.+)\.html$/.exec(path) ?? []
    if (!keyword) return undefined
    // Whoever lacks the cookie gets a page that would test the browser.
    if (!headers.cookie?.includes(`w_tsfp=${QIDIAN_COOKIE};`)) {
      // The status 202 is still a success code, so a caller must look at the status or the content
      // to notice that the list is absent.
      return html('<body><script src="/probe.js"></script></body>', 202)
    }
    const works = find(keyword, ({ only }) => only === 'qidian')
    return html(`<head><title>${escapeText(keyword)}</title></head>
<body><div id="result-list"><ul>${works.map(entry).join('\n')}</ul></div></body>`)
  },
}
