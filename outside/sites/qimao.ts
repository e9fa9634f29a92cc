/*
 * Answers a search with an HTML list in which each work has a link with its number, a cover, a
 * title, a synopsis and a first name from by.
 */
import { QIMAO_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt } from '../shelf.js'
import { escapeText, html, type Site } from '../site.js'
import type { Work } from '../works/work.js'

const entry = (work: Work): string => `<li>
<div class="pic"><a href="${QIMAO_BASE}/shuku/${idAt(180_000, work)}/"><img src="https://cdn.wtzw.com/bookimg/${coverName(work)}.jpg"></a></div>
<div class="txt">
  <span class="s-tit"><a href="#">${escapeText(work.title)}</a></span>
  <p class="s-des">${escapeText(work.synopsis)}</p>
  <div class="p-bottom"><span class="s-txt"><a href="#">${escapeText(work.by[0] ?? '')}</a></span></div>
</div>
</li>`

/** Shows the web novels of many other sites. */
export const qimao: Site = {
  name: 'qimao',
  bases: [QIMAO_BASE],
  answer({ path, query }) {
    if (path !== '/search/index/') return undefined
    // Any value of only will do, so a book is listed whichever site it is bound to, while one
    // bound to no site is left out.
    const works = find(query.get('keyword') ?? '', ({ kind, only }) => kind === 'book' && !!only)
    return html(`<head><title>七猫</title></head>
<body><div class="qm-mod"><ul>${works.map(entry).join('\n')}</ul></div></body>`)
  },
}
