/*
 * Plays a book search that answers in XML. It asks for two proofs at once, the app's key in the
 * query and an OAuth header, then searches the books, cuts out the page asked for and writes each
 * work as one element of the results.
 */
import { GOODREADS_BASE, GOODREADS_KEY } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind } from '../shelf.js'
import { escapeText, pageOf, type Site, xml } from '../site.js'
import type { Work } from '../works/work.js'

/**
 * The title is the English one if there is one, then the original, then the work's own. Free text
 * is escaped, since a bare ampersand would break the XML.
 */
const entry = (work: Work): string => `<work>
<id type="integer">${idAt(40_000, work)}</id>
<original_publication_year type="integer">${work.date.slice(0, 4)}</original_publication_year>
<best_book type="Book">
  <id type="integer">${idAt(80_000, work)}</id>
  <title>${escapeText(work.english ?? work.original ?? work.title)}</title>
  <author><id type="integer">${work.id}</id><name>${escapeText(work.by[0] ?? '')}</name></author>
  <image_url>https://i.gr-assets.com/images/S/books/${coverName(work)}._SX98_.jpg</image_url>
</best_book>
</work>`

export const goodreads: Site = {
  name: 'goodreads',
  bases: [GOODREADS_BASE],
  answer({ path, query, headers }) {
    if (path !== '/search/search') return undefined
    // Of the OAuth header just the scheme is looked at; its signature is not checked.
    const isKnown =
      query.get('key') === GOODREADS_KEY && headers.authorization?.startsWith('OAuth ')
    if (!isKnown) return { status: 401, type: 'text/plain', body: 'Invalid API key.' }
    const found = find(query.get('q') ?? '', ofKind('book'))
    const size = Number(query.get('per_page') || 20)
    const works = pageOf(found, Number(query.get('page') || 1), size)
    // The total counts the works before paging, so it can exceed the number of results listed.
    return xml(`<GoodreadsResponse>
<search>
<total-results>${found.length}</total-results>
<results>${works.map(entry).join('\n')}</results>
</search>
</GoodreadsResponse>`)
  },
}
