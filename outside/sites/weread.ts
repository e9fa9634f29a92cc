import { WEREAD_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, workAt } from '../shelf.js'
import { escapeText, html, json, type Site } from '../site.js'
import type { Work } from '../works/work.js'

const START = 3_300_000

const here = ({ kind, only }: Work): boolean => kind === 'book' && !only

const cover = (work: Work): string =>
  `https://cdn.weread.qq.com/weread/cover/${work.id % 90}/${idAt(START, work)}/t6_${coverName(work)}.jpg`

function readerPage(work: Work) {
  const [year, month = '1'] = work.date.split('-')
  return html(`<head><title>${escapeText(work.title)}</title></head>
<body>
<a class="bookInfo_cover" href="#"><img src="${cover(work)}"></a>
<h2 class="bookInfo_title">${escapeText(work.title)}${work.subtitle ? `（${escapeText(work.subtitle)}）` : ''}</h2>
<div class="bookInfo_author_container"><a href="#">${escapeText(work.by.join(' '))}</a></div>
<div class="introDialog_content">
  <p class="introDialog_content_pub_line"><span>出版社</span> ${work.publisher}</p>
  <p class="introDialog_content_pub_line"><span>出版时间</span> ${year}年${Number(month)}月</p>
</div>
</body>`)
}

export const weread: Site = {
  name: 'weread',
  bases: [WEREAD_BASE],
  answer({ path, query }) {
    if (path === '/web/search/global') {
      const found = find(query.get('keyword') ?? '', here)
      const start = Number(query.get('maxIdx') || 0)
      const works = found.slice(start, start + Number(query.get('count') || 10))
      const books = works.map((work) => ({
        bookInfo: {
          bookId: String(idAt(START, work)),
          title: work.title,
          author: work.by.join(' '),
          cover: cover(work),
          intro: work.synopsis,
        },
      }))
      return json({ books, totalCount: found.length, hasMore: 0 })
    }
    const work = workAt(START, /^\/web\/(?:appreader|reader)\/(\d+)$/.exec(path)?.[1])
    return work && here(work) ? readerPage(work) : undefined
  },
}
