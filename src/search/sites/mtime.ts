import { COMMON } from '@/constants/common'
import { DESKTOP_USER_AGENT, MTIME_BASE } from '@/constants/sites'
import { get } from '@/services/client'
import type { SearchHit } from '@/types/search'
import { expectEntries, expectFields, expectText, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { attempt, idOf, withHeaders } from './site'

const PAGE_SIZE = 20

function namesOf(people: unknown): string[] {
  if (!Array.isArray(people)) throw new TypeError('not a list')
  return people.map(textOf).filter(Boolean)
}

const readHit = (film: Fields): SearchHit => ({
  id: idOf(film.movieId),
  title: textOf(film.name),
  subtitle: textOf(film.nameEn),
  image: expectText(film.img).replace('http:', 'https:'),
  author: namesOf(film.actors),
  publisher: namesOf(film.directors).join(' / '),
  pubdate: textOf(film.year),
  type: COMMON.MOVIE,
  origin: 'mtime',
})

export function searchMtimeItem(keyword: string, page = 1): Promise<SearchHit[]> {
  return attempt('SearchMtimeItem', [], async () => {
    const answer = await get<unknown>(
      `${MTIME_BASE}/mtime-search/search/unionSearch`,
      {
        keyword: encodeURIComponent(keyword),
        searchType: 0,
        pageSize: PAGE_SIZE,
        pageIndex: page,
      },
      withHeaders({ Host: new URL(MTIME_BASE).host, 'User-Agent': DESKTOP_USER_AGENT }),
    )
    return expectEntries(expectFields(expectFields(answer).data).movies).map(readHit)
  })
}
