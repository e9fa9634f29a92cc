import {
  DOUBAN_BASE,
  DOUBAN_BOOK_BASE,
  DOUBAN_MOVIE_BASE,
  DOUBAN_MUSIC_BASE,
} from '@/constants/sites'
import { episodesOf, find, isbnOf, shelf } from '../shelf.js'
import {
  type Answer,
  escapeText,
  html,
  isBrowser,
  json,
  pageOf,
  redirect,
  type Site,
  type SiteRequest,
  scriptJson,
} from '../site.js'
import type { Work } from '../works/work.js'
import { marksFeed, READER } from './douban-marks.js'
import {
  BOOKS,
  doubanCover,
  doubanId,
  doubanWork,
  FILMS,
  SHELVES,
  shelfOf,
  subjectAddress,
  year,
} from './douban-shelves.js'

/** U+200E stands behind every film's title. */
const MARK = '\u200e'

/** 2008-01 is printed as 2008-1. */
const bookDate = ({ date }: Work): string => date.replace(/-0/g, '-')

const chineseDate = ({ date }: Work): string => {
  const [year, month, day] = date.split('-').map(Number)
  return `${year}年${month}月${day}日`
}

const COUNTRIES: Record<Work['language'], string> = {
  zh: '中国大陆',
  ja: '日本',
  ko: '韩国',
  en: '美国',
  fr: '法国',
  es: '西班牙',
  it: '意大利',
  ru: '俄罗斯',
  de: '德国',
}

const price = ({ id }: Work): string => `${20 + (id % 60)}.00元`

function subjectTexts(work: Work): { title: string; abstract: string; abstract_2: string } {
  const { title, original, subtitle, by, translators = [], publisher = '', genre, cast = [] } = work
  const slashed = (parts: string[]) => parts.filter(Boolean).join(' / ')
  if (BOOKS.holds(work)) {
    return {
      title: subtitle ? `${title} : ${subtitle}` : title,
      abstract: slashed([...by, ...translators, publisher, bookDate(work), price(work)]),
      abstract_2: '',
    }
  }
  if (FILMS.holds(work)) {
    return {
      title: `${[title, original].filter((name) => name).join(' ')}${MARK} (${year(work)})`,
      abstract: slashed([COUNTRIES[work.language], ...genre, `${work.minutes}分钟`]),
      abstract_2: slashed([...by, ...cast]),
    }
  }
  return { title, abstract: slashed([...by, chineseDate(work), '专辑', ...genre]), abstract_2: '' }
}

const rating = ({ id }: Work) => ({
  count: 1000 + id * 97,
  rating_info: '',
  star_count: 4.5,
  value: 8 + (id % 19) / 10,
})

const subjectItem = (work: Work) => ({
  ...subjectTexts(work),
  cover_url: doubanCover(work),
  extra_actions: [],
  id: Number(doubanId(work)),
  interest: null,
  label_actions: [],
  rating: rating(work),
  tpl_name: 'search_subject',
  url: subjectAddress(work),
})

/** An author whose name was searched for stands above the books. */
const authorItem = (name: string) => ({
  cover_url: '',
  id: 0,
  title: name,
  tpl_name: 'search_common',
  url: `https://book.douban.com/search/${encodeURIComponent(name)}`,
})

function subjectSearch({ query }: SiteRequest): Answer {
  const keyword = query.get('search_text') ?? ''
  const shelf = SHELVES.find(({ cat }) => cat === query.get('cat')) ?? BOOKS
  const works = find(keyword, shelf.holds)
  const start = Number(query.get('start') || 0)
  const isAuthor = start === 0 && works.some(({ by }) => by.includes(keyword))
  const items = pageOf(works, Math.floor(start / 15) + 1, 15).map(subjectItem)
  const data = {
    count: 15,
    error_info: '',
    items: isAuthor ? [authorItem(keyword), ...items] : items,
    start,
    text: keyword,
    total: works.length,
  }
  return html(`<head><title>${escapeText(keyword)} - 豆瓣搜索</title></head>
<body><div id="root"></div>
<script type="text/javascript">
  window.__DATA__ = ${scriptJson(data)};
  window.__USER__ = {};
</script></body>`)
}

