import { COMMON } from '@/constants/common'
import {
  DOUBAN_BASE,
  DOUBAN_BOOK_BASE,
  DOUBAN_MOVIE_BASE,
  DOUBAN_MUSIC_BASE,
} from '@/constants/sites'
import { getRaw, getRawJSON } from '@/services/client'
import type { ItemType } from '@/types/item'
import type { SearchHit, Work } from '@/types/search'
import { toMillis } from '@/utils/days'
import { expectFields, expectText, type Fields, listOf } from '@/utils/json'
import { lastPart, textOf } from '@/utils/text'
import { minDistance } from '../distance'
import { authorsOr, parseDouBanBookPage, slashParts, withoutMarks } from './douban-pages'
import { AS_BROWSER, askPage, attempt, readHtml } from './site'

export type DoubanKind = 'book' | 'movie' | 'music'

const KINDS = {
  book: { base: DOUBAN_BOOK_BASE, category: 1001, type: COMMON.BOOK },
  movie: { base: DOUBAN_MOVIE_BASE, category: 1002, type: COMMON.MOVIE },
  music: { base: DOUBAN_MUSIC_BASE, category: 1003, type: COMMON.SOUND },
} as const

const PAGE_SIZE = 15

// What `searchDouBanItem` answers. A mode from 0 on wants the nearest hit, whose title must not differ by
// more letters.
export const ALL_HITS = -1
export const FIRST_HIT = -2

const CHINESE = /[\u4e00-\u9fa5]/

/** Splits "中文片名 Latin Name (1994)". */
function splitTitle(text: string) {
  const chinese = text
    .split(' ')
    .filter((word) => CHINESE.test(word))
    .join(' ')
  const title = chinese.trim() ? chinese : text.trim()
  const rest = text.replace(title, '').trim()
  const year = /\((\d+)\)/.exec(rest)
  return {
    title,
    subtitle: rest.replace(year?.[0] ?? '', '').trim(),
    pubdate: year?.[1] ?? '',
  }
}

/** An entry without a title fails the reading. */
const fullTitle = ({ title }: Fields): string => expectText(title)

const titleOf = (entry: Fields, kind: DoubanKind): string =>
  kind === 'book' ? fullTitle(entry) : splitTitle(fullTitle(entry)).title

/** "Author / translator / publisher / date / price", some of them missing. */
function readBookCredits(abstract: string) {
  const parts = abstract.split('/')
  if (parts.length <= 2) return { author: authorsOr([]) }
  const [publisher, pubdate] = parts.slice(-3)
  return { author: parts.slice(0, parts.length === 3 ? 1 : -3), publisher, pubdate }
}

/** "Artist / date / kind / medium". */
function readMusicCredits(abstract: string) {
  const [artist, date = ''] = slashParts(abstract)
  const day = date.slice(0, -1).replace('年', '-').replace('月', '-').replace('日', '-')
  const year = toMillis(day) ? /^\d{4}/.exec(day)?.[0] : undefined
  return { author: artist ? [artist] : [], ...(year && { pubdate: year }) }
}

function readKind(entry: Fields, kind: DoubanKind): Partial<SearchHit> & { author: string[] } {
  switch (kind) {
    case 'book':
      return {
        subtitle: fullTitle(entry).split(':').slice(1, -1).join(''),
        image: lastPart(textOf(entry.cover_url)),
        ...readBookCredits(textOf(entry.abstract)),
      }
    case 'movie':
      return { author: entry.abstract_2 ? textOf(entry.abstract_2).split('/') : [] }
    case 'music':
      return readMusicCredits(textOf(entry.abstract))
  }
}

function readEntry(entry: Fields, kind: DoubanKind): SearchHit {
  const found = {
    ...splitTitle(fullTitle(entry)),
    publisher: textOf(entry.publisher),
    image: textOf(entry.cover_url),
    ...readKind(entry, kind),
  }
  return {
    id: textOf(entry.id),
    title: withoutMarks(titleOf(entry, kind)),
    subtitle: withoutMarks(found.subtitle),
    publisher: found.publisher.trim(),
    type: KINDS[kind].type,
    author: found.author.map((name) => name.trim()),
    image: found.image,
    pubdate: found.pubdate.trim(),
    origin: 'douban',
  }
}

const EMBEDDED_DATA = /window\.__DATA__\s*=\s*(\{[\s\S]*?\});/i

