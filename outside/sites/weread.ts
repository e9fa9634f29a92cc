import { WEREAD_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, workAt } from '../shelf.js'
import { escapeText, html, isBrowser, json, type Site } from '../site.js'
import type { Work } from '../works/work.js'

const START = 3_300_000

export const wereadId = (work: Work): string => String(idAt(START, work))

const here = ({ kind, only }: Work): boolean => kind === 'book' && !only

const cover = (work: Work): string =>
  `https://cdn.weread.qq.com/weread/cover/${work.id % 90}/${wereadId(work)}/t6_${coverName(work)}.jpg`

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

/** Where a book can be read; its code leads there. */
export const readerAddress = (work: Work): string =>
  `${WEREAD_BASE}/web/appreader/${wereadId(work)}`

interface Review {
  /** What is special about it. */
  about: string
  book: string
  author: string
  by: string
  /** As the site prints it, without a year. */
  date: string
  text: string
  quote?: string
}

export const REVIEWS: Review[] = [
  {
    about: 'with a quotation',
    book: '围城',
    author: '钱锺书',
    by: '小满',
    date: '05月03日 19:05',
    text: '笑着笑着就笑不出来了。方鸿渐的每一次退让，我好像都退过。',
    quote: '城外的人想冲进去，城里的人想逃出来。',
  },
  {
    about: 'with notes on the edition in the title',
    book: '三体（全集典藏版）(科幻)',
    author: '刘慈欣',
    by: '阿澈',
    date: '12月28日 23:41',
    text: '读到“不要回答”那一页，后背一凉，站起来把窗帘拉上了。',
    quote: '不要回答！不要回答！不要回答！',
  },
  {
    about: 'without a quotation',
    book: '活着',
    author: '余华',
    by: '木木',
    date: '1月6日 8:15',
    text: '在地铁上读完的，坐过了三站。\n福贵 & 他的牛 <3',
  },
  {
    about: 'of a book that the catalogue lacks',
    book: '窗外的第七只猫',
    author: '佚名',
    by: '小满',
    date: '08月19日 12:30',
    text: '楼下书店送的小册子，没想到这么好看。',
  },
]

export const reviewAddress = (review: Review): string =>
  `${WEREAD_BASE}/wrpage/book/review/${REVIEWS.indexOf(review) + 1}`

const reviewPage = ({ book, author, by, date, text, quote }: Review) =>
  html(`<head><title>${escapeText(by)}的想法</title></head>
<body>
<div class="wr_userInfo"><span class="wr_userInfo_name">${escapeText(by)}</span></div>
<div class="wr_feedMeta_date"><span>${date}</span></div>
<div class="content">${escapeText(text)}</div>
${quote ? `<div class="quote"><div class="quote_text">${escapeText(quote)}</div></div>` : ''}
<a class="book" href="#">
  <div class="book_title">${escapeText(book)}</div>
  <div class="book_description">${escapeText(author)}</div>
</a>
</body>`)

export const weread: Site = {
  name: 'weread',
  bases: [WEREAD_BASE],
  answer(request) {
    const { path, query } = request
    if (path === '/web/search/global') {
      const found = find(query.get('keyword') ?? '', here)
      const start = Number(query.get('maxIdx') || 0)
      const works = found.slice(start, start + Number(query.get('count') || 10))
      const books = works.map((work) => ({
        bookInfo: {
          bookId: wereadId(work),
          title: work.title,
          author: work.by.join(' '),
          cover: cover(work),
          intro: work.synopsis,
        },
      }))
      return json({ books, totalCount: found.length, hasMore: 0 })
    }
    const [, number] = /^\/wrpage\/book\/review\/(\d+)$/.exec(path) ?? []
    if (number) {
      const review = REVIEWS[Number(number) - 1]
      if (!isBrowser(request)) return html('<title>403 Forbidden</title>', 403)
      return review && reviewPage(review)
    }
    const work = workAt(START, /^\/web\/(?:appreader|reader)\/(\d+)$/.exec(path)?.[1])
    return work && here(work) ? readerPage(work) : undefined
  },
}