function creditsOf(work: Work): string {
  const { original, by, cast = [], publisher } = work
  const first = FILMS.holds(work) && original ? [`原名:${original}`] : []
  const last = BOOKS.holds(work) ? [publisher ?? ''] : cast.slice(0, 2)
  return [...first, ...by, ...last, year(work)].filter(Boolean).join(' / ')
}

function resultRow(work: Work, i: number, keyword: string): string {
  const shelf = shelfOf(work)
  const label = work.kind === 'series' ? '[电视剧]' : shelf?.label
  const link = `${DOUBAN_BASE}/link2/?url=${encodeURIComponent(subjectAddress(work))}`
  const click = `moreurl(this,{i: '${i}', query: '${encodeURIComponent(keyword)}', from: 'dou_search', sid: ${doubanId(work)}, qcat: ''})`
  const { value, count } = rating(work)
  return `<div class="result">
  <div class="pic"><a class="nbg" href="${link}" target="_blank" onclick="${click}" title="${escapeText(work.title)}"><img src="${doubanCover(work)}"></a></div>
  <div class="content">
    <div class="title">
      <h3><span>${label}</span>&nbsp;<a href="${link}" target="_blank" onclick="${click}">${escapeText(work.title)} </a></h3>
      <div class="rating-info">
        <span class="allstar45"></span><span class="rating_nums">${value}</span><span>(${count}人评价)</span>
        <span class="subject-cast">${escapeText(creditsOf(work))}</span>
      </div>
    </div>
    <p>${escapeText(work.synopsis)}</p>
  </div>
</div>`
}

function generalSearch({ query }: SiteRequest): Answer {
  const keyword = query.get('q') ?? ''
  const cat = query.get('cat')
  const works = find(keyword, (work) => {
    const shelf = shelfOf(work)
    return shelf !== undefined && (!cat || shelf.cat === cat)
  })
  const rows = works.slice(0, 20).map((work, i) => resultRow(work, i, keyword))
  return html(`<head><title>搜索: ${escapeText(keyword)}</title></head>
<body><div id="content"><div class="search-result"><div class="result-list">
${rows.join('\n')}
</div></div></div></body>`)
}

const links = (names: string[]): string =>
  names
    .map((name) => `<a href="/search/${encodeURIComponent(name)}">${escapeText(name)}</a>`)
    .join(' / ')

const line = (label: string, value?: string | number): string =>
  value ? `<span class="pl">${label}:</span> ${value}<br/>` : ''

function bookInfo(work: Work): string {
  const people = (label: string, names: string[] = []) =>
    names.length > 0
      ? `<span>
  <span class="pl"> ${label}</span>:
    ${links(names)}
</span><br/>`
      : ''
  return [
    people('作者', work.by),
    line('出版社', escapeText(work.publisher ?? '')),
    line('副标题', escapeText(work.subtitle ?? '')),
    line('原作名', escapeText(work.original ?? '')),
    people('译者', work.translators),
    line('出版年', bookDate(work)),
    line('页数', work.pages),
    line('定价', price(work)),
    line('ISBN', isbnOf(work)),
  ]
    .filter(Boolean)
    .join('\n')
}

function filmInfo(work: Work): string {
  const { by, writers = [], cast = [], genre, date, language, original, minutes, seasons } = work
  const released = `${date}(${COUNTRIES[language]})`
  const people = (label: string, names: string[]) =>
    names.length > 0
      ? `<span><span class="pl">${label}</span>: <span class="attrs">${links(names)}</span></span><br/>`
      : ''
  return [
    people('导演', by),
    people('编剧', writers),
    people('主演', cast),
    line('类型', genre.map((name) => `<span property="v:genre">${name}</span>`).join(' / ')),
    line('制片国家/地区', COUNTRIES[language]),
    line(seasons ? '首播' : '上映日期', `<span property="v:initialReleaseDate">${released}</span>`),
    line('集数', episodesOf(work)),
    line(seasons ? '单集片长' : '片长', `${minutes}分钟`),
    line('又名', escapeText(original ?? '')),
  ]
    .filter(Boolean)
    .join('\n')
}