/** The works on one page of the subject search; nothing when there is no such page. */
async function findSubjects(keyword: string, kind: DoubanKind, page: number): Promise<Fields[]> {
  const { base, category } = KINDS[kind]
  const query = `search_text=${encodeURIComponent(keyword)}&cat=${category}&start=${(page - 1) * PAGE_SIZE}`
  const text = await getRaw(`${base}/subject_search?${query}`, AS_BROWSER)
  const data = EMBEDDED_DATA.exec(text ?? '')?.[1]
  if (!data) return []
  return listOf(expectFields(JSON.parse(data)).items)
    .map(expectFields)
    .filter(({ tpl_name }) => tpl_name === 'search_subject')
}

function closest(entries: Fields[], kind: DoubanKind, keyword: string, limit: number) {
  let least = limit
  let best: Fields | undefined
  for (const entry of entries) {
    const distance = minDistance(keyword, titleOf(entry, kind))
    if (distance > least) continue
    least = distance
    best = entry
  }
  return best
}

async function pickSubject(keyword: string, kind: DoubanKind, mode: number, page: number) {
  const hit = await attempt('SearchDouBanItem', null, async () => {
    if (mode < FIRST_HIT) return null
    const entries = await findSubjects(keyword, kind, page)
    const entry = mode === FIRST_HIT ? entries[0] : closest(entries, kind, keyword, mode)
    return entry ? readEntry(entry, kind) : null
  })
  // A scanned code can belong to a book that the search does not find.
  return hit ?? (kind === 'book' && mode === FIRST_HIT ? searchDouBanBookByIsbn(keyword) : null)
}

/** Books, films or music: a page of hits, or a single one. */
export function searchDouBanItem(
  keyword: string,
  kind?: DoubanKind,
  mode?: typeof ALL_HITS,
  page?: number,
): Promise<SearchHit[]>
export function searchDouBanItem(
  keyword: string,
  kind: DoubanKind,
  mode: number,
  page?: number,
): Promise<SearchHit | null>
export function searchDouBanItem(
  keyword: string,
  kind: DoubanKind = 'book',
  mode = ALL_HITS,
  page = 1,
): Promise<SearchHit[] | SearchHit | null> {
  if (mode !== ALL_HITS) return pickSubject(keyword, kind, mode, page)
  return attempt('SearchDouBanItem', [], async () => {
    const entries = await findSubjects(keyword, kind, page)
    return entries.map((entry) => readEntry(entry, kind)).filter(({ title }) => title)
  })
}

const ISBN = /^(?:\d{9}[\dXx]|\d{13})$/

export const normalizeIsbnCode = (code: string): string => code.replaceAll('-', '').trim()

async function searchDouBanBookByIsbn(code: string): Promise<SearchHit | null> {
  const isbn = normalizeIsbnCode(code)
  if (!ISBN.test(isbn)) return null
  return attempt('SearchDouBanBookByIsbn', null, async () => {
    const text = await getRaw(`${DOUBAN_BOOK_BASE}/isbn/${isbn}/`, AS_BROWSER)
    return text ? parseDouBanBookPage(await readHtml(text), text) : null
  })
}

/** The books that the site suggests for a title, with whole addresses of covers. */
export const suggestBooks = (title: string): Promise<SearchHit[]> =>
  attempt('suggestBooks', [], async () => {
    const query = `q=${encodeURIComponent(title)}`
    const answer = await getRawJSON(`${DOUBAN_BOOK_BASE}/j/subject_suggest?${query}`, AS_BROWSER)
    // It suggests authors too.
    const books = listOf(answer)
      .map(expectFields)
      .filter(({ id, type }) => textOf(id) && type !== 'a')
    return books.map((book) => {
      const author = textOf(book.author_name)
      return {
        id: textOf(book.id),
        title: textOf(book.title),
        subtitle: textOf(book.sub_title),
        publisher: textOf(book.publisher),
        author: author ? [author] : [],
        image: textOf(book.pic) || textOf(book.img),
        translator: '',
        pubdate: textOf(book.year),
        type: COMMON.BOOK,
        origin: 'douban',
      }
    })
  })

