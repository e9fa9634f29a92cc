import type { CheerioAPI } from 'cheerio/slim'
import { COMMON } from '@/constants/common'
import { DOUBAN_BOOK_BASE } from '@/constants/sites'
import { logFailure } from '@/services/exchange'
import type { CatalogueDetail, SearchHit } from '@/types/search'
import { fieldsOf, readJson } from '@/utils/json'
import { escapePattern, lastPart } from '@/utils/text'

/** Douban puts these invisible marks between a title and its year. */
export const withoutMarks = (text: string): string => text.replaceAll('\u200e', '')

export const slashParts = (text: string): string[] => text.split('/').map((name) => name.trim())

const trimmed = (text: string | undefined): string => text?.trim() ?? ''

const NO_AUTHOR = '暂缺'
export const authorsOr = (authors: string[]): string[] =>
  authors.length > 0 ? authors : [NO_AUTHOR]

/** Chinese names may have spaces at will; others would become one word without theirs. */
const tidy = (text: string): string =>
  text
    .replace(/\s+/g, ' ')
    .replace(/ ?([/\u3400-\u9fff]) ?/g, '$1')
    .trim()

/** The lines "label: value" beside the cover; a line without a colon goes on with the one above. */
function readInfo($: CheerioAPI) {
  const entries: string[] = []
  for (const line of $('#info').text().split('\n')) {
    if (entries.length === 0 || line.includes(':')) entries.push(line)
    else entries.push(`${entries.pop()} ${line}`)
  }
  const values = new Map<string, string>()
  for (const entry of entries) {
    const [label = '', ...value] = entry.split(':')
    const text = tidy(value.join(':'))
    if (text) values.set(tidy(label), text)
  }
  const text = (label: string): string => values.get(label) ?? ''
  const names = (label: string): string[] => (values.has(label) ? slashParts(text(label)) : [])
  return { text, names }
}

/** The details on a film's subject page. */
export function parseMovie($: CheerioAPI): CatalogueDetail {
  const { text, names } = readInfo($)
  const synopsis =
    trimmed($('.related-info .indent .all').first().text()) ||
    trimmed($('.related-info .indent span').first().text())
  return {
    pic: $('#mainpic img').attr('src') ?? '',
    subtitle: trimmed(/又名[:：]\s*([^\n]+)/.exec($('#info').text())?.[1]),
    desc: synopsis.replace(/\n\s*/g, '\n'),
    genre: names('类型'),
    episodes: text('集数') || 0,
    isTvSeries: text('集数') !== '',
    duration: /\d+/.exec(text('片长') || text('单集片长'))?.[0] ?? 0,
    director: names('导演'),
    scriptwriter: names('编剧'),
    actor: names('主演'),
    premiereDate: text('首播'),
    releaseDate: text('上映日期'),
  }
}

/** The details on a book's subject page, without its cover. */
export function parseBook($: CheerioAPI) {
  const { text, names } = readInfo($)
  const paragraphs = $('#link-report .intro').last().children('p').toArray()
  return {
    desc: paragraphs.map((paragraph) => `${$(paragraph).text().trim()}\n`).join(''),
    subtitle: text('副标题'),
    authors: names('作者'),
    publisher: text('出版社'),
    translators: names('译者'),
    pages: text('页数') || 0,
    pubDate: text('出版年'),
    isbn: text('ISBN'),
  } satisfies CatalogueDetail
}

const subjectIn = (address: unknown): string =>
  (typeof address === 'string' && /\/subject\/(\d+)/.exec(address)?.[1]) || ''

const STRUCTURED_DATA =
  /<script\b[^>]*\btype\s*=\s*["']application\/ld\+json["'][^>]*>([\s\S]*?)<\/script>/i

function structuredAddress(text: string): unknown {
  // Synopses stand there with bare line breaks.
  const data = (STRUCTURED_DATA.exec(text)?.[1] ?? '').replace(/[\n\t]/g, '')
  return fieldsOf(readJson(data)).url
}

const BOOK_ADDRESS = new RegExp(
  `https?://${escapePattern(DOUBAN_BOOK_BASE.replace(/^https?:\/\//, ''))}/subject/\\d+`,
)

const extractDouBanSubjectId = ($: CheerioAPI, text: string): string =>
  subjectIn($('link[rel="canonical"]').attr('href')) ||
  subjectIn($('meta[property="og:url"]').attr('content')) ||
  subjectIn($('meta[name="mobile-agent"]').attr('content')) ||
  subjectIn(structuredAddress(text)) ||
  subjectIn(BOOK_ADDRESS.exec(text)?.[0])

const extractDouBanBookTitle = ($: CheerioAPI): string =>
  withoutMarks(
    trimmed($('h1 span[property="v:itemreviewed"]').first().text()) ||
      trimmed($('h1').first().text()) ||
      trimmed($('meta[property="og:title"]').attr('content')),
  ).trim()

/** Covers of books are kept by their bare file names. */
export function extractDouBanBookCover($: CheerioAPI): string {
  const address =
    trimmed($('meta[property="og:image"]').attr('content')) ||
    trimmed($('#mainpic a.nbg').attr('href')) ||
    trimmed($('#mainpic img').attr('src'))
  return address.includes('/view/subject/') ? lastPart(address.replace(/\?.*/s, '')) : address
}

function readBookPage($: CheerioAPI, text: string): SearchHit | null {
  const id = extractDouBanSubjectId($, text)
  const title = extractDouBanBookTitle($)
  if (!id || !title) return null
  const { subtitle, publisher, authors, pubDate, translators, desc } = parseBook($)
  const description = trimmed(desc)
  return {
    id,
    title,
    subtitle,
    publisher,
    type: COMMON.BOOK,
    author: authorsOr(authors),
    image: extractDouBanBookCover($),
    pubdate: pubDate,
    origin: 'douban',
    ...(translators.length > 0 && { translator: translators.join(' / ') }),
    ...(description && { description }),
  }
}

/** The book that a subject page shows; null for any other page. */
export function parseDouBanBookPage($: CheerioAPI, text: string): SearchHit | null {
  try {
    return readBookPage($, text)
  } catch (error) {
    logFailure('ParseDouBanBookPage ERROR', error)
    return null
  }
}