function subjectPage(work: Work): Answer {
  const address = subjectAddress(work)
  const isBook = BOOKS.holds(work)
  const summary = isBook
    ? `<div class="related_info"><div class="indent" id="link-report"><div class="intro"><p>${escapeText(work.synopsis)}</p></div></div></div>`
    : `<div class="related-info"><div class="indent" id="link-report-intra"><span property="v:summary">
  　　${escapeText(work.synopsis)}
</span></div></div>`
  const data = {
    '@context': 'http://schema.org',
    '@type': isBook ? 'Book' : 'Movie',
    name: work.title,
    url: address,
    ...(isBook && { isbn: isbnOf(work) }),
  }
  const title = escapeText([work.title, !isBook && work.original].filter(Boolean).join(' '))
  return html(`<head>
<title>${title} (豆瓣)</title>
<meta name="mobile-agent" content="format=html5; url=https://m.douban.com/subject/${doubanId(work)}/">
<meta property="og:title" content="${escapeText(work.title)}" />
<meta property="og:url" content="${address}" />
<meta property="og:image" content="${doubanCover(work)}" />
<link rel="canonical" href="${address}" />
<script type="application/ld+json">${scriptJson(data)}</script>
</head>
<body><div id="wrapper">
<h1><span property="v:itemreviewed">${title}</span> <span class="year">(${year(work)})</span></h1>
<div id="mainpic"><a class="nbg" href="${doubanCover(work)}" title="${title}"><img src="${doubanCover(work)}" rel="v:image"></a></div>
<div id="info">
${isBook ? bookInfo(work) : filmInfo(work)}
</div>
${summary}
</div></body>`)
}

/** What the search field of the film site offers while one types. */
function suggestions({ query, headers }: SiteRequest): Answer {
  if (headers.referer !== `${DOUBAN_MOVIE_BASE}/`) return json({ msg: 'forbidden' }, 403)
  const works = find(query.get('q') ?? '', FILMS.holds).slice(0, 6)
  return json(
    works.map((work) => ({
      episode: String(episodesOf(work) || ''),
      id: doubanId(work),
      img: doubanCover(work),
      sub_title: work.original ?? work.title,
      title: work.title,
      type: 'movie',
      url: subjectAddress(work),
      year: year(work),
    })),
  )
}

/** The same on the book site, which also offers authors. */
function bookSuggestions({ query }: SiteRequest): Answer {
  const keyword = query.get('q') ?? ''
  const works = find(keyword, BOOKS.holds).slice(0, 6)
  const author = works.flatMap(({ by }) => by).find((name) => name === keyword)
  const address = `${DOUBAN_BOOK_BASE}/search/${encodeURIComponent(keyword)}`
  return json([
    ...(author ? [{ id: '4500000', pic: '', title: author, type: 'a', url: address }] : []),
    ...works.map((work) => ({
      author_name: work.by.join(' / '),
      id: doubanId(work),
      pic: doubanCover(work),
      title: work.title,
      type: 'b',
      url: subjectAddress(work),
      year: year(work),
    })),
  ])
}

/** The general site, and those of books, films and music. */
export const douban: Site = {
  name: 'douban',
  bases: [DOUBAN_BASE, DOUBAN_BOOK_BASE, DOUBAN_MOVIE_BASE, DOUBAN_MUSIC_BASE],
  answer(request) {
    const { host, path } = request
    if (!isBrowser(request)) return html('<title>403 Forbidden</title>', 403)
    const own = SHELVES.find((shelf) => shelf.base?.endsWith(`//${host}`))
    if (path === '/subject_search' && own) return subjectSearch(request)
    if (path === '/search' && !own) return generalSearch(request)

    const [, isbn] = /^\/isbn\/([\dXx]+)\/?$/.exec(path) ?? []
    const scanned =
      isbn && own === BOOKS && shelf.find((work) => BOOKS.holds(work) && isbnOf(work) === isbn)
    if (scanned) return redirect(new URL(subjectAddress(scanned)).pathname)

    const [, uid] = /^\/feed\/people\/([^/]+)\/interests$/.exec(path) ?? []
    if (uid) return uid === READER.uid ? marksFeed(request.day) : undefined
    if (path === '/j/subject_suggest' && own === FILMS) return suggestions(request)
    if (path === '/j/subject_suggest' && own === BOOKS) return bookSuggestions(request)

    const work = doubanWork(/^\/subject\/(\d+)\/?$/.exec(path)?.[1])
    if (work && own?.holds(work)) return subjectPage(work)
    return html('<title>页面不存在</title>', 404)
  },
}
