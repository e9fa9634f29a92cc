/*
 * Reads books from the HTML of Amazon's Chinese shop: a page of search hits, or the details of one
 * book. Both fetch a page with `askPage` inside `attempt`, which is handed the empty result to
 * fall back on, and pick the fields out by CSS selectors, so they depend on the markup of the
 * shop.
 */
import { COMMON } from '@/constants/common'
import { AMAZON_CN_ORIGIN } from '@/constants/origins'
import { AMAZON_CN_BASE } from '@/constants/sites'
import type { SearchHit } from '@/types/search'
import { askPage, attempt, PLAIN } from './site'

export function searchAmazonCNItem(keyword: string, page = 1): Promise<SearchHit[]> {
  return attempt('SearchAmazonCNItem', [], async () => {
    // `stripbooks` limits the search to books.
    const query = `k=${encodeURIComponent(keyword)}&i=stripbooks&page=${page}`
    const $ = await askPage(`${AMAZON_CN_BASE}/s?${query}`, PLAIN)
    return $('.s-result-list')
      .children()
      .toArray()
      .map((element): SearchHit => {
        const entry = $(element)
        const title = entry.find('h2').first()
        // The authors stand in the element right after the heading, as one text joined by "、".
        const authors = title.next().text().trim().split('、')
        return {
          id: entry.attr('data-asin') ?? '',
          title: title.text().trim(),
          subtitle: '',
          image: entry.find('.s-image').attr('src') ?? '',
          author: authors.map((name) => name.trim()),
          publisher: '',
          translator: '',
          pubdate: '',
          type: COMMON.BOOK,
          origin: AMAZON_CN_ORIGIN,
        }
      })
      .filter(({ id, title }) => id && title)
  })
}

const PUBLISHER = '出版社:'

/**
 * Takes all from the first opening bracket to the last closing one; empty without a pair.
 */
const inBrackets = (text = ''): string => /\((.*)\)/.exec(text)?.[1] ?? ''

/** "出版社: name; edition (date)" or "出版社: name (date)". */
function readPublication(text: string) {
  // "出版社: X; 第1版 (2020年1月)" gives X and 2020年1月, and "出版社: X (2020年1月)" gives the same, there by
  // cutting the brackets off the name.
  const [first = '', edition] = text.split(';')
  const publisher = first.replace(PUBLISHER, '').trim()
  if (edition !== undefined) return { publisher, pubdate: inBrackets(edition).trim() }
  const date = inBrackets(publisher)
  return { publisher: publisher.replace(`(${date})`, '').trim(), pubdate: date.trim() }
}

interface AmazonBook {
  image: string
  title: string
  author: string[]
  translators: string[]
  publisher: string
  pubdate: string
}

/** One book by Amazon's number for it; empty when its page lacks the title, the cover or an author. */
export function getAmazonCNItem(productId: string): Promise<AmazonBook | Record<string, never>> {
  return attempt('GetAmazonCNItem', {}, async () => {
    const $ = await askPage(`${AMAZON_CN_BASE}/dp/${encodeURIComponent(productId)}/`, PLAIN)
    const image = $('#leftCol').first().find('img.a-dynamic-image').first().attr('src')
    const heading = $('#booksTitle').first()
    const title = heading.find('span.a-size-extra-large').text().trim()

    const author: string[] = []
    const translators: string[] = []
    for (const element of heading.find('span.author').toArray()) {
      const name = $(element).find('a').text().trim()
      const role = $(element).find('.contribution').text().trim()
      // The role decides the list: an author's role wins over a translator's, and people with
      // other roles are left out. 等 means "and others" and is no name.
      if (/作者|Author/.test(role)) author.push(name)
      else if (role.includes('译者') && name !== '等') translators.push(name)
    }
    // If several lines carry the label, the last one counts. Without any, publisher and date stay
    // empty and the book is still returned.
    const publication = $('#productDetailsTable li')
      .toArray()
      .map((line) => $(line).text().trim())
      .findLast((line) => line.includes(PUBLISHER))
    if (!image || !title || author.length === 0) return {}
    return { image, title, author, translators, ...readPublication(publication ?? '') }
  })
}
