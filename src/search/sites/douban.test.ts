import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { COMMON } from '@/constants/common'
import {
  searchDouBanGeneralItem,
  searchDouBanGeneralItemByCat,
  searchDouBanItem,
  searchDoubanId,
} from './douban'
import { getDouBanItemDetailDescription } from './douban-detail'
import { serveSites } from './site-fixture'

const { BOOK, MOVIE, SOUND, SHOW } = COMMON

beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue())
afterEach(() => vi.unstubAllGlobals())

const subjectPage = (...items: object[]) =>
  `<script>window.__DATA__ = ${JSON.stringify({
    items: [
      { tpl_name: 'search_common', title: '作者' },
      ...items.map((item, i) => ({ tpl_name: 'search_subject', id: i + 1, ...item })),
    ],
  })};</script>`

const cover_url = 'https://img1.example/view/subject/m/s1.jpg'

it.each([
  [
    'book',
    { title: 'A:B:C:D', abstract: 'A / T / P / 2006-5 / 39.80元', cover_url },
    { title: 'A:B:C:D', subtitle: 'BC', author: ['A', 'T'], publisher: 'P', pubdate: '2006-5' },
  ],
  ['book', { title: 'A:B', abstract: 'A/B/C' }, { subtitle: '', author: ['A'], pubdate: 'B' }],
  ['book', { title: 'A', abstract: 'A', cover_url }, { author: ['暂缺'], image: 's1.jpg' }],
  [
    'movie',
    { title: '中文 片名 Latin Name\u200e (1994)', abstract_2: '甲 / 乙', cover_url },
    {
      title: '中文 片名',
      subtitle: 'Latin Name',
      author: ['甲', '乙'],
      pubdate: '1994',
      image: cover_url,
    },
  ],
  ['movie', { title: '片名' }, { author: [], type: MOVIE, image: '', pubdate: '' }],
  [
    'music',
    { title: '叶惠美', abstract: '周 / 2003年7月31日 / CD' },
    { pubdate: '2003', author: ['周'] },
  ],
  [
    'music',
    { title: '歌 (1999)', abstract: ' / 专辑' },
    { pubdate: '1999', author: [], type: SOUND },
  ],
] as const)('reads a %s of the subject search: %o', async (kind, item, expected) => {
  const asked = serveSites(() => subjectPage(item))
  expect(await searchDouBanItem('a b', kind, -1, 3)).toMatchObject([{ id: '1', ...expected }])
  expect(asked[0]?.url.search).toMatch(/^\?search_text=a%20b&cat=100[123]&start=30$/)
  expect(asked[0]?.headers.get('User-Agent')).toMatch(/^Mozilla/)
})

it('picks the hit whose title is closest, the later one of equals', async () => {
  const titles = ['三体外传', '三体一', '三体二'].map((title) => ({ title }))
  serveSites(() => subjectPage(...titles))
  const pick = async (mode: number) => (await searchDouBanItem('三体', 'book', mode))?.title
  expect([await pick(3), await pick(0), await pick(-2), await pick(-3)]).toEqual([
    '三体二',
    undefined,
    '三体外传',
    undefined,
  ])
})

const BOOK_PAGE = `<html><head>
<meta property="og:image" content="https://img1.example/view/subject/l/public/s9.jpg?x=1">
<script type='application/ld+json'>{"name": "a
b", "url": "https://book.douban.com/subject/42/"}</script></head>
<body><h1><span property="v:itemreviewed">活着\u200e</span></h1>
<div id="info">
  <span class="pl"> 作者</span>:
    <a>[中] 余 华</a> /
    <a>某人</a><br/>
  <span class="pl">出版社:</span>
    <a>作家出版社</a><br/>
  <span class="pl">出版年:</span> 2012-8<br/>
  <span class="pl">页数:</span> 191<br/>
  <span class="pl">ISBN:</span> 978<br/>
</div>
<div id="link-report"><div class="intro"><p>短</p></div><div class="intro"><p>第一段 </p><p>第二段</p></div></div>
</body></html>`

