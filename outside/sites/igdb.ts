/*
 * Plays the autocomplete search of a games catalogue, giving for each game found its id, name,
 * cover and a label that ends in the year, such as 'Name (2020)'; the list of companies stays
 * empty.
 */
import { IGDB_BASE } from '@/constants/sites'
import { coverName } from '../cover.js'
import { find, idAt, ofKind } from '../shelf.js'
import { json, type Site } from '../site.js'

export const igdb: Site = {
  name: 'igdb',
  bases: [IGDB_BASE],
  answer({ path, query }) {
    if (path !== '/search_autocomplete_all') return undefined
    const game_suggest = find(query.get('q') ?? '', ofKind('game')).map((work) => {
      const name = work.english ?? work.original ?? work.title
      return {
        id: idAt(7000, work),
        name,
        value: `${name} (${work.date.slice(0, 4)})`,
        cloudinary: coverName(work),
      }
    })
    return json({ game_suggest, company_suggest: [] })
  },
}
