import { COMMON } from '@/constants/common'
import { GEEK_BASE } from '@/constants/sites'
import { postRawJSON } from '@/services/client'
import type { SearchHit } from '@/types/search'
import { readProducts } from './products'
import { attempt, SCRIPT_HEADERS, withHeaders } from './site'

export async function searchGeekItem(keyword: string, page = 1): Promise<SearchHit[]> {
  if (page > 1) return []
  return attempt('SearchGeekItem', [], async () => {
    const answer = await postRawJSON(`${GEEK_BASE}/serv/v3/search`, {
      ...withHeaders({ ...SCRIPT_HEADERS, Origin: GEEK_BASE }),
      body: JSON.stringify({ keyword, category: 'product', platform: 'pc', prev: page, size: 20 }),
    })
    return readProducts(answer).map((product) => ({
      ...product,
      type: COMMON.SOUND,
      origin: 'geek',
    }))
  })
}
