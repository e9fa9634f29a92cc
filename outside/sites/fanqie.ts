/*
 * Plays the book search of an author site whose titles are written in a private font. A request
 * must first pass the signature check; then the books marked as belonging to a single site are
 * searched, cut to a page and put in the site's own field names.
 */
import { FANQIE_BASE, FANQIE_CHARACTERS } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt } from '../shelf.js'
import { json, pageOf, type Site } from '../site.js'
import { isSigned } from './signer.js'

/**
 * Keys are character codes in the site's font, values the characters that they show; titles are
 * translated from value to key.
 */
const CHARACTERS: Record<string, string> = JSON.parse(FANQIE_CHARACTERS)

/** The site's own font has some characters in other places. */
const inOwnFont = (text: string): string =>
  Object.entries(CHARACTERS).reduce(
    (text, [code, character]) => text.replaceAll(character, String.fromCharCode(Number(code))),
    text,
  )

export const fanqie: Site = {
  name: 'fanqie',
  bases: [FANQIE_BASE],
  answer({ path, query }) {
    if (path !== '/api/author/search/search_book/v1') return undefined
    if (!isSigned(query.get('a_bogus') ?? '')) return json({ code: -1, message: 'no sign' }, 403)
    const found = find(query.get('query_word') ?? '', ({ kind, only }) => kind === 'book' && !!only)
    // The site counts pages from 0, so page_index 0 or none asks for page 1 here.
    const page = 1 + Number(query.get('page_index') || 0)
    const works = pageOf(found, page, Number(query.get('page_count') || 10))
    // The title alone goes through the font table; author and abstract stay readable. The chapter
    // time is in seconds, hence the division of the parsed milliseconds.
    const search_book_data_list = works.map((work) => ({
      book_id: String(idAt(7_140_000_000, work)),
      book_name: inOwnFont(work.title),
      author: work.by[0],
      thumb_url: `http://p3-reading-sign.fqnovelpic.com/tos-cn-i-novel/${coverName(work)}.jpg?x-expires=1`,
      book_abstract: work.synopsis,
      last_chapter_time: String(Date.parse(work.date) / 1000),
    }))
    return json({
      code: 0,
      message: '',
      data: { search_book_data_list, total_count: found.length },
    })
  },
}
