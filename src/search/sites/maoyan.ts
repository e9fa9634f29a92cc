import { COMMON } from '@/constants/common'
import { MAOYAN_BASE, MAOYAN_SHOW_BASE } from '@/constants/sites'
import type { SearchHit } from '@/types/search'
import { expectEntries, expectFields, expectText, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { ask, attempt, idOf, SCRIPT_HEADERS } from './site'

const askHost = (base: string, path: string): Promise<Fields> =>
  ask(base + path, { Host: new URL(base).host, ...SCRIPT_HEADERS })

function readFilm(film: Fields): SearchHit {
  const cast = textOf(film.star)
  return {
    id: idOf(film.id),
    title: textOf(film.nm),
    subtitle: textOf(film.enm),
    // "w.h" stands where a size may be asked for.
    image: expectText(film.img).replace('http://', 'https://').replace('w.h/', ''),
    ...(cast && { author: cast.split(',') }),
    publisher: textOf(film.dir),
    pubdate: textOf(film.rt),
    type: COMMON.MOVIE,
    origin: 'maoyan',
  }
}

export async function searchMaoyanItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('SearchMaoyanItem', [], async () => {
    const query = `kw=${encodeURIComponent(keyword)}&cityId=-1&stype=0`
    const { movies } = await askHost(MAOYAN_BASE, `/apollo/ajax/search?${query}`)
    return expectEntries(expectFields(movies).list).map(readFilm)
  })
}

const readShow = (show: Fields): SearchHit => ({
  id: idOf(show.performanceId),
  title: textOf(show.name),
  subtitle: '',
  image: textOf(show.posterUrl),
  author: [textOf(show.shopName)],
  publisher: '',
  pubdate: textOf(show.showTimeRange),
  type: COMMON.SHOW,
  origin: 'maoyan',
})

/** Live shows, which some look for among entertainment; they stay shows there. */
export async function searchMaoYanShowItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1 || !MAOYAN_SHOW_BASE) return []
  return attempt('SearchMaoYanShowItem', [], async () => {
    const query = `k=${encodeURIComponent(keyword)};st=0;p=${page};s=20;tft=0`
    const { data } = await askHost(MAOYAN_SHOW_BASE, `/myshow/ajax/search/0;${query}`)
    return expectEntries(expectFields(data).performanceVOList).map(readShow)
  })
}
