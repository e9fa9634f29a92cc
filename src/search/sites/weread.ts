import { COMMON } from '@/constants/common'
import { WEREAD_BASE } from '@/constants/sites'
import { get } from '@/services/client'
import type { WxReadReviewInfo } from '@/types/recognition'
import type { SearchHit } from '@/types/search'
import { expectFields, listOf } from '@/utils/json'
import { lastPart, textOf } from '@/utils/text'
import { suggestBooks } from './douban'
import { AS_BROWSER, askPage, attempt, idOf, PLAIN } from './site'

const MOST_HITS = 5

const BOOK = {
  subtitle: '',
  publisher: '',
  translator: '',
  pubdate: '',
  type: COMMON.BOOK,
  origin: 'wx-read',
}

function readHit(entry: unknown): SearchHit {
  const { bookId, title, author, cover } = expectFields(expectFields(entry).bookInfo)
  return {
    ...BOOK,
    id: idOf(bookId),
    title: textOf(title),
    image: textOf(cover),
    author: [textOf(author)],
  }
}

export async function searchWxReadItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('SearchWxReadItem', [], async () => {
    const query = {
      keyword: encodeURIComponent(keyword),
      maxIdx: (page - 1) * MOST_HITS,
      fragmentSize: 12,
      count: MOST_HITS,
    }
    const answer = await get<unknown>(`${WEREAD_BASE}/web/search/global`, query, AS_BROWSER)
    return listOf(expectFields(answer).books)
      .map(readHit)
      .filter(({ id, title }) => id && title)
  })
}

const PAGES = { review: '/wrpage/book/review', reader: '/web/appreader' } as const

/** The site's page to which a text leads; null for all others, which a scanned code may hold. */
function pageAt(text: string): URL | null {
  if (!URL.canParse(text)) return null
  const address = new URL(text)
  const isHere = /^https?:$/.test(address.protocol) && address.host === new URL(WEREAD_BASE).host
  return isHere ? address : null
}

/** What a scanned text leads to at WeRead, if it does. */
export function wxReadPageOf(text: string): keyof typeof PAGES | null {
  const path = pageAt(text)?.pathname
  if (path?.startsWith(PAGES.review)) return 'review'
  return path?.startsWith(PAGES.reader) ? 'reader' : null
}

/** Where a book can be read; null for a link that leads elsewhere. */
function readerPage(text: string): { id: string; address: string } | null {
  if (!text.includes('http')) {
    return { id: text, address: `${WEREAD_BASE}${PAGES.reader}/${encodeURIComponent(text)}` }
  }
  if (wxReadPageOf(text) !== 'reader') return null
  return { id: lastPart(text.replace(/\?.*$/s, '')), address: text }
}

/** Notes on the edition stand in brackets. */
const withoutEdition = (title: string): string => title.replace(/[(（].*[)）]/, '').trim()

/** One book by its id or by a link to its reader page. */
export async function getWxReadItem(idOrLink: string): Promise<SearchHit | null> {
  const page = readerPage(idOrLink)
  if (!page?.id) return null
  return attempt('GetWxReadItem', null, async () => {
    const $ = await askPage(page.address, PLAIN)
    const title = $('.bookInfo_title').text().trim()
    if (!title) return null
    const lines = $('.introDialog_content_pub_line')
      .toArray()
      .map((line) => $(line).text().trim())
    const told = (label: string) =>
      lines
        .findLast((line) => line.includes(label))
        ?.replace(label, '')
        .trim() ?? ''
    return {
      ...BOOK,
      id: `wx${page.id}`,
      title: withoutEdition(title),
      publisher: told('出版社'),
      author: [$('.bookInfo_author_container').text().trim()],
      image: $('a.bookInfo_cover>img').first().attr('src') ?? '',
      pubdate: told('出版时间'),
    }
  })
}

const REVIEW_TIME = /(\d{1,2})月(\d{1,2})日\s*(\d{1,2}):(\d{1,2})/

/** The last moment before `now` that a time without a year can mean; 0 when it means none. */
export function readReviewTime(text: string, now = new Date()): number {
  const [month = 0, day = 0, hour = 0, minute = 0] =
    REVIEW_TIME.exec(text)?.slice(1).map(Number) ?? []
  // A leap day can be eight years back.
  for (let year = now.getFullYear(); year >= now.getFullYear() - 8; year--) {
    const time = new Date(year, month - 1, day, hour, minute)
    if (time <= now && time.getMonth() === month - 1 && time.getDate() === day) return Number(time)
  }
  return 0
}

/** The book of a review, by its title and the line under it, which names the author. */
async function findReviewedBook(title: string, credits: string) {
  // A page without a title, such as one for robots, would fit every book.
  if (!title) return null
  const fits = ({ author }: SearchHit) => !author?.length || author.some((a) => a.includes(credits))
  const book = (await suggestBooks(title)).find((hit) => hit.title.includes(title) && fits(hit))
  return book ? { ...book, author: book.author?.length ? book.author : [credits] } : null
}

/** A review with its book; null when the page cannot be read or no book fits. */
export async function getWxReadReviewInfo(link: string): Promise<WxReadReviewInfo | null> {
  if (wxReadPageOf(link) !== 'review') return null
  return attempt('GetWxReadReviewInfo', null, async () => {
    const $ = await askPage(link, AS_BROWSER)
    const read = (selector: string) => $(selector).text().trim()
    const title = withoutEdition(read('.book_title'))
    const book = await findReviewedBook(title, read('.book_description'))
    if (!book) return null
    const { id, image, subtitle = '', publisher = '', translator = '', pubdate = '' } = book
    return {
      item: {
        did: String(id),
        type: COMMON.BOOK,
        title: book.title,
        subtitle,
        publisher,
        author: book.author,
        translator,
        pubdate,
        image: lastPart(image),
        pic: image,
        stime: new Date().toISOString(),
      },
      feed: {
        nickname: read('.wr_userInfo_name'),
        content: read('.content'),
        quote: read('.quote_text'),
        stime: readReviewTime(read('.wr_feedMeta_date span')),
      },
    }
  })
}
