/*
 * Finds the details of a work on Douban and chooses among three routes. A Douban film with an id
 * goes to the mobile API first and to its subject page if that yields nothing meaningful. Other
 * films, and works without an origin, go to the general `searchItem`. The rest get an id from
 * `searchDoubanId`, and their subject page is read if they are books.
 */
import { COMMON } from '@/constants/common'
import { DOUBAN_BOOK_BASE, DOUBAN_MOVIE_BASE } from '@/constants/sites'
import { getRaw } from '@/services/client'
import type { CatalogueDetail, Work } from '@/types/search'
import { type Fields, fieldsOf, listOf } from '@/utils/json'
import { textOf } from '@/utils/text'
import { cleanText, hasMeaningfulDetail } from '@/works/work-detail'
import { searchItem } from '../work-lookup'
import { searchDoubanId } from './douban'
import { getDoubanSubjectDetail } from './douban-mobile'
import { extractDouBanBookCover, parseBook, parseMovie } from './douban-pages'
import { AS_BROWSER, attempt, readHtml } from './site'

/**
 * The details on a work's own page, which only books and films have in a form that can be read. To
 * search is what `searchDouBanItem` does.
 */
async function searchDoubanItem(
  { type }: Work,
  id: string | null,
): Promise<CatalogueDetail | null> {
  // Without an id, or for a type other than book and film, this ends before any request.
  if (!id || (type !== COMMON.BOOK && type !== COMMON.MOVIE)) return null
  return attempt('searchDoubanItem', null, async () => {
    const base = type === COMMON.BOOK ? DOUBAN_BOOK_BASE : DOUBAN_MOVIE_BASE
    const address = `${base}/subject/${encodeURIComponent(id)}/`
    const text = await getRaw(address, AS_BROWSER)
    if (text === null) {
      console.warn('[searchDoubanItem] 初始请求失败:', address)
      return null
    }
    const $ = await readHtml(text)
    return type === COMMON.MOVIE
      ? parseMovie($)
      : { ...parseBook($), pic: extractDouBanBookCover($) }
  })
}

/** People stand there as objects with a name, or by their bare names. */
const namesOf = (people: unknown): string[] =>
  listOf(people)
    .map((person) => cleanText(fieldsOf(person).name || person))
    .filter(Boolean)

/**
 * Takes the first run of digits, so '120分钟 / 135分钟' gives 120, and a text without digits gives 0.
 */
const firstNumber = (text: unknown): number => Number(/\d+/.exec(textOf(text))?.[0] ?? 0)

function readSubject(subject: Fields): CatalogueDetail {
  const { title, original_title, is_tv, pubdate, pic, episodes_count: episodes } = subject
  const { large, normal } = fieldsOf(pic)
  const release = listOf(pubdate).join('/') || textOf(pubdate)
  // False when both titles are equal, so that the subtitle falls back to `subtitle` and then to
  // the first alias instead of repeating the title.
  const original = original_title !== title && original_title
  const writers = namesOf(subject.writers)
  // The same date goes to `premiereDate` for a series and to `releaseDate` for a film; the other
  // field stays empty. The picture is the first non-empty text among the candidates, in the order
  // listed.
  return {
    desc: cleanText(subject.intro) || cleanText(subject.summary),
    subtitle: textOf(original || subject.subtitle || listOf(subject.aka)[0]),
    genre: listOf(subject.genres).map(textOf),
    director: namesOf(subject.directors),
    scriptwriter: writers.length > 0 ? writers : namesOf(subject.screenwriters),
    actor: namesOf(subject.actors ?? subject.casts),
    isTvSeries: !!is_tv,
    episodes: typeof episodes === 'number' ? episodes : textOf(episodes),
    duration: firstNumber(listOf(subject.durations)[0]) || firstNumber(subject.duration),
    releaseDate: is_tv ? '' : release,
    premiereDate: is_tv ? release : '',
    pic: [large, normal, fieldsOf(subject.images).large, pic].map(textOf).find(Boolean) ?? '',
  }
}

async function askMobileSite(id: string): Promise<CatalogueDetail | null> {
  // A failure here must not reach `attempt` in the caller, for that would end the lookup before
  // the subject page is tried.
  try {
    const subject = await getDoubanSubjectDetail(id)
    // An answer about another subject counts as no answer; one without an id is accepted.
    if (subject.id && textOf(subject.id) !== id) return null
    return readSubject(subject)
  } catch {
    // The subject page is asked next.
    return null
  }
}

async function findFilm(item: Work, id: string): Promise<CatalogueDetail | null> {
  const detail = await askMobileSite(id)
  // An answer can arrive and still say too little, so its content decides whether the page is
  // asked too.
  if (hasMeaningfulDetail(detail)) return detail
  const page = await searchDoubanItem(item, id)
  return hasMeaningfulDetail(page) ? page : null
}

/** The detail of a work that no other catalogue answers for. */
export function getDouBanItemDetailDescription(item: Work = {}): Promise<CatalogueDetail | null> {
  const { origin, type } = item
  return attempt('GetDouBanItemDetail', null, async () => {
    const id = textOf(item.did).trim()
    // The order matters: a Douban film without an id fails this test and is caught by the next
    // line, as is a film from another site.
    if (origin === 'douban' && type === COMMON.MOVIE && id) return findFilm(item, id)
    if (!origin || type === COMMON.MOVIE) return searchItem(item)
    return searchDoubanItem(item, await searchDoubanId(item))
  })
}
