import { COMMON } from '@/constants/common'
import { MZAPP_BASE } from '@/constants/sites'
import type { SearchHit } from '@/types/search'
import { expectEntries, type Fields } from '@/utils/json'
import { textOf } from '@/utils/text'
import { ask, attempt, idOf, yearOf } from './site'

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
    const { items } = await ask(`${MZAPP_BASE}/playbook/filter?${query}`)
    return expectEntries(items).map(readHit)
  })
}
