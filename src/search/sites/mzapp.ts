import { COMMON } from '@/constants/common'
import { MZAPP_BASE } from '@/constants/sites'
import { getRawJSON } from '@/services/client'
import type { SearchHit } from '@/types/search'
import { textOf } from '@/utils/text'
import {
  attempt,
  entriesOf,
  type Fields,
  fieldsOf,
  idOf,
  SCRIPT_HEADERS,
  withHeaders,
  yearOf,
} from './site'

const readHit = (script: Fields): SearchHit => ({
  id: idOf(script.id),
  title: textOf(script.name),
  subtitle: '',
  image: textOf(script.image),
  author: [],
  publisher: '',
  pubdate: yearOf(script.publish_date),
  type: COMMON.ENTERTAINMENT,
  origin: 'mzapp',
})

export async function searchMzAppItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1 || !MZAPP_BASE) return []
  return attempt('SearchMzAppItem', [], async () => {
    const query = `keyword=${encodeURIComponent(keyword)}&limit=30&page=${page - 1}`
    const answer = await getRawJSON(
      `${MZAPP_BASE}/playbook/filter?${query}`,
      withHeaders(SCRIPT_HEADERS),
    )
    return entriesOf(fieldsOf(answer).items).map(readHit)
  })
}
