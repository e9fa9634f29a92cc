import { COMMON } from '@/constants/common'
import { WEREAD_BASE } from '@/constants/sites'
import { get, getRaw } from '@/services/client'
import type { SearchHit } from '@/types/search'
import { textOf } from '@/utils/text'
import { AS_BROWSER, attempt, fieldsOf, idOf, listOf, readHtml, withHeaders } from './site'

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
  const { bookId, title, author, cover } = fieldsOf(fieldsOf(entry).bookInfo)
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
    return listOf(fieldsOf(answer).books)
      .map(readHit)
      .filter(({ id, title }) => id && title)
  })
}

/** Where a book can be read; null for a link that leads elsewhere, which a scanned code may do. */
function readerPage(text: string): { id: string; address: string } | null {
  if (!text.includes('http')) {
    return { id: text, address: `${WEREAD_BASE}/web/appreader/${encodeURIComponent(text)}` }
  }
  if (!URL.canParse(text)) return null
  const { protocol, host } = new URL(text)
  if (!/^https?:$/.test(protocol) || host !== new URL(WEREAD_BASE).host) return null
  return { id: text.replace(/\?.*$/s, '').split('/').at(-1) ?? '', address: text }
}

/** One book by its id or by a link to its reader page. */
export async function getWxReadItem(idOrLink: string): Promise<SearchHit | null> {
  const page = readerPage(idOrLink)
  if (!page?.id) return null
  return attempt('GetWxReadItem', null, async () => {
    const text = await getRaw(page.address, withHeaders({}))
    if (text === null) return null
    const $ = await readHtml(text)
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
      // Notes on the edition stand in brackets.
      title: title.replace(/[(（].*[)）]/, ''),
      publisher: told('出版社'),
      author: [$('.bookInfo_author_container').text().trim()],
      image: $('a.bookInfo_cover>img').first().attr('src') ?? '',
      pubdate: told('出版时间'),
    }
  })
}
