/*
 * Searches one site by keyword and turns its JSON answer into search hits. The shared options
 * carry the token both as a cookie and as a header, and a failed request or reading ends as an
 * empty list.
 */
import { COMMON } from '@/constants/common'
import { SHOWSTART_BASE, SHOWSTART_TIME, SHOWSTART_TOKEN } from '@/constants/sites'
import { postRawJSON } from '@/services/client'
import type { SearchHit } from '@/types/search'
import { readProducts } from './products'
import { attempt, SCRIPT_HEADERS, withHeaders } from './site'

const PAGE_SIZE = 20

const OPTIONS = withHeaders({
  ...SCRIPT_HEADERS,
  origin: SHOWSTART_BASE,
  'sec-fetch-mode': 'cors',
  cookie: `token=${SHOWSTART_TOKEN}`,
  cuuserref: SHOWSTART_TOKEN,
  cusystime: SHOWSTART_TIME,
})

export async function searchXiuDongItem(keyword: string, pageNo = 1): Promise<SearchHit[]> {
  // Pages past the first give no hits, and nothing is sent while the base address or token is
  // unset.
  if (pageNo > 1 || !SHOWSTART_BASE || !SHOWSTART_TOKEN) return []
  return attempt('SearchXiuDongItem', [], async () => {
    const answer = await postRawJSON(`${SHOWSTART_BASE}/api/hw/000000000000`, {
      ...OPTIONS,
      body: JSON.stringify({ keyword, pageNo, pageSize: PAGE_SIZE }),
    })
    return readProducts(answer).map((product) => ({
      ...product,
      type: COMMON.SHOW,
      origin: 'showstart',
    }))
  })
}
