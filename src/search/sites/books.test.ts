/*
 * Checks the readers of several book sites against small made-up pages and answers. `serveSites`
 * supplies the answers and returns the list of requests, so a test can check both what was read
 * and what was asked. The settings are imported first and for their effects alone, so they are
 * evaluated before the site modules below.
 */
import '../../../outside/settings.js'
import { afterEach, expect, it, vi } from 'vitest'
import { getAmazonCNItem, searchAmazonCNItem } from './amazon-cn'
import { getChangpeiItemDetail } from './changpei'
import { searchFanQieItem } from './fanqie'
import { searchQidianItem } from './qidian'
import { serveSites } from './site-fixture'
import { getWxReadItem } from './weread'

// Undoes stubbed globals, so that one test's answers do not reach the next.
afterEach(() => vi.unstubAllGlobals())

/**
 * The volume marks in the title and the blanks around the author are there to be removed: the book
 * below expects '书名' and '甲'.
 */
const READER_PAGE = `<h2 class="bookInfo_title">书名 （上）（下）</h2>
<a class="bookInfo_cover"><img src="c.jpg"></a><div class="bookInfo_author_container"> 甲 </div>
<p class="introDialog_content_pub_line">出版社 人民文学出版社</p>
<p class="introDialog_content_pub_line">出版时间 2019年1月</p>`

it('finds a WeRead book by its id or its link, and follows no other link', async () => {
  const asked = serveSites(() => READER_PAGE)
  const book = {
    id: 'wxABC123',
    title: '书名',
    subtitle: '',
    publisher: '人民文学出版社',
    author: ['甲'],
    image: 'c.jpg',
    translator: '',
    pubdate: '2019年1月',
    type: 1,
    origin: 'wx-read',
  }
  const link = 'https://weread.qq.com/web/appreader/ABC123?from=scan'
  expect(await getWxReadItem('ABC123')).toEqual(book)
  expect(await getWxReadItem(link)).toEqual(book)
  // A bare id is built into an address, while a link is requested exactly as given, with its
  // query.
  expect(asked.map(({ url }) => url.href)).toEqual([
    'https://weread.qq.com/web/appreader/ABC123',
    link,
  ])
  // The first has the WeRead address merely in its query, the second has it before the @, which
  // makes other.example the host, and the third is no complete address.
  for (const foreign of [
    'https://other.example/?a=https://weread.qq.com/web/appreader/1',
    'https://weread.qq.com@other.example/web/appreader/1',
    'http',
  ]) {
    expect(await getWxReadItem(foreign)).toBeNull()
  }
  // Still the two requests from above: the refused values must not cause one.
  expect(asked).toHaveLength(2)
})

const productPage = (line: string, credits: string) => `
<div id="leftCol"><img class="a-dynamic-image" src="c.jpg"></div>
<div id="booksTitle"><span class="a-size-extra-large"> 书 </span>${credits}</div>
<ul id="productDetailsTable"><li>${line}</li></ul>`

const credit = (name: string, role: string) =>
  `<span class="author"><a>${name}</a><span class="contribution">(${role})</span></span>`

// The publisher line comes with an edition, without one, without a date, and not at all. The
// edition after the semicolon belongs to neither field, and a missing part gives an empty string.
it.each([
  ['出版社: 甲出版社; 第1版 (2019年1月1日)', '甲出版社', '2019年1月1日'],
  ['出版社: 甲出版社 (2019年1月1日)', '甲出版社', '2019年1月1日'],
  ['出版社: 甲出版社', '甲出版社', ''],
  ['平装: 100页', '', ''],
])('reads an Amazon book: %s', async (line, publisher, pubdate) => {
  // The third credit, '等' ("and others"), is no person and must not appear among the translators.
  const credits = credit('张三', '作者') + credit('李四', '译者') + credit('等', '译者')
  serveSites(() => productPage(line, credits))
  expect(await getAmazonCNItem('B1')).toEqual({
    image: 'c.jpg',
    title: '书',
    author: ['张三'],
    translators: ['李四'],
    publisher,
    pubdate,
  })
  // With no author credit the result is empty, although title, cover and publisher can still be
  // read.
  serveSites(() => productPage(line, credit('李四', '译者')))
  expect(await getAmazonCNItem('B1')).toEqual({})
})

it('reads the hits of Amazon and Qidian, and skips what is no book', async () => {
  // The advertisement has no `data-asin` and the last entry an empty one; neither may become a
  // hit.
  serveSites(
    () => `<div class="s-result-list"><p>广告</p>
<div data-asin="B1"><img class="s-image" src="c"><h2>书</h2><p>张三、 李四</p></div>
<div data-asin=""><h2>无号</h2></div></div>`,
  )
  expect(await searchAmazonCNItem('书')).toMatchObject([{ id: 'B1', author: ['张三', '李四'] }])

  const info = '<h3 class="book-info-title">书</h3><p class="author"><i>甲</i></p>'
  // The second list item has no id and no content, so one hit is expected. The image address
  // without a scheme has to gain https.
  const asked = serveSites(
    () => `<li class="res-book-item" data-bid="1"><div class="book-img-box"><img src="//c/1"></div>
<div class="book-mid-info">${info}</div></li><li class="res-book-item"></li>`,
  )
  expect(await searchQidianItem('书')).toMatchObject([
    { id: '1', title: '书', image: 'https://c/1', author: ['甲'], fiction: 1 },
  ])
  // The cookie value must be exactly 256 characters long.
  expect(asked[0]?.headers.get('cookie')).toMatch(/^;w_tsfp=.{256};$/)
})

it('reads Fanqie with the characters of its font', async () => {
  // The name starts with a private-use character that has to come out as 十. The second character
  // takes two UTF-16 units and must survive the replacement whole. The time is in seconds and
  // falls in 2023.
  const book = { book_id: '1', book_name: '\ue3e8𠮷', last_chapter_time: '1700000000' }
  serveSites(({ host }) =>
    host === 'signer.example' ? 'signed' : { data: { search_book_data_list: [book] } },
  )
  expect(await searchFanQieItem('十')).toMatchObject([
    { title: '十𠮷', pubdate: '2023', description: '' },
  ])
})

// The long text wins when it has content; when it is empty the short one is used.
it.each([
  ['<p>一段简介</p>', '一段简介'],
  ['', '短的'],
])('tells of a Changpei novel: %s', async (novel_info, desc) => {
  const asked = serveSites(() => ({ data: { novel_info, novel_desc: '短的' } }))
  expect(await getChangpeiItemDetail({ did: '1/../2' })).toMatchObject({ desc, authors: [] })
  // The slashes of the id are escaped, so it stays a single query value.
  expect(asked[0]?.url.search).toBe('?id=1%2F..%2F2')
})
