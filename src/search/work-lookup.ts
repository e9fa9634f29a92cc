import { post } from '@/services/client'
import type { CatalogueDetail, Work } from '@/types/search'

/** The year as it is written, so that no time zone moves it; null where there is none. */
function yearOf(pubdate: string | undefined): number | null {
  if (!pubdate) return new Date().getFullYear()
  const [year] = /(?<!\d)\d{4}/.exec(pubdate) ?? []
  return year ? Number(year) : null
}

/** What the app's server knows of a work. A detail given with it is reported to the server. */
export async function searchItem(
  item: Work,
  info?: CatalogueDetail,
): Promise<CatalogueDetail | null> {
  const { title, type, pubdate, origin, did } = item
  try {
    const answer = await post<{ data?: CatalogueDetail | null }>('search', {
      title,
      type,
      year: yearOf(pubdate),
      ...(origin === 'douban' && { origin: { douban: String(did) } }),
      ...(info && { info }),
    })
    console.log('res', answer)
    return answer?.data ?? null
  } catch {
    // The client has logged it.
    return null
  }
}
