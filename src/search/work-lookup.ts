import { post } from '@/services/client'
import type { CatalogueDetail, Work } from '@/types/search'
import { splitNames } from '@/utils/text'

/** The year as it is written, so that no time zone moves it; null where there is none. */
function yearOf(pubdate: string | undefined): number | null {
  if (!pubdate) return new Date().getFullYear()
  const [year] = /(?<!\d)\d{4}/.exec(pubdate) ?? []
  return year ? Number(year) : null
}

const oneName = (name: string): string[] => [name].filter(Boolean)

const LISTS: ReadonlyMap<string, (text: string) => string[]> = new Map([
  ['authors', oneName],
  ['translators', oneName],
  ['director', oneName],
  ['scriptwriter', oneName],
  ['actor', (text) => splitNames(text)],
  ['genre', (text) => splitNames(text)],
])

/** The server hands on what it was told: a text may stand for a list, and null for nothing. */
function readDetail(data: object): CatalogueDetail {
  const known = Object.entries(data).filter(([, value]) => value !== null)
  return Object.fromEntries(
    known.map(([key, value]) => {
      const toList = typeof value === 'string' ? LISTS.get(key) : undefined
      return [key, toList ? toList(value) : value]
    }),
  )
}

/**
 * What the app's server knows of a work. A detail given with it is reported to the server. The search of
 * the catalogues has the same name, in `search-items`.
 */
export async function searchItem(
  item: Work,
  info?: CatalogueDetail,
): Promise<CatalogueDetail | null> {
  const { title, type, pubdate, origin, did } = item
  try {
    const answer = await post<{ data?: object | null }>('search', {
      title,
      type,
      year: yearOf(pubdate),
      ...(origin === 'douban' && { origin: { douban: String(did) } }),
      ...(info && { info }),
    })
    console.log('res', answer)
    return answer?.data ? readDetail(answer.data) : null
  } catch {
    // The client has logged it.
    return null
  }
}