it('finds a scanned book by its ISBN when the search has nothing', async () => {
  const asked = serveSites(({ pathname }) => (pathname.startsWith('/isbn/') ? BOOK_PAGE : '<p>'))
  expect(await searchDouBanItem('978-7-111-12345-6', 'book', -2)).toEqual({
    id: '42',
    title: '活着',
    subtitle: '',
    publisher: '作家出版社',
    type: BOOK,
    author: ['[中]余华', '某人'],
    image: 's9.jpg',
    pubdate: '2012-8',
    origin: 'douban',
    description: '第一段\n第二段',
  })
  expect(asked[1]?.url.pathname).toBe('/isbn/9787111123456/')

  expect(await searchDouBanItem('978711112345', 'book', -2)).toBeNull()
  expect(await searchDouBanItem('9787111123456', 'movie', -2)).toBeNull()
  expect(asked).toHaveLength(4)
})

const row = (
  label: string,
  title: string,
  credits: string,
  sid = 'sid: 7,',
) => `<div class="result">
  <div class="pic"><a onclick="moreurl(this,{${sid}})"><img src="https://i.example/small/small/s7.jpg"></a></div>
  <div class="content"><div class="title"><h3><span>${label}</span><a>${title}</a></h3>
  <div class="rating-info"><span>9.0</span><span class="subject-cast">${credits}</span></div></div></div></div>`

it('keeps the rows of the general search that are of the type', async () => {
  const asked = serveSites(() =>
    [
      row('[书籍]', '书', 'W / P / 2019'),
      row('[电视剧]', '剧', '原名:Ju / 甲 / 乙 / 2020'),
      row('[电影]', '没有编号', '', ''),
      row('[小组]', '组', ''),
    ].join(''),
  )
  const shared = { id: '7', origin: 'douban' }
  expect(await searchDouBanGeneralItem('书', BOOK, 1)).toEqual([
    {
      ...shared,
      title: '书',
      subtitle: '',
      type: BOOK,
      author: ['W'],
      publisher: 'P',
      pubdate: '2019',
      image: 's7.jpg',
    },
  ])
  expect(await searchDouBanGeneralItem('剧', MOVIE, 1)).toMatchObject([
    { ...shared, title: '剧', subtitle: 'Ju', author: ['甲', '乙'], pubdate: '2020' },
  ])
  expect(await searchDouBanGeneralItemByCat('书', SHOW, 1)).toMatchObject([
    { title: '书', type: SHOW, image: 'https://i.example/median/small/s7.jpg' },
    { title: '剧' },
    { title: '组' },
  ])
  expect(asked[2]?.url.searchParams.get('cat')).toBe('3069')
  expect(await searchDouBanGeneralItem('书', BOOK, 2)).toEqual([])
  expect(await searchDouBanGeneralItemByCat('书', SHOW, 2)).toEqual([])
  expect(asked).toHaveLength(3)
})

const FILM_PAGE = `<div id="mainpic"><img src="https://i.example/p1.jpg"></div>
<div id="info"><span>导演</span>: <a>甲 乙</a> / <a>丙</a><br/>
<span>上映日期:</span> 2010-07-16(中国大陆) / 2010-07-08(美国)<br/>
<span>集数:</span> 24<br/>
<span>单集片长:</span> 45分钟<br/>
<span>又名:</span> Other Name / 别名<br/></div>
<div class="related-info"><div class="indent"><span>短</span><span class="all"> 一
     二 </span></div></div>`

const film = { origin: 'douban', did: ' 11 ', type: MOVIE }

