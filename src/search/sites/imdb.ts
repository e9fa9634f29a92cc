import { COMMON } from '@/constants/common'
import { IMDB_BASE, IMDB_SITE } from '@/constants/sites'
import type { SearchHit } from '@/types/search'
import { expectEntries, expectFields, expectText, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { ask, attempt, idOf, SCRIPT_HEADERS } from './site'

/** The service cuts a picture as its name says. */
const POSTER = '_V1_UX400_CR0,0,400,560_'

const readHit = (entry: Fields): SearchHit => ({
  id: idOf(entry.id),
  title: textOf(entry.l),
  image: textOf(expectFields(entry.i ?? {}).imageUrl).replace('_V1_', POSTER),
  author: expectText(entry.s)
    .split(',')
    .map((name) => name.trim()),
  pubdate: textOf(entry.y),
  type: COMMON.MOVIE,
  origin: 'imdb',
})

export async function searchIMDBItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('SearchIMDBItem', [], async () => {
    const address = `${IMDB_BASE}/suggestion/x/${encodeURIComponent(keyword)}.json`
    const headers = { ...SCRIPT_HEADERS, Origin: IMDB_SITE, Referer: `${IMDB_SITE}/` }
    return expectEntries((await ask(address, headers)).d).map(readHit)
  })
}
