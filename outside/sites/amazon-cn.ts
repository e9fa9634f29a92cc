/*
 * Answers as a book shop with HTML pages made from the shared shelf: a paged search at `/s` and a
 * product page at `/dp/B00…/`. Both number a work by adding START to its id, so the `data-asin` of
 * a search result leads back to the same work through `workAt`. Only works of kind book get
 * through either way, and other addresses get nothing.
 */
import { AMAZON_CN_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind, workAt } from '../shelf.js'
import { escapeText, html, pageOf, type Site } from '../site.js'
import type { Work } from '../works/work.js'

const START = 1_000_000
const PAGE = 16

const isBook = ofKind('book')

const cover = (work: Work): string =>
  `https://images-cn.ssl-images-amazon.cn/images/I/${coverName(work)}._AC_UL320_.jpg`

const entry = (
  work: Work,
): string => `<div data-asin="B00${idAt(START, work)}" class="s-result-item">
<a href="#"><img class="s-image" src="${cover(work)}"></a>
<h2><a href="#"><span>${escapeText(work.title)}</span></a></h2>
<div class="a-row">${escapeText(work.by.join('、 '))}</div>
</div>`

const author = (role: string) => (name: string) =>
  `<span class="author"><a href="#">${escapeText(name)}</a><span class="contribution">(${role})</span></span>`

/**
 * Each `replace` changes just the first hyphen left, so 2008-01 is printed as 2008年01 and
 * 2008-01-05 as 2008年01月05.
 */
const productPage = (work: Work) =>
  html(`<head><title>${escapeText(work.title)}</title></head>
<body>
<div id="leftCol"><img class="a-dynamic-image" src="${cover(work)}"></div>
<div id="booksTitle"><span id="productTitle" class="a-size-extra-large">${escapeText(work.title)}</span>
${work.by.map(author('作者')).join('')}${(work.translators ?? []).map(author('译者')).join('')}</div>
<table id="productDetailsTable"><tr><td><ul>
<li><b>出版社:</b> ${work.publisher ?? ''}; 第1版 (${work.date.replace('-', '年').replace('-', '月')})</li>
<li><b>平装:</b> ${work.pages ?? 0}页</li>
</ul></td></tr></table>
</body>`)

export const amazonCn: Site = {
  name: 'amazon-cn',
  bases: [AMAZON_CN_BASE],
  answer({ path, query }) {
    if (path === '/s') {
      // `||` also turns an empty `page` into 1; as 0 it would give an empty list. Page 2 holds
      // works 17 to 32.
      const works = pageOf(find(query.get('k') ?? '', isBook), Number(query.get('page') || 1), PAGE)
      return html(`<head><title>亚马逊</title></head>
<body><div class="s-result-list s-search-results">
${works.map(entry).join('\n')}
<div class="s-widget">相关搜索</div>
</div></body>`)
    }
    const work = workAt(START, /^\/dp\/B00(\d+)\/$/.exec(path)?.[1])
    return work && isBook(work) ? productPage(work) : undefined
  },
}