it('asks the mobile site for a film', async () => {
  serveSites(() => ({
    id: 11,
    title: '片',
    original_title: '片',
    aka: ['Pian'],
    intro: '正在接入中...',
    summary: '故事',
    is_tv: true,
    pubdate: ['2020-01-01(中国大陆)', '2020-02-02(美国)'],
    directors: [{ name: '甲' }, '乙', null],
    casts: [{ name: '丙' }],
    durations: ['45分钟'],
    episodes_count: 24,
    pic: { normal: 'n.jpg' },
  }))
  expect(await getDouBanItemDetailDescription(film)).toEqual({
    desc: '故事',
    subtitle: 'Pian',
    genre: [],
    director: ['甲', '乙'],
    scriptwriter: [],
    actor: ['丙'],
    isTvSeries: true,
    episodes: 24,
    duration: 45,
    premiereDate: '2020-01-01(中国大陆)/2020-02-02(美国)',
    releaseDate: '',
    pic: 'n.jpg',
  })
})

it('reads foreign names, colons and semicolons as they are printed', async () => {
  serveSites(
    () => `<div id="info"><span> <span class="pl"> 作者</span>:
      <a>[美] Frank Herbert</a> / <a>王 小波</a></span><br/>
      <span class="pl">出版社:</span>
        <a>Mariner  Books; Reissue</a><br/>
      <span class="pl">副标题:</span> Messiah: Book&nbsp;Two<br/>
      <span class="pl">译者</span>: <a>Ann
        Lee</a><br/></div>
      <div id="link-report"><div class="intro"><p>x</p></div></div>`,
  )
  const book = { origin: 'douban', did: '42', type: BOOK }
  expect(await getDouBanItemDetailDescription(book)).toMatchObject({
    authors: ['[美] Frank Herbert', '王小波'],
    publisher: 'Mariner Books; Reissue',
    subtitle: 'Messiah: Book Two',
    translators: ['Ann Lee'],
  })
})

it.each([
  ['answers with another film', { id: 12, intro: '别的' }],
  ['refuses', 403],
  ['has nothing to tell', { id: 11 }],
])('reads the film page when the mobile site %s', async (_case, answer) => {
  const asked = serveSites(({ pathname }) => (pathname.startsWith('/rexxar') ? answer : FILM_PAGE))
  expect(await getDouBanItemDetailDescription(film)).toEqual({
    pic: 'https://i.example/p1.jpg',
    subtitle: 'Other Name / 别名',
    desc: '一\n二',
    genre: [],
    episodes: '24',
    isTvSeries: true,
    duration: '45',
    director: ['甲乙', '丙'],
    scriptwriter: [],
    actor: [],
    premiereDate: '',
    releaseDate: '2010-07-16(中国大陆)/2010-07-08(美国)',
  })
  expect(asked[1]?.url.pathname).toBe('/subject/11/')
})

it('reads the page of a book by its own id, and none for audio', async () => {
  const asked = serveSites(() => BOOK_PAGE)
  const book = { origin: 'douban', did: '42', type: BOOK }
  expect(await getDouBanItemDetailDescription(book)).toMatchObject({ pages: '191', pic: 's9.jpg' })
  expect(await getDouBanItemDetailDescription({ ...book, type: SOUND })).toBeNull()
  expect(asked.map(({ url }) => url.pathname)).toEqual(['/subject/42/'])
})

it.each([
  ['the same id', { did: '3', title: '别的' }, '3'],
  ['title and year', { did: 'x', title: '活着', pubdate: '2012-08-01' }, '2'],
  ['title and publisher', { did: 'x', title: '活着', publisher: '作家,其他' }, '1'],
  ['title and author', { did: 'x', title: '活着', publisher: '余华' }, '3'],
  ['the title alone', { did: 'x', title: '活着' }, null],
])('finds a book of another catalogue by %s', async (_case, record, id) => {
  serveSites(() =>
    subjectPage(
      { title: '活着', abstract: '某 / 作家 / 1993 / 9元' },
      { title: '活着', abstract: '某 / 南海 / 2012-8 / 9元' },
      { title: '活着', abstract: '余华 / 上海 / 2004 / 9元' },
    ),
  )
  expect(await searchDoubanId({ origin: 'qidian', type: BOOK, ...record })).toBe(id)
})