const LABELS: [label: string, type: ItemType][] = [
  ['[电影]', COMMON.MOVIE],
  ['[电视剧]', COMMON.MOVIE],
  ['[书籍]', COMMON.BOOK],
  ['[音乐]', COMMON.SOUND],
  ['[舞台剧]', COMMON.SHOW],
  ['[游戏]', COMMON.ENTERTAINMENT],
]

const SUBJECT_ID = /sid:\s(\d+)/
const ORIGINAL_TITLE = '原名:'

/** What stands under a title: names, then the publisher of a book, then the year. */
function readCredits(text: string, type: ItemType) {
  const parts = slashParts(text)
  const pubdate = /^\d*$/.test(parts.at(-1) ?? '') ? parts.pop() : ''
  if (type === COMMON.MOVIE) {
    const original = parts[0]?.includes(ORIGINAL_TITLE) ? parts.shift() : ''
    return { pubdate, author: parts, subtitle: original?.replace(ORIGINAL_TITLE, '').trim() }
  }
  const last = parts.length > 1 ? parts.pop() : ''
  return { pubdate, author: parts, publisher: type === COMMON.BOOK ? last : '' }
}

async function findResults(query: string) {
  const $ = await askPage(`${DOUBAN_BASE}/search?${query}`, AS_BROWSER)
  return $('.result')
    .toArray()
    .map((element) => $(element))
}

/** The general search: works of all types on one page, of which those of the type are kept. */
export async function searchDouBanGeneralItem(
  keyword: string,
  type: ItemType,
  page: number,
): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('searchDouBanGeneralItem', [], async () => {
    const rows = await findResults(`q=${encodeURIComponent(keyword)}`)
    return rows.flatMap((row): SearchHit[] => {
      const block = row.children('.content').children('.title')
      const heading = block.children('h3')
      const label = heading.children('span').text()
      const title = heading.children('a').text()
      const link = row.children('.pic').children('a')
      const id = SUBJECT_ID.exec(link.attr('onclick') ?? '')?.[1]
      const labelled = LABELS.findLast(([name]) => label.includes(name))
      if (!id || !title || labelled?.[1] !== type) return []

      const rating = block.children('.rating-info')
      const credits = readCredits(rating.children('.subject-cast').text() || rating.text(), type)
      const cover = link.children('img').attr('src') ?? ''
      const image = type === COMMON.BOOK ? lastPart(cover) : cover
      return [{ id, title, subtitle: '', publisher: '', type, image, origin: 'douban', ...credits }]
    })
  })
}

/** The categories of the general search, by the type of work. */
const CATEGORIES: Record<ItemType, number> = { 1: 1001, 2: 1002, 3: 1003, 4: 3069, 5: 3114 }

export async function searchDouBanGeneralItemByCat(
  keyword: string,
  type: ItemType,
  page: number,
): Promise<SearchHit[]> {
  const category = CATEGORIES[type]
  if (page > 1 || !category) return []
  return attempt('searchDouBanGeneralItemByCat', [], async () => {
    const rows = await findResults(`q=${encodeURIComponent(keyword)}&cat=${category}`)
    return rows.flatMap((row): SearchHit[] => {
      const title = row.find('.content .title h3 a').first().text().trim()
      const link = row.find('.pic a').first()
      const id = SUBJECT_ID.exec(link.attr('onclick') ?? '')?.[1]
      if (!id || !title) return []
      const image = (link.children('img').attr('src') ?? '').replace('small', 'median')
      return [{ id, title, type, author: [], image, origin: 'douban' }]
    })
  })
}

/** Whether a hit is the record's work: by its id, or by title and one more trait. */
function isHitFor(hit: SearchHit, { did, title = '', pubdate, publisher = '' }: Work): boolean {
  if (String(hit.id) === String(did)) return true
  if (!hit.title.includes(title)) return false
  const [maker] = publisher.split(',')
  return (
    (!!pubdate && !!hit.pubdate && hit.pubdate.slice(0, 4) === pubdate.slice(0, 4)) ||
    (!!maker && [hit.publisher, hit.author?.[0]].includes(maker))
  )
}

/** Douban's id of a record, which for books of other catalogues is searched by their title. */
export async function searchDoubanId(item: Work): Promise<string | null> {
  if (item.origin === 'douban') return textOf(item.did) || null
  if (item.type !== COMMON.BOOK || !item.title) return null
  const hits = await searchDouBanItem(item.title, 'book')
  return textOf(hits.find((hit) => isHitFor(hit, item))?.id) || null
}
